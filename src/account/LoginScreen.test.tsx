import {screen} from '@testing-library/react';
import {expect, test} from 'vitest';
import {userEvent} from 'vitest/browser';
import {practice} from '../../server/testing';
import {field, openApp, press, says} from '../app/testing';
import {useAuthStore} from '../core/session/session';
import {readLastSignIn} from './signIn/signInWith';

test('after a wrong PIN the page offers e-mail, and the right PIN signs in by keyboard alone', async () => {
  const {world} = practice();
  openApp();
  await userEvent.type(await field('Phone number'), '0700 000 001{Enter}');
  await userEvent.keyboard('1359{Enter}');
  await says(/^Wrong phone number or PIN/);
  expect(screen.getByLabelText('PIN, 0 of 6 numbers typed')).toBeTruthy();
  expect(screen.getByRole('link', {name: 'Use email instead'})).toBeTruthy();

  await userEvent.keyboard('2638{Enter}');
  await expect.poll(() => useAuthStore.getState().user?.fullName).toBe(world.members[0]!.profile.fullName);
  expect(await readLastSignIn()).toBe('pin');
});

test.each([
  ['the button', async () => press('button', /Change$/)],
  ["the phone's back button", async () => history.back()],
])('going back to the phone number by %s cancels the sign-in under way', async (_, goBack) => {
  const server = practice();
  openApp();
  await userEvent.type(await field('Phone number'), '0700 000 001{Enter}');
  server.trouble('slow', {path: '/api/auth/login-pin', seconds: 0.5});
  await userEvent.keyboard('2638{Enter}');
  await goBack();
  await field('Phone number');
  await new Promise(resolve => setTimeout(resolve, 800));
  expect(useAuthStore.getState().isAuthenticated).toBe(false);
});

test('a typed phone number is still there after a visit to another page', async () => {
  practice();
  openApp();
  await userEvent.type(await field('Phone number'), '0700 000 001');
  await press('button', /Create an account$/);
  await press('button', 'Back');
  await expect.poll(async () => (await field('Phone number')).closest('[aria-hidden]')).toBeNull();
  expect(await field('Phone number')).toHaveProperty('value', '0700 000 001');
});

test('coming back from "Forgot PIN?" leads to the PIN pad, ready for typing', async () => {
  practice();
  openApp();
  await userEvent.type(await field('Phone number'), '0700 000 001{Enter}');
  await press('link', 'Forgot PIN?');
  await press('button', 'Back');
  const pad = await field('PIN, 0 of 6 numbers typed');
  await expect.poll(() => pad.closest('[aria-hidden]')).toBeNull();
  await expect.poll(() => document.activeElement).toBe(pad);
  await userEvent.keyboard('2');
  await field('PIN, 1 of 6 numbers typed');
});
