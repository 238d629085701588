import {cleanup, render, screen} from '@testing-library/react';
import {afterEach, expect, test} from 'vitest';
import {Stepper} from './Stepper';

afterEach(cleanup);

test.each([
  [0, 'Steps: step 1 of 3, Card'],
  [2, 'Steps: step 3 of 3, Account'],
  [3, 'Steps: step 3 of 3, '],
])('a form with %i steps done says "%s"', (current, spoken) => {
  render(<Stepper steps={['Card', 'Phone', 'Account']} current={current} />);
  expect(screen.getByRole('progressbar').getAttribute('aria-label')).toBe(spoken);
});
