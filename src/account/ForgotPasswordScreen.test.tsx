import {screen} from '@testing-library/react';
import {expect, test} from 'vitest';
import {userEvent} from 'vitest/browser';
import {practice} from '../../server/testing';
import {field, openApp, openScreen, press, says} from '../app/testing';

test('the link for a new password goes to the address typed at sign-in, also after failed tries', async () => {
  const {world, trouble} = practice();
  openApp();
  await press('link', 'Use email instead');
  await userEvent.type(await field('Email'), ' amina.wekesa@example.org ');
  await press('link', 'Forgot password?');
  await says('Your email');
  trouble('503', {path: '/api/auth/forgot-password'});
  await press('button', 'Email me a reset link');
  await says('Your request was not sent');
  trouble('lost', {path: '/api/auth/forgot-password'});
  await press('button', 'Try again');
  await says('No answer yet');
  await press('button', 'Try again');
  await says('Check your email');
  expect(world.messages).toMatchObject([{to: 'amina.wekesa@example.org'}]);
});

test('when the address is changed, its refusal disappears, but the warning about a lost response stays', async () => {
  const {trouble} = practice();
  openScreen('ForgotPassword', {email: 'amina@example.co'});
  trouble('lost', {path: '/api/auth/forgot-password'});
  await press('button', 'Email me a reset link');
  await says('No answer yet');
  await userEvent.type(await field('Email'), 'n');
  screen.getByText('No answer yet');
  trouble('403', {path: '/api/auth/forgot-password'});
  await press('button', 'Try again');
  await says('Your request was not sent');
  await userEvent.type(await field('Email'), '{Backspace}m');
  expect(screen.queryByText('Your request was not sent')).toBeNull();
});
