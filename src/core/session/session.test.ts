import {NativeModules} from 'react-native';
import {expect, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import {useLangStore} from '../../i18n';
import {apiClient} from '../api/apiClient';
import {adoptProfileLanguage, chooseLanguage} from './profileLanguage';
import {useAuthStore} from './session';

const session = () => useAuthStore.getState();

const storeSession = (user: object) =>
  NativeModules.QMSecureStoreModule.setItem(
    'quillmere-auth',
    JSON.stringify({state: {user, accessToken: 'a', refreshToken: 'r', isAuthenticated: true}, version: 0}),
  );

// This test must come first: a stored session counts only before the first sign-in.
test('a session stored by an older version is read as leniently as a server response', async () => {
  await storeSession({id: 7, nationalId: 90000002, kycStatus: 'VERIFIED'});
  await useAuthStore.persist.rehydrate();
  expect(session()).toMatchObject({accessToken: 'a', isAuthenticated: true, kycComplete: true});
  expect(session().user).toEqual({id: '7', nationalId: '90000002', kycStatus: 'VERIFIED'});
  await storeSession({});
  await useAuthStore.persist.rehydrate();
  expect(session()).toMatchObject({user: null, accessToken: null, isAuthenticated: false});
});

test('a member who signs in before the stored session has been read keeps her own session', async () => {
  const {profile} = await practice().signInAs('amina');
  await expect.poll(() => NativeModules.QMSecureStoreModule.getItem('quillmere-auth')).toContain('Amina');
  await storeSession({id: 7});
  await useAuthStore.persist.rehydrate();
  expect(session().user?.id).toBe(profile.id);
});

test('signing out deletes the stored session, even if nothing can be written', async () => {
  await practice().signInAs('amina');
  const secrets = NativeModules.QMSecureStoreModule;
  await expect.poll(() => secrets.getItem('quillmere-auth')).toContain('Amina');
  vi.spyOn(secrets, 'setItem').mockRejectedValue(new Error('full'));
  session().logout();
  await expect.poll(() => secrets.getItem('quillmere-auth')).toBeNull();
});

test('a profile requested before the member changed hers is ignored, and requested again', async () => {
  const server = practice();
  const member = await server.signInAs('brian');
  const before = structuredClone(member.profile);
  const getProfile = vi.spyOn(apiClient, 'getProfile').mockResolvedValueOnce(before);
  const earlier = session().refreshProfile();
  Object.assign(member.profile, {fullName: 'Brian Mutua', kycStatus: 'VERIFIED'});
  session().changeProfile({fullName: 'Brian Mutua'});
  await earlier;
  expect(session().user?.fullName).toBe('Brian Mutua');
  await expect.poll(() => session().user?.kycStatus).toBe('VERIFIED');
  expect(getProfile).toHaveBeenCalledTimes(2);
});

test("one member's choice of language doesn't go into the next member's profile", async () => {
  const server = practice();
  await server.signInAs('amina');
  server.trouble('cut', {path: '/api/users/me'});
  await chooseLanguage('sw');
  expect(useLangStore.getState().pending).toBe(true);
  session().logout();

  const brian = await server.signInAs('brian');
  brian.profile.preferredLanguage = 'en';
  adoptProfileLanguage('en');
  expect(useLangStore.getState()).toMatchObject({lang: 'en', pending: false});
  expect(server.requestsTo('/api/users/me', 'PATCH')).toHaveLength(1);
});

test('a language saved in the profile is still used at the next start without a connection', async () => {
  await practice().signInAs('amina');
  await chooseLanguage('sw');
  adoptProfileLanguage(session().user?.preferredLanguage);
  expect(useLangStore.getState().lang).toBe('sw');
});

test('the language chosen last stays, even if the choice before it is answered later', async () => {
  const server = practice();
  const {profile} = await server.signInAs('amina');
  server.trouble('slow', {path: '/api/users/me', seconds: 0.3});
  const first = chooseLanguage('sw');
  await Promise.all([first, chooseLanguage('en')]);
  adoptProfileLanguage(session().user?.preferredLanguage);
  expect([useLangStore.getState().lang, profile.preferredLanguage]).toEqual(['en', 'en']);
});
