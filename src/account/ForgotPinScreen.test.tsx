import {screen} from '@testing-library/react';
import {AccessibilityInfo} from 'react-native';
import {expect, test, vi} from 'vitest';
import {userEvent} from 'vitest/browser';
import {practice} from '../../server/testing';
import {field, openApp, press, pressUntil, says} from '../app/testing';
import {ApiError} from '../core/api/ApiError';
import {refusesThePin} from './ForgotPinScreen';

test('a forgotten PIN is replaced with a code from an SMS', async () => {
  const {world, trouble} = practice();
  const amina = world.members[0]!;
  const say = vi.spyOn(AccessibilityInfo, 'announceForAccessibility');
  openApp();
  await userEvent.type(await field('Phone number'), '0700 000 001{Enter}');
  await press('link', 'Forgot PIN?');
  // The SMS arrives although the response is lost.
  trouble('lost', {path: '/api/auth/pin/forgot'});
  await press('button', 'Text me a code');
  await says(/^No answer came/);

  await userEvent.type(await field('Six-digit code'), '12-3');
  // She looks up the rest in the SMS.
  screen.getByLabelText('Six-digit code').blur();
  screen.getByLabelText('Six-digit code').focus();
  await userEvent.keyboard('4 567890');
  expect(screen.getByLabelText('Six-digit code')).toHaveProperty('value', '123456');
  await userEvent.click(screen.getByRole('button', {name: 'Continue'}));
  await says(/not the code we texted/);
  // The new code replaces the refused one.
  await userEvent.click(screen.getByLabelText('Six-digit code'));
  await userEvent.keyboard(`${world.messages.at(-1)!.text.match(/\d{6}/)![0]}{Enter}`);

  await says('Choose a new PIN');
  await userEvent.keyboard('0001');
  await says('Do not use numbers from your phone number.');
  await userEvent.keyboard('{Backspace}{Backspace}{Backspace}{Backspace}7093{Enter}');
  await says('Type it again');
  await userEvent.keyboard('7094{Enter}');
  await says('The two PINs are not the same. Try again.');
  await userEvent.keyboard('7093{Enter}');
  await says('Other phones were signed out.');
  expect(amina.pin).toBe('7093');
  // A screen reader announces each page.
  for (const title of ['Enter the code', 'Choose a new PIN', 'Type it again']) {
    expect(say).toHaveBeenCalledWith(title);
  }

  await press('button', 'Sign in');
  expect(await field('Phone number')).toHaveProperty('value', '+254700000001');
});

test('a new code can replace the refused one before the response to the request for it', async () => {
  const {world} = practice();
  openApp();
  await userEvent.type(await field('Phone number'), '0700 000 001{Enter}');
  await press('link', 'Forgot PIN?');
  await press('button', 'Text me a code');
  await userEvent.type(await field('Six-digit code'), '000000{Enter}');
  await says(/not the code we texted/);
  const typed = Promise.withResolvers<void>();
  const {fetch} = globalThis;
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (...request) => {
    const answer = await fetch(...request);
    await typed.promise;
    return answer;
  });
  const {length} = world.messages;
  await press('button', 'Send a new code');
  await expect.poll(() => world.messages.length).toBeGreaterThan(length);
  await userEvent.click(screen.getByLabelText('Six-digit code'));
  await userEvent.keyboard(world.messages.at(-1)!.text.match(/\d{6}/)![0]);
  typed.resolve();
  await pressUntil('button', 'Continue', () => screen.getByText('Choose a new PIN'));
});

test('a typed code stays if the server refuses to send another', async () => {
  const {trouble} = practice();
  openApp();
  await userEvent.type(await field('Phone number'), '0700 000 001{Enter}');
  await press('link', 'Forgot PIN?');
  await press('button', 'Text me a code');
  await userEvent.type(await field('Six-digit code'), '123456');
  trouble('503', {path: '/api/auth/pin/forgot'});
  await press('button', 'Send a new code');
  await says(/Quillmere is busy/);
  expect(await field('Six-digit code')).toHaveProperty('value', '123456');
});

test('a member who changes her number while a code is being sent stays on the page for the number', async () => {
  const {requestsTo} = practice();
  openApp();
  await userEvent.type(await field('Phone number'), '0700 000 001{Enter}');
  await press('link', 'Forgot PIN?');
  const changed = Promise.withResolvers<void>();
  const {fetch} = globalThis;
  vi.spyOn(globalThis, 'fetch').mockImplementation((...request) =>
    changed.promise.then(() => fetch(...request)),
  );
  await press('button', 'Text me a code');
  await userEvent.type(await field('Phone number'), '{Backspace}2');
  changed.resolve();
  await expect.poll(() => requestsTo('/api/auth/pin/forgot')[0]?.status).toBe(200);
  await new Promise(resolve => setTimeout(resolve, 100));
  expect(screen.queryByLabelText('Six-digit code')).toBeNull();
});

test.each([
  [400, 'That PIN is too easy to guess.', true],
  [0, 'No answer came to the first try. Now: That PIN is too easy to guess.', true],
  [400, 'Your PIN code has expired.', false],
  [400, 'Start again to choose a PIN.', false],
  [503, 'The PIN service is down.', false],
])(
  'after an error %d with the message "%s", the member must choose another PIN: %s',
  (status, message, expected) => expect(refusesThePin(new ApiError(message, status))).toBe(expected),
);
