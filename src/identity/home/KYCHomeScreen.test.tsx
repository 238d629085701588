import {screen} from '@testing-library/react';
import {afterEach, expect, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import {openApp, press, says} from '../../app/testing';
import {apiClient} from '../../core/api/apiClient';
import {useKYCStore} from '../kycStore';

const DAY = 86_400_000;

afterEach(() => {
  useKYCStore.getState().reset();
  vi.restoreAllMocks();
});

/** Brian registered with his card, so that the selfie is his next step. */
async function openIdentity() {
  const server = practice();
  const {profile} = await server.signInAs('brian');
  profile.mrzVerified = true;
  server.world.settings.wantsSignatures = false;
  const {id} = (await apiClient.createVerificationSession('ENHANCED')) as {id: string};
  useKYCStore.getState().setSessionId(id);
  const session = server.world.verificationSessions.find(known => known.id === id)!;
  return {...server, id, session};
}

test("yesterday's session never swallows today's selfie", async () => {
  const {world, id, session} = await openIdentity();
  session.createdAt = new Date(Date.now() - 1.5 * DAY).toISOString();
  const latest = Promise.withResolvers<void>();
  const read = apiClient.getVerificationSessions;
  vi.spyOn(apiClient, 'getVerificationSessions').mockImplementation(async options => {
    await latest.promise;
    return read(options);
  });
  openApp();
  await press('tab', /Identity/);
  await press('button', /^Step 3/);
  expect(world.verificationSessions.filter(({memberId}) => memberId === session.memberId)).toHaveLength(1);
  latest.resolve();
  const newest = () => world.verificationSessions.at(-1)!.id;
  await expect.poll(newest, {timeout: 8000}).not.toBe(id);
  await expect.poll(() => useKYCStore.getState().sessionId).toBe(newest());
});

test('a read that comes late never replaces the session that has begun meanwhile', async () => {
  const {world, session} = await openIdentity();
  session.status = 'REJECTED';
  openApp();
  await press('tab', /Identity/);
  await says('Your last submission was not approved');
  const late = Promise.withResolvers<object>();
  const reads = vi.spyOn(apiClient, 'getVerificationSessions').mockReturnValueOnce(late.promise);
  await press('tab', /Home/);
  await press('tab', /Identity/);
  await press('button', /^Step 3/);
  const begun = () => useKYCStore.getState().sessionId;
  const newest = () => world.verificationSessions.at(-1)!.id;
  await expect.poll(newest, {timeout: 8000}).not.toBe(session.id);
  await expect.poll(begun).toBe(newest());
  expect(reads).toHaveBeenCalledOnce();
  late.resolve({sessions: [{id: session.id, status: 'REJECTED'}]});
  await late.promise;
  await new Promise(resolve => setTimeout(resolve));
  expect(begun()).toBe(newest());
});

test('no step begins on a guess: a first read that fails is said, and can be tried again', async () => {
  const {trouble, endTrouble, requestsTo} = await openIdentity();
  trouble('cut', {path: '/api/verification', times: Infinity});
  openApp();
  await press('tab', /Identity/);
  await says("Couldn't check your progress. Pull down to try again.");
  await press('button', /^Step 3/);
  endTrouble();
  expect(requestsTo('/api/verification/sessions', 'POST')).toHaveLength(1);
  expect(screen.getAllByRole('tab', {name: /Identity/})).toHaveLength(1);
  // The first press may still be failing.
  await vi.waitFor(
    () => {
      screen.queryByRole('button', {name: /^Step 3/})?.click();
      expect(screen.queryByRole('tab', {name: /Identity/})).toBeNull();
    },
    {timeout: 8000, interval: 200},
  );
});
