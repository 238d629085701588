import {cleanup, renderHook} from '@testing-library/react';
import {PermissionsAndroid} from 'react-native';
import {afterEach, expect, test, vi} from 'vitest';
import {practice} from '../../server/testing';
import {useAuthStore} from '../core/session/session';
import {signedInMember} from '../core/session/signedInMember';
import {keepAnswer} from '../core/storage/keptAnswers';
import {secureGetItem} from '../core/storage/secureStorage';
import {type GiveAttempt, setGift} from '../giving/giftUnderWay';
import {useKYCStore} from '../identity/kycStore';
import {AsyncStorage} from '../platform/AsyncStorage';
import {fileExists, writeCacheFile} from '../platform/Files';
import {Push} from '../platform/Push';
import {useSessionEffects} from './useSessionEffects';

afterEach(cleanup);

test('at sign-out the identity check goes at once, before the next member can have begun hers', async () => {
  await practice().signInAs('amina');
  renderHook(useSessionEffects);
  useKYCStore.getState().setSelfie('file:///selfie.jpg');
  useAuthStore.getState().logout();
  await expect.poll(() => useKYCStore.getState().selfieUri).toBeNull();
});

test('at sign-out the phone number of a gift under way goes from the phone', async () => {
  await practice().signInAs('amina');
  renderHook(useSessionEffects);
  await setGift({stage: 'waiting', memberId: signedInMember()!, phone: '254712345678'} as GiveAttempt);
  const kept = () => secureGetItem('quillmere-gifts');
  expect(await kept()).toContain('254712345678');
  useAuthStore.getState().logout();
  await expect.poll(kept).toBeNull();
});

test('at sign-out what the camera made goes from memory', async () => {
  await practice().signInAs('amina');
  renderHook(useSessionEffects);
  const photo = await writeCacheFile(new Blob(['photo']), 'jpg');
  vi.useFakeTimers({toFake: ['setTimeout', 'clearTimeout']});
  useAuthStore.getState().logout();
  // What was just being saved may still be copied.
  await vi.waitFor(async () => expect(await fileExists(photo)).toBe(false), {
    timeout: 60_000,
    interval: 1000,
  });
  vi.useRealTimers();
});

test('a start without a member clears what an app that was closed just after a sign-out has left', async () => {
  await practice().signInAs('amina');
  await keepAnswer('elections', ['hers']);
  useAuthStore.getState().logout();
  const left = async () => (await AsyncStorage.getAllKeys()).filter(key => key.startsWith('quillmere.kept.'));
  expect(await left()).not.toEqual([]);
  renderHook(useSessionEffects);
  await expect.poll(left).toEqual([]);
});

test('the browser is asked to keep what is stored as soon as a member is signed in, not over a later page', async () => {
  const asked = vi.spyOn(navigator.storage, 'persist').mockResolvedValue(true);
  await AsyncStorage.setItem('before anybody signs in', '');
  expect(asked).not.toHaveBeenCalled();
  await practice().signInAs('amina');
  renderHook(useSessionEffects);
  expect(asked).toHaveBeenCalledOnce();
  await AsyncStorage.setItem('written later', '');
  expect(asked).toHaveBeenCalledOnce();
});

test('a member whose phone gets no token for messages at first is reached all the same', async () => {
  vi.spyOn(PermissionsAndroid, 'check').mockResolvedValue(true);
  const getToken = vi.spyOn(Push, 'getToken').mockRejectedValueOnce(new Error('No line.'));
  getToken.mockResolvedValue('token');
  const {world, signInAs} = practice();
  await signInAs('amina');
  renderHook(useSessionEffects);
  await expect.poll(() => world.devices).toMatchObject([{pushToken: 'token'}]);
});
