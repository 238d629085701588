import {cleanup, render, screen} from '@testing-library/react';
import {afterEach, expect, onTestFinished, test} from 'vitest';
import {cdp} from 'vitest/browser';
import './kit.css';
import {Skeleton} from './Skeleton';

afterEach(cleanup);

test.each([
  {value: 'no-preference', animations: 1},
  {value: 'reduce', animations: 0},
])(
  'a skeleton pulses only if the member hasn’t asked for less motion: $value',
  async ({value, animations}) => {
    const prefer = async (wanted: string) => {
      await cdp().send('Emulation.setEmulatedMedia', {
        features: [{name: 'prefers-reduced-motion', value: wanted}],
      });
    };
    onTestFinished(() => prefer(''));
    await prefer(value);
    render(<Skeleton accessibilityLabel="Loading" />);
    expect(screen.getByRole('progressbar').getAnimations()).toHaveLength(animations);
  },
);
