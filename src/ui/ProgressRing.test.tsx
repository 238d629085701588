import {cleanup, render, screen} from '@testing-library/react';
import {afterEach, expect, test} from 'vitest';
import {ProgressRing} from './ProgressRing';

afterEach(cleanup);

test.each([
  [0.333, '33'],
  [1.4, '100'],
  [-1, '0'],
  [Number.NaN, '0'],
  [null, '0'],
])('a ring for %s says and shows %s percent', (value, percent) => {
  const {container} = render(<ProgressRing value={value} />);
  expect(screen.getByRole('progressbar').getAttribute('aria-valuenow')).toBe(percent);
  expect(screen.getByText(`${percent}%`)).toBeTruthy();
  const trackAndArc = container.querySelectorAll('circle');
  expect(trackAndArc).toHaveLength(percent === '0' ? 1 : 2);
});
