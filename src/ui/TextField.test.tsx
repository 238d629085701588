import {cleanup, render, screen} from '@testing-library/react';
import {afterEach, expect, test} from 'vitest';
import {TextField} from './TextField';

afterEach(cleanup);

test.each([
  ['a'.repeat(20), '20/20'],
  ['a'.repeat(16), null],
])('a field for 20 characters that holds %s tells %s', (value, told) => {
  render(<TextField label="Notes" value={value} max={20} />);
  expect(screen.queryByText(/\/20$/)?.textContent ?? null).toBe(told);
});
