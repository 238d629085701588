import {cleanup, renderHook} from '@testing-library/react';
import {PermissionsAndroid} from 'react-native';
import {afterEach, expect, test, vi} from 'vitest';
import {practice} from '../../server/testing';
import {useAuthStore} from '../core/session/session';
import {signedInMemberId} from '../core/session/signedInMemberId';
import {cacheAnswer} from '../core/storage/cachedAnswers';
import {secureGetItem} from '../core/storage/secureStorage';
import {type GiveAttempt, setGift} from '../giving/giftUnderWay';
import {useKYCStore} from '../identity/kycStore';
import {AsyncStorage} from '../platform/AsyncStorage';
import {fileExists, writeCacheFile, writeFile} from '../platform/Files';
import {Push} from '../platform/Push';
import {useSessionEffects} from './useSessionEffects';

afterEach(cleanup);

test('signing out deletes the identity check at once, before the next member can begin hers', async () => {
  await practice().signInAs('amina');
  renderHook(useSessionEffects);
  useKYCStore.getState().setSelfie('file:///selfie.jpg');
  useAuthStore.getState().logout();
  await expect.poll(() => useKYCStore.getState().selfieUri).toBeNull();
});

test('signing out deletes the phone number of a gift under way', async () => {
  await practice().signInAs('amina');
  renderHook(useSessionEffects);
  await setGift({stage: 'waiting', memberId: signedInMemberId()!, phone: '254712345678'} as GiveAttempt);
  const savedGifts = () => secureGetItem('quillmere-gifts');
  expect(await savedGifts()).toContain('254712345678');
  useAuthStore.getState().logout();
  await expect.poll(savedGifts).toBeNull();
});

test('signing out deletes the cached photos', async () => {
  await practice().signInAs('amina');
  renderHook(useSessionEffects);
  const photo = await writeCacheFile(new Blob(['photo']), 'jpg');
  vi.useFakeTimers({toFake: ['setTimeout', 'clearTimeout']});
  useAuthStore.getState().logout();
  // Photos stay for some seconds, because a report that is being saved may still copy them.
  await vi.waitFor(async () => expect(await fileExists(photo)).toBe(false), {
    timeout: 60_000,
    interval: 1000,
  });
});

test('if the app was closed just after a sign-out, the next start deletes what was left', async () => {
  await practice().signInAs('amina');
  await cacheAnswer('elections', ['hers']);
  useAuthStore.getState().logout();
  const cachedKeys = async () =>
    (await AsyncStorage.getAllKeys()).filter(key => key.startsWith('quillmere.kept.'));
  expect(await cachedKeys()).not.toEqual([]);
  renderHook(useSessionEffects);
  await expect.poll(cachedKeys).toEqual([]);
});

test('the start deletes the photos of a registration that was cut short', async () => {
  const photo = await writeFile('identity/registration-1/card.jpg', 'photo');
  renderHook(useSessionEffects);
  await expect.poll(() => fileExists(photo)).toBe(false);
});

test('the browser is asked once to keep the app’s data, as soon as a member is signed in', async () => {
  const persist = vi.spyOn(navigator.storage, 'persist').mockResolvedValue(true);
  await AsyncStorage.setItem('before anybody signs in', '');
  expect(persist).not.toHaveBeenCalled();
  await practice().signInAs('amina');
  renderHook(useSessionEffects);
  expect(persist).toHaveBeenCalledOnce();
  await AsyncStorage.setItem('written later', '');
  expect(persist).toHaveBeenCalledOnce();
});

test('a member is reached by push messages even if her phone gets no token at first', async () => {
  vi.spyOn(PermissionsAndroid, 'check').mockResolvedValue(true);
  const getToken = vi.spyOn(Push, 'getToken').mockRejectedValueOnce(new Error('No line.'));
  getToken.mockResolvedValue('token');
  const {world, signInAs} = practice();
  await signInAs('amina');
  renderHook(useSessionEffects);
  await expect.poll(() => world.devices).toMatchObject([{pushToken: 'token'}]);
});

test('a member who was verified while the app was closed can vote even if the first response to the profile request is lost', async () => {
  const server = practice();
  const {profile} = await server.signInAs('brian');
  profile.verificationLevel = 'ENHANCED';
  server.trouble('cut', {path: '/api/users/me'});
  renderHook(useSessionEffects);
  await expect.poll(() => useAuthStore.getState().user?.verificationLevel).toBe('ENHANCED');
});
