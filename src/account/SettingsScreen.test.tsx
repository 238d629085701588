import {cleanup, screen, waitFor} from '@testing-library/react';
import {AccessibilityInfo} from 'react-native';
import {afterEach, expect, test, vi} from 'vitest';
import {userEvent} from 'vitest/browser';
import {practice} from '../../server/testing';
import {field, openApp, press, pressUntil, says} from '../app/testing';
import {ApiError, apiClient} from '../core/api/apiClient';
import {useAuthStore} from '../core/session/session';
import {featureParts} from '../core/shell/featureParts';
import {useShellStore} from '../core/shell/shellStore';
import {useUpdateStore} from '../core/update/useUpdateStore';
import {tr, useLangStore} from '../i18n';
import {checkedLine} from './settings/ThisApp';
import {phoneName} from './settings/thisPhone';
import {identityLine} from './settings/YourThings';

afterEach(() => {
  cleanup();
  useLangStore.getState().setLang('en', {fromProfile: true});
});

async function openSettingsOf(name: 'amina' | 'grace' | 'hamisi' | 'zawadi') {
  const server = practice();
  const member = await server.signInAs(name);
  openApp();
  await press('tab', 'Profile');
  await says('Your things');
  return {server, member};
}

test('a member finds her own things, reads her profile, and changes the language of both', async () => {
  const {member} = await openSettingsOf('amina');
  await says(/^\d ballots? cast$/);
  await press('button', 'Amina Wekesa Barasa, verified. Open your profile');
  await says('9000**01');
  await says('17 Apr 1991');
  await says(/verified 5 Mar 2026/);
  await press('button', 'Back');
  await press('radio', 'Kiswahili');
  await says('Vitu vyako');
  await expect.poll(() => member.profile.preferredLanguage).toBe('sw');
});

test('a member changes her password and signs out, also on the server', async () => {
  const {server, member} = await openSettingsOf('amina');
  await press('button', /^Change password/);
  await userEvent.type(await field('Current password'), 'Practice2');
  await userEvent.type(screen.getByLabelText('New password'), 'Practice3');
  await userEvent.type(screen.getByLabelText('Confirm new password'), 'Practice3{Enter}');
  await says('Your current password is not right.');
  await userEvent.type(screen.getByLabelText('Current password'), '{Backspace}1');
  expect(screen.queryByText('Your current password is not right.')).toBeNull();
  await userEvent.keyboard('{Enter}');
  await says('Password changed');
  expect(member.password).toBe('Practice3');
  await press('button', 'OK');

  await press('button', 'Sign out');
  await screen.findByText('Are you sure you want to sign out?');
  screen.getAllByRole('button', {name: 'Sign out'}).at(-1)!.click();
  await says('Phone number');
  expect(useAuthStore.getState().accessToken).toBeNull();
  await expect.poll(() => server.requestsTo('/api/auth/logout')).toHaveLength(1);
});

test('the warning that a password may have been changed already stays while the member types', async () => {
  const {server} = await openSettingsOf('amina');
  server.trouble('lost', {path: '/api/auth/change-password'});
  await press('button', /^Change password/);
  await userEvent.type(await field('Current password'), 'Practice1');
  await userEvent.type(screen.getByLabelText('New password'), 'Practice3');
  await userEvent.type(screen.getByLabelText('Confirm new password'), 'Practice3{Enter}');
  await says(/^No answer came/);
  await userEvent.type(screen.getByLabelText('New password'), '4');
  await says(/^No answer came/);
});

test.each([
  ['grace', ['Change PIN'], ['Change password']],
  ['zawadi', ['Change password'], ['Change PIN', 'Set a PIN']],
  ['hamisi', ['Change PIN', 'Not in an organisation yet'], ['Where you are registered']],
] as const)('the Profile tab of %s shows %j and not %j', async (name, shown, absent) => {
  await openSettingsOf(name);
  for (const text of shown) await says(text);
  for (const text of absent) await expect.poll(() => screen.queryByText(text)).toBeNull();
});

test('the settings show how many new messages there are', async () => {
  await openSettingsOf('amina');
  await waitFor(() => {
    useShellStore.getState().setUnread(3);
    screen.getByText('3 new');
  });
});

test('a member without an organisation sees no new messages until an organisation accepts her', async () => {
  const {signInAs, trouble} = practice();
  const member = await signInAs('hamisi');
  for (const path of ['/api/chat/unread', '/api/support/unread']) trouble('cut', {path, times: Infinity});
  useShellStore.getState().setUnread(3);
  openApp();
  await press('tab', 'Profile');
  await says('Conversations and tickets');

  member.profile.organizationId = 'mbuyu';
  vi.spyOn(featureParts, 'countUnread').mockResolvedValue(4);
  await press('tab', 'Home');
  await press('tab', 'Profile');
  await says('4 new');
});

test('a member who never had a password sees no "Change password"', async () => {
  const member = await practice().signInAs('amina');
  member.password = null;
  openApp();
  await press('tab', 'Profile');
  await says('Change PIN');
  expect(screen.queryByText('Change password')).toBeNull();
});

test.each([
  ['SM-A515F', 'samsung', 'Samsung SM-A515F'],
  ['Nokia 5.4', 'nokia', 'Nokia 5.4'],
  ['unknown', 'samsung', 'Samsung'],
  ['unknown', '', null],
])('the phone %s by %s is called %s', (model, brand, name) => expect(phoneName(model, brand)).toBe(name));

test('when a member checks for updates, a screen reader announces a new version', async () => {
  const say = vi.spyOn(AccessibilityInfo, 'announceForAccessibility');
  const {server} = await openSettingsOf('amina');
  server.world.release = {
    versionName: '9.0.0',
    versionCode: 9000,
    minSupportedVersionCode: 0,
    releaseNotes: '',
  };
  // While the app checks for updates by itself, as it does when it starts, the row ignores presses.
  await pressUntil('button', /^App version/, () => expect(say).toHaveBeenCalledWith('A new version'));
  // The last press may have started another check, whose response would open a message in the next test.
  await expect.poll(() => useUpdateStore.getState().isChecking).toBe(false);
});

test('the last check for updates is shown with its day and time', () => {
  const now = new Date('2026-03-09T12:00');
  expect(checkedLine(tr, null, now)).toBe('Not checked yet');
  expect(checkedLine(tr, new Date('2026-03-09T09:05').getTime(), now)).toBe('Last checked today 09:05');
  expect(checkedLine(tr, new Date('2026-03-05T09:05').getTime(), now)).toBe('Last checked 5 Mar 09:05');
});

test.each([
  [{kycStatus: 'VERIFIED', kycVerifiedAt: '2026-03-05T10:00:00Z'}, 'Verified 5 Mar 2026 · your steps'],
  [{kycStatus: 'APPROVED'}, 'Verified · your steps'],
  [{kycStatus: 'PENDING', kycSubmittedAt: '2026-03-05T10:00:00Z'}, 'Sent 5 Mar 2026 · your steps'],
  [{kycStatus: 'PENDING_REVIEW'}, 'In review · your steps'],
  [{kycStatus: 'REJECTED'}, 'Not accepted · do it again'],
  [{}, 'Not verified yet · needed to vote'],
])('the identity row of %j says "%s"', (user, line) =>
  expect(identityLine(tr, {id: '1', ...user})).toBe(line),
);

test('other devices are signed out once, and the row shows that this is under way', async () => {
  const {server} = await openSettingsOf('amina');
  const path = '/api/users/me/sign-out-others';
  server.trouble('slow', {path, seconds: 0.5});
  await press('button', /^Sign out other devices/);
  await press('button', 'Sign out others');
  await press('button', 'Sign out other devices, Sending…');
  await says('Other sessions have been signed out.');
  expect(server.requestsTo(path)).toHaveLength(1);
  await press('button', 'OK');
  await press('button', 'Sign out other devices, Other sessions have been signed out.');
  await press('button', 'Cancel');

  // Next week, the line wouldn't be true any more.
  await press('tab', 'Home');
  await says('Needs you');
  await press('tab', 'Profile');
  await says('Ends every other session');
});

test('a member who has gone to another tab reads, when she comes back, that other devices were not signed out', async () => {
  await openSettingsOf('amina');
  const answer = Promise.withResolvers<unknown>();
  vi.spyOn(apiClient, 'signOutOtherSessions').mockReturnValueOnce(answer.promise);
  await press('button', /^Sign out other devices/);
  await press('button', 'Sign out others');
  await press('tab', 'Home');
  await says('Needs you');
  answer.reject(new ApiError('Not possible now.', 422));
  await press('tab', 'Profile');
  await says('Not possible now.');
});
