import {cleanup, render, screen} from '@testing-library/react';
import {AccessibilityInfo} from 'react-native';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {afterEach, expect, test, vi} from 'vitest';
import {userEvent} from 'vitest/browser';
import {practice} from '../../../../server/testing';
import {AccountStep} from './AccountStep';
import {useAccountSetup} from './useAccountSetup';

afterEach(cleanup);

function Setup() {
  const account = useAccountSetup({phoneRequired: true, dateOfBirth: '1987-01-12'});
  return (
    <SafeAreaProvider>
      <AccountStep account={account} onContinue={() => account.isReady && account.next()} />
      <button type="button" onClick={account.next}>
        Next
      </button>
      <button type="button" onClick={account.back}>
        Back
      </button>
    </SafeAreaProvider>
  );
}

const typedLabel = () => screen.getByRole('img', {name: /^PIN, /}).ariaLabel;

test('a member who leaves out a digit of her phone number reads why no code can be sent', async () => {
  render(<Setup />);
  const field = screen.getByLabelText('Phone number');
  await userEvent.type(field, '0722 11 222');
  screen.getByText('We text you a six-digit code.');
  // A tap on the disabled button leaves the field.
  field.blur();
  await screen.findByText(/^Enter your phone number, e.g. 0712 345 678/);
  await userEvent.type(field, '2');
  await screen.findByText('We text you a six-digit code.');
});

test('a press on the link below an unfinished phone number works, although the number’s error moves the link', async () => {
  // On a phone's narrow screen, the error is longer than the hint and moves the link.
  render(<Setup />, {wrapper: ({children}) => <div style={{width: 328}}>{children}</div>});
  await userEvent.type(screen.getByLabelText('Phone number'), '0722 11');
  await userEvent.click(screen.getByRole('link', {name: 'Use email and password instead'}), {
    position: {x: 9, y: 9},
  });
  await screen.findByRole('link', {name: 'Use a PIN instead'});
});

test('a member who types a new PIN without deleting the refused one gets an error', async () => {
  render(<Setup />);
  screen.getByText('Next').click();
  await screen.findByRole('group', {name: 'Choose a PIN'});
  await userEvent.keyboard('1234');
  await screen.findByText(/^Too easy to guess/);
  await userEvent.keyboard('7093{Enter}');
  await screen.findByText('Your PIN must be 4 to 6 numbers.');
  screen.getByRole('group', {name: 'Choose a PIN'});
});

test('a repeated PIN that differs is deleted, so that the member can type it again', async () => {
  render(<Setup />);
  screen.getByText('Next').click();
  await screen.findByRole('group', {name: 'Choose a PIN'});
  await userEvent.keyboard('7093{Enter}');
  await screen.findByRole('group', {name: 'Type your PIN again'});
  await userEvent.keyboard('7094');
  await screen.findByText('Not the same PIN. Try again.');
  expect(typedLabel()).toBe('PIN, 0 of 6 numbers typed');
  await userEvent.keyboard('7093');
  expect(typedLabel()).toBe('PIN, 4 of 6 numbers typed');
  expect(screen.queryByText('Not the same PIN. Try again.')).toBeNull();
});

test('a member who comes back to the repeated PIN types it again', async () => {
  render(<Setup />);
  screen.getByText('Next').click();
  await screen.findByRole('group', {name: 'Choose a PIN'});
  await userEvent.keyboard('7093{Enter}');
  await screen.findByRole('group', {name: 'Type your PIN again'});
  await userEvent.keyboard('7093{Enter}');
  await screen.findByLabelText('Add email (optional)');
  screen.getByText('Back').click();
  await screen.findByRole('group', {name: 'Type your PIN again'});
  await userEvent.keyboard('7093');
  expect(typedLabel()).toBe('PIN, 4 of 6 numbers typed');
});

test('a member who comes back to an unfinished e-mail address reads why she can’t go on', async () => {
  render(<Setup />);
  screen.getByText('Use email and password instead').click();
  screen.getByText('Next').click();
  await userEvent.type(await screen.findByLabelText('Email'), 'amina');
  expect(screen.queryByText(/^Enter an email like/)).toBeNull();
  screen.getByText('Back').click();
  await screen.findByLabelText('Phone number');
  screen.getByText('Next').click();
  await screen.findByText(/^Enter an email like/);
});

test('a screen reader announces which PIN is asked for', async () => {
  const say = vi.spyOn(AccessibilityInfo, 'announceForAccessibility');
  render(<Setup />);
  screen.getByText('Next').click();
  await expect.poll(() => say).toHaveBeenCalledWith('Choose a PIN');
  await userEvent.keyboard('7093{Enter}');
  await expect.poll(() => say).toHaveBeenCalledWith('Type your PIN again');
});

test('a code that comes before the response to its request can be confirmed after that response', async () => {
  const {world, trouble} = practice();
  render(<Setup />);
  trouble('lost', {path: '/api/auth/send-otp'});
  await userEvent.type(screen.getByLabelText('Phone number'), '0722 111 222{Enter}');
  await screen.findByText('Enter the code we texted');

  const typed = Promise.withResolvers<void>();
  const {fetch} = globalThis;
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (...request) => {
    const answer = await fetch(...request);
    await typed.promise;
    return answer;
  });
  screen.getByRole('button', {name: 'Resend code'}).click();
  await expect.poll(() => world.codes).toHaveLength(2);
  await userEvent.type(screen.getByLabelText('Six-digit code'), `${world.codes[1]!.code}{Enter}`);
  const confirm = screen.getByRole('button', {name: 'Confirm'});
  expect(confirm.ariaDisabled).toBe('true');
  expect(screen.getByRole('button', {name: 'Resend code'}).ariaBusy).toBe('true');
  typed.resolve();
  await expect.poll(() => confirm.ariaDisabled).not.toBe('true');
  confirm.click();
  await screen.findByText(/^Phone number confirmed/);
});
