import {cleanup, screen} from '@testing-library/react';
import {afterEach, expect, test, vi} from 'vitest';
import {userEvent} from 'vitest/browser';
import {practice} from '../../server/testing';
import {field, openApp, press, says} from '../app/testing';
import {ApiError, apiClient} from '../core/api/apiClient';
import {stepAfterRefusal} from './ChangePinScreen';

afterEach(cleanup);

test('a new PIN needs the current one, and Back does nothing while the new one is being saved', async () => {
  const server = practice();
  const amina = await server.signInAs('amina');
  openApp();
  await press('tab', 'Profile');
  await press('button', /^Change PIN/);
  await says('Your current PIN');
  await userEvent.keyboard('1357{Enter}');
  await says('Choose a new PIN');
  await userEvent.keyboard('7093{Enter}');
  await says('Type it again');
  await userEvent.keyboard('7093{Enter}');
  await says('Your current PIN is not right.');
  await userEvent.keyboard('2638{Enter}');
  await says('Choose a new PIN');
  await userEvent.keyboard('7093{Enter}');
  await says('Type it again');

  server.trouble('slow', {path: '/api/auth/pin', seconds: 0.5});
  await userEvent.keyboard('7093{Enter}');
  await press('button', 'Back');
  expect(screen.getByText('Type it again')).toBeTruthy();
  await says('PIN changed');
  expect(amina.pin).toBe('7093');
  await press('button', 'OK');
  await says('Your things');
});

test('a tap on the Profile tab leaves the page, whichever PIN is being typed', async () => {
  await practice().signInAs('amina');
  openApp();
  await press('tab', 'Profile');
  await press('button', /^Change PIN/);
  await says('Your current PIN');
  await userEvent.keyboard('2638{Enter}');
  await says('Choose a new PIN');
  await userEvent.keyboard('7093{Enter}');
  await says('Type it again');
  await press('tab', 'Profile');
  await expect.poll(() => screen.queryByRole('button', {name: 'Back'})).toBeNull();
});

test('a member without a PIN sets her first with her password', async () => {
  const server = practice();
  const farah = await server.signInAs('farah');
  openApp();
  await press('tab', 'Profile');
  await press('button', /^Set a PIN/);
  await userEvent.type(await field('Password'), 'Practice1{Enter}');
  for (const heading of ['Choose a new PIN', 'Type it again']) {
    await says(heading);
    await userEvent.keyboard('7093{Enter}');
  }
  await says('PIN set');
  expect(farah.pin).toBe('7093');
  await press('button', 'OK');
});

test('a member who goes to another tab while the page loads reads the error when she comes back', async () => {
  await practice().signInAs('amina');
  openApp();
  await press('tab', 'Profile');
  await says('Change PIN');
  const answer = Promise.withResolvers<unknown>();
  vi.spyOn(apiClient, 'getPinStatus').mockReturnValueOnce(answer.promise);
  await press('button', /^Change PIN/);
  await says('Loading…');
  await press('tab', 'Home');
  answer.reject(new ApiError('The line is down.', 0));
  await new Promise(resolve => setTimeout(resolve));
  expect(screen.queryByText('The line is down.')).toBeNull();
  await press('tab', 'Profile');
  await says('The line is down.');
  await press('button', 'OK');
  await says('Your things');
});

test.each([
  ['Your current PIN is not right.', 'current'],
  ['Wrong password.', 'current'],
  ['That PIN is too easy to guess.', 'new'],
  ['Could not reach Quillmere. Check your connection and try again.', 'again'],
])('after "%s" the member goes on at the step "%s"', (message, step) =>
  expect(stepAfterRefusal(message)).toBe(step),
);

test('after a lost response, a member who starts again reads that her new PIN may be saved already', async () => {
  const server = practice();
  const amina = await server.signInAs('amina');
  openApp();
  await press('tab', 'Profile');
  await press('button', /^Change PIN/);
  const choose = async (current: string, pin: string, isLost = false) => {
    await says('Your current PIN');
    await userEvent.keyboard(`${current}{Enter}`);
    await says('Choose a new PIN');
    await userEvent.keyboard(`${pin}{Enter}`);
    await says('Type it again');
    await server.allAnswered();
    if (isLost) server.trouble('lost', {path: '/api/auth/pin'});
    await userEvent.keyboard(`${pin}{Enter}`);
  };
  await choose('2638', '7093', true);
  await says(/^No answer came/);
  expect(amina.pin).toBe('7093');
  await press('button', 'Back');
  await press('button', 'Back');
  await userEvent.keyboard('{Backspace}{Backspace}{Backspace}{Backspace}');
  await choose('2638', '8052');
  await says('Your new PIN may be saved already. Type that one.');
  await choose('7093', '8052');
  await says('PIN changed');
  expect(amina.pin).toBe('8052');
  await press('button', 'OK');
});

test('if the server refuses the new PIN in a retry after a lost response, the member chooses another', async () => {
  const server = practice();
  await server.signInAs('amina');
  openApp();
  await press('tab', 'Profile');
  await press('button', /^Change PIN/);
  for (const heading of ['Your current PIN', 'Choose a new PIN', 'Type it again']) {
    await says(heading);
    if (heading === 'Type it again') server.trouble('cut', {path: '/api/auth/pin'});
    await userEvent.keyboard('2638{Enter}');
  }
  await says(/^No answer came/);
  await userEvent.keyboard('{Enter}');
  await says(/Now: Choose a PIN that you have not used before/);
  await says('Choose a new PIN');
});
