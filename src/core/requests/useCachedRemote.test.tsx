import {act, renderHook, waitFor} from '@testing-library/react';
import {expect, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import {AsyncStorage} from '../../platform/AsyncStorage';
import {apiClient} from '../api/apiClient';
import {asRecord} from '../readers';
import {useAuthStore} from '../session/session';
import {cacheAnswer, cachedAnswer, forgetAllAnswers} from '../storage/cachedAnswers';
import {useCachedRemote} from './useCachedRemote';

const openPage = () => {
  const page = renderHook(() =>
    useCachedRemote('profile', apiClient.getProfile, answer => asRecord(answer).fullName),
  );
  void page.result.current.reload();
  return page;
};

test('offline, a member sees the cached data and its age; the next member doesn’t', async () => {
  const server = practice();
  const {profile} = await server.signInAs('amina');
  const online = openPage();
  await waitFor(() => expect(online.result.current).toMatchObject({data: profile.fullName, cachedAt: null}));
  await expect.poll(() => cachedAnswer('profile')).not.toBeNull();

  server.trouble('cut', {times: 99});
  const offline = openPage();
  await waitFor(() => expect(offline.result.current.error).not.toBeNull());
  expect(offline.result.current).toMatchObject({data: profile.fullName, cachedAt: expect.any(Number)});

  useAuthStore.getState().login({id: 'another'}, 'a', 'r');
  expect(await cachedAnswer('profile')).toBeNull();
});

test('a change also shows in cached data, which keeps its age until the page has been loaded again', async () => {
  const server = practice();
  await server.signInAs('amina');
  await cacheAnswer('profile', {fullName: 'Amina'});
  server.trouble('cut', {times: 99});
  const page = openPage();
  await waitFor(() =>
    expect(page.result.current).toMatchObject({data: 'Amina', cachedAt: expect.any(Number)}),
  );
  act(() => page.result.current.update(() => 'Amina Wekesa'));
  expect(page.result.current).toMatchObject({data: 'Amina Wekesa', cachedAt: expect.any(Number)});
  server.endTrouble();
  await act(page.result.current.refresh);
  expect(page.result.current).toMatchObject({data: 'Amina Wekesa Barasa', cachedAt: null});
});

test('an empty response doesn’t delete the cached data', async () => {
  const server = practice();
  await server.signInAs('amina');
  await cacheAnswer('profile', {fullName: 'Amina'});
  globalThis.fetch = async () => new Response(null, {status: 204});
  const page = openPage();
  await waitFor(() => expect(page.result.current.error).not.toBeNull());
  expect(page.result.current.data).toBe('Amina');
  expect(await cachedAnswer('profile')).toMatchObject({answer: {fullName: 'Amina'}});
});

test('a late response doesn’t replace newer data on the phone', async () => {
  const server = practice();
  await server.signInAs('amina');
  const late = Promise.withResolvers<unknown>();
  vi.spyOn(apiClient, 'getProfile')
    .mockReturnValueOnce(late.promise)
    .mockResolvedValueOnce({fullName: 'New'});
  const page = openPage();
  await act(page.result.current.reload);
  await act(async () => late.resolve({fullName: 'Old'}));
  expect(page.result.current.data).toBe('New');
  expect(await cachedAnswer('profile')).toMatchObject({answer: {fullName: 'New'}});

  const before = Promise.withResolvers<unknown>();
  vi.spyOn(apiClient, 'getProfile').mockReturnValueOnce(before.promise);
  void page.result.current.reload();
  act(() => page.result.current.update(() => 'Changed by her'));
  await act(async () => before.resolve({fullName: 'Old'}));
  expect(await cachedAnswer('profile')).toMatchObject({answer: {fullName: 'New'}});
});

test('a refusal deletes the cached data of that page, and `forgetAllAnswers` that of all pages', async () => {
  const server = practice();
  await server.signInAs('amina');
  await cacheAnswer('profile', {fullName: 'Amina'});
  server.trouble('403');
  // Here the phone's storage responds later than the server.
  const kept = await AsyncStorage.getItem('quillmere.kept.profile');
  const stored = Promise.withResolvers<string | null>();
  vi.spyOn(AsyncStorage, 'getItem').mockReturnValueOnce(stored.promise);
  const refused = openPage();
  await waitFor(() => expect(refused.result.current.error).not.toBeNull());
  await act(async () => stored.resolve(kept));
  expect(refused.result.current.data).toBeNull();
  await expect.poll(() => cachedAnswer('profile')).toBeNull();

  await cacheAnswer('pass', 'secret');
  await forgetAllAnswers();
  expect(await cachedAnswer('pass')).toBeNull();
});
