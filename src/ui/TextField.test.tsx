import {cleanup, fireEvent, render, screen} from '@testing-library/react';
import {afterEach, expect, test} from 'vitest';
import {TextField} from './TextField';

afterEach(cleanup);

test.each([
  ['a'.repeat(20), '20/20'],
  ['a'.repeat(16), null],
])('a field for 20 characters that holds %s shows the count %s', (value, count) => {
  render(<TextField label="Notes" value={value} max={20} />);
  expect(screen.queryByText(/\/20$/)?.textContent ?? null).toBe(count);
});

test('autocorrect and spell check are off while a password is shown', () => {
  render(<TextField label="Password" secure />);
  fireEvent.click(screen.getByRole('switch'));
  expect(screen.getByRole('textbox').outerHTML).toMatch(/autocorrect="off".* spellcheck="false"/i);
});
