import {cleanup, render} from '@testing-library/react';
import {Alert, Modal, Text} from 'react-native';
import {afterEach, expect, test, vi} from 'vitest';
import {page, userEvent} from 'vitest/browser';
import {setPageLanguage} from './pageLanguage';

afterEach(() => {
  cleanup();
  setPageLanguage('en');
});

test('messages show one after the other, and each calls the handler of the pressed button', async () => {
  const answers: string[] = [];
  Alert.alert('Sign out?', 'Unsent reports stay on this phone.', [
    {text: 'Stay', style: 'cancel', onPress: () => answers.push('stay')},
    {text: 'Sign out', style: 'destructive', onPress: () => answers.push('sign out')},
  ]);
  Alert.alert('Saved');
  const first = page.getByRole('alertdialog', {name: 'Sign out?'});
  await expect.element(first).toHaveAccessibleDescription('Unsent reports stay on this phone.');
  await first.getByRole('button', {name: 'Sign out'}).click();
  await page.getByRole('alertdialog', {name: 'Saved'}).getByRole('button', {name: 'OK'}).click();
  await expect.element(page.getByRole('alertdialog')).not.toBeInTheDocument();
  expect(answers).toEqual(['sign out']);
});

test('a message without buttons gets an OK button in the language of the page', async () => {
  setPageLanguage('sw');
  Alert.alert('Imehifadhiwa');
  await page.getByRole('alertdialog').getByRole('button', {name: 'Sawa'}).click();
  await expect.element(page.getByRole('alertdialog')).not.toBeInTheDocument();
});

test('a message above a modal keeps the focus inside and gives it back when it closes', async () => {
  const close = vi.fn();
  render(
    <Modal onRequestClose={close}>
      <Text accessibilityRole="button">In the modal</Text>
    </Modal>,
  );
  const below = page.getByRole('button', {name: 'In the modal'}).element() as HTMLElement;
  below.focus();
  const answer = vi.fn();
  Alert.alert('Delete?', '', [{text: 'Keep', style: 'cancel', onPress: answer}, {text: 'Delete'}]);
  const focused: (string | null)[] = [];
  for (let step = 0; step < 5; step++) {
    if (document.activeElement !== document.body) focused.push(document.activeElement!.textContent);
    await userEvent.keyboard('{Tab}');
  }
  expect(new Set(focused)).toEqual(new Set(['Keep', 'Delete']));

  await userEvent.keyboard('{Escape}');
  expect(answer).toHaveBeenCalledOnce();
  expect(close).not.toHaveBeenCalled();
  expect(document.activeElement).toBe(below);
});

test('Escape closes only a message that may be dismissed', async () => {
  const dismissed = vi.fn();
  Alert.alert('Update needed', '', [{text: 'Update'}], {onDismiss: dismissed});
  for (const _ of [1, 2, 3]) await userEvent.keyboard('{Escape}');
  await page.getByRole('button', {name: 'Update'}).click();
  Alert.alert('Alerts', '', [{text: 'Allow'}], {cancelable: true, onDismiss: dismissed});
  expect(dismissed).not.toHaveBeenCalled();
  await userEvent.keyboard('{Escape}');
  await vi.waitFor(() => expect(dismissed).toHaveBeenCalledOnce());
});

test('a long text opens at its beginning', async () => {
  Alert.alert('Answer', 'We hold these details. '.repeat(400));
  const dialog = page.getByRole('alertdialog', {name: 'Answer'});
  await expect.element(dialog).toBeInTheDocument();
  const {scrollTop, scrollHeight, clientHeight} = dialog.element();
  expect(scrollHeight).toBeGreaterThan(clientHeight);
  expect(scrollTop).toBe(0);
  await dialog.getByRole('button', {name: 'OK'}).click();
});

/** Whether a tap would reach the button of the open message. */
function canPressButton() {
  const button = page.getByRole('button', {name: 'OK'}).element();
  const {left, top} = button.getBoundingClientRect();
  return document.elementFromPoint(left + 5, top + 5) === button;
}

test('a tap that was meant for the page doesn’t answer a message that opens under the finger', async () => {
  Alert.alert('Not sent', 'Try again.');
  expect(canPressButton()).toBe(false);
  await expect.poll(canPressButton).toBe(true);
  await page.getByRole('button', {name: 'OK'}).click();
});

test('a question that the member’s own tap opens can be answered at once', async () => {
  const ask = vi.fn(() => {
    Alert.alert('Sign out?');
    return canPressButton();
  });
  render(
    <Text accessibilityRole="button" onPress={ask}>
      Sign out
    </Text>,
  );
  await page.getByRole('button', {name: 'Sign out'}).click();
  expect(ask).toHaveReturnedWith(true);
  await page.getByRole('button', {name: 'OK'}).click();
});
