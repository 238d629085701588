import {cleanup, render, screen} from '@testing-library/react';
import {afterEach, expect, test} from 'vitest';
import {AutoRing} from './AutoRing';

afterEach(cleanup);

test.each([
  [{progress: 0}, 'Automatic capture, 0 percent ready', undefined],
  [{progress: 0.5}, 'Automatic capture, 50 percent ready', '106.8 213.6'],
  [{progress: 1.4}, 'Automatic capture, 100 percent ready', '213.6 213.6'],
  [{progress: 1, label: '3'}, 'Automatic capture in 3', '213.6 213.6'],
  [{progress: 1, label: '10'}, 'Automatic capture, 100 percent ready', '213.6 213.6'],
])('a ring with %o is read as "%s"', (props, spoken, dashes) => {
  const {container} = render(<AutoRing {...props} />);
  expect(screen.getByRole('progressbar', {name: spoken})).toBeTruthy();
  expect(container.querySelector('[stroke-dasharray]')?.getAttribute('stroke-dasharray')).toBe(dashes);
});
