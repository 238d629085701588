import {cleanup, render, screen} from '@testing-library/react';
import {useState} from 'react';
import {TextInput, type TextInputProps} from 'react-native';
import {afterEach, expect, test} from 'vitest';
import {userEvent} from 'vitest/browser';

afterEach(cleanup);

function Field(props: TextInputProps) {
  const [text, setText] = useState('');
  return <TextInput {...props} value={text} onChangeText={setText} />;
}

test.each([
  ['phone-pad', '+٢٥٤ ۷۱۲', '+254 712'],
  ['number-pad', '٠۹', '09'],
  ['default', 'سلام ٣', 'سلام ٣'],
] as const)('a field with the keyboard %s takes %s as %s', async (keyboardType, typed, taken) => {
  render(<Field keyboardType={keyboardType} />);
  const field = screen.getByRole<HTMLInputElement>('textbox');
  await userEvent.type(field, typed);
  expect(field.value).toBe(taken);
});
