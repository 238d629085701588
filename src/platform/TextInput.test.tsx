import {cleanup, render, screen} from '@testing-library/react';
import {useState} from 'react';
import {TextInput, type TextInputProps} from 'react-native';
import {afterEach, expect, test, vi} from 'vitest';
import {cdp, userEvent} from 'vitest/browser';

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

test.each([
  ['the Enter of Android’s keyboards submits the underlined word', 13, ['Brian']],
  ['the Enter that chooses a word on a Japanese keyboard doesn’t submit', 229, []],
])('%s', async (_, windowsVirtualKeyCode, submitted) => {
  const onSubmit = vi.fn();
  render(<Field onSubmitEditing={({nativeEvent}) => onSubmit(nativeEvent.text)} />);
  screen.getByRole('textbox').focus();
  await cdp().send('Input.imeSetComposition', {text: 'Brian', selectionStart: 5, selectionEnd: 5});
  await cdp().send('Input.dispatchKeyEvent', {type: 'rawKeyDown', key: 'Enter', windowsVirtualKeyCode});
  expect(onSubmit.mock.calls.flat()).toEqual(submitted);
});
