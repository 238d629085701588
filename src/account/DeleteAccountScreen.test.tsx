import {cleanup, screen, waitFor} from '@testing-library/react';
import {afterEach, expect, test, vi} from 'vitest';
import {userEvent} from 'vitest/browser';
import {practice} from '../../server/testing';
import {field, openApp, openScreen, press, says} from '../app/testing';
import {ApiError, apiClient} from '../core/api/apiClient';
import {useAuthStore} from '../core/session/session';

const MAY_BE_DELETED = 'Your account may be deleted now. To keep it, sign in again.';

afterEach(cleanup);

async function openFromProfile() {
  openApp();
  await press('tab', 'Profile');
  await press('button', /^Delete my account/);
  return field('Type DELETE to confirm');
}

test('an account is deleted only after the member has typed DELETE, and signing in again cancels the deletion', async () => {
  const server = practice();
  const amina = await server.signInAs('amina');
  const word = await openFromProfile();
  await userEvent.type(word, 'delet');
  expect(screen.getByRole('button', {name: /Type DELETE first/}).ariaDisabled).toBe('true');
  await userEvent.type(word, 'e ');

  server.trouble('503', {path: '/api/users/me'});
  await press('button', 'Delete my account');
  await says(/Quillmere is busy/);
  expect(useAuthStore.getState().isAuthenticated).toBe(true);
  await press('button', 'Delete my account');
  await says('You are signed out. Sign in within 30 days if you change your mind.');
  expect(amina.deletedAt).not.toBeNull();
  expect(screen.queryByText(MAY_BE_DELETED)).toBeNull();
  await press('button', 'OK');

  await userEvent.type(await field('Phone number'), '0700 000 001{Enter}');
  await userEvent.keyboard('2638{Enter}');
  await press('tab', 'Home');
  expect(amina.deletedAt).toBeNull();
});

test.each([
  ['the response is lost', 'lost'],
  ['another request finds out first', 'stalled'],
] as const)(
  'if a deletion has ended the session and %s, the member reads that her account may be deleted',
  async (_, trouble) => {
    const server = practice();
    const amina = await server.signInAs('amina');
    await userEvent.type(await openFromProfile(), 'delete');
    await server.allAnswered();
    server.trouble(trouble, {path: '/api/users/me'});
    await press('button', 'Delete my account');
    await waitFor(() => expect(amina.deletedAt).not.toBeNull());
    if (trouble === 'stalled') {
      await press('button', 'Back');
      // Another request finds out first that the session has ended.
      void useAuthStore.getState().refreshProfile();
    }
    await says(MAY_BE_DELETED);
    expect(document.querySelector('.qm-alert')).toBeNull();
  },
);

test('if a deletion is refused because the session had ended, nothing says that the account may be deleted', async () => {
  const server = practice();
  const amina = await server.signInAs('amina');
  await userEvent.type(await openFromProfile(), 'delete');
  // Otherwise, one of the app's other requests could find out first that the session has ended.
  await server.allAnswered();
  server.expireAccessTokens();
  server.trouble('401', {path: '/api/auth/refresh'});
  await press('button', 'Delete my account');
  await field('Phone number');
  expect(amina.deletedAt).toBeNull();
  expect(screen.queryByText(MAY_BE_DELETED)).toBeNull();
});

test.each(['resolve', 'reject'] as const)(
  'if the response to a deletion comes after the member has signed out, the next member doesn’t see it (%s)',
  async outcome => {
    const server = practice();
    await server.signInAs('amina');
    const answer = Promise.withResolvers<unknown>();
    vi.spyOn(apiClient, 'deleteAccount').mockReturnValue(answer.promise);
    openScreen('DeleteAccount');
    await userEvent.type(await field('Type DELETE to confirm'), 'delete');
    await press('button', 'Delete my account');

    const session = useAuthStore.getState();
    session.logout();
    const grace = await server.signInAs('grace');
    answer[outcome](new ApiError('', 0));
    await answer.promise.catch(() => {});
    // Everything that waits for the response runs before this timer.
    await new Promise(resolve => setTimeout(resolve));
    expect(useAuthStore.getState().user?.id).toBe(grace.profile.id);
    session.logout();
    expect(document.querySelector('.qm-alert')).toBeNull();
  },
);
