import {afterEach, beforeEach, expect, test, vi} from 'vitest';
import {SpecimenHead} from '../../../practice/specimens/head/SpecimenHead';
import {practice} from '../../../server/testing';
import {openScreen, press, says} from '../../app/testing';
import {ScreenLock} from '../../platform/ScreenLock';
import {refuseToken} from './grant';

let head: SpecimenHead;
let bringBack: () => void;
beforeEach(async () => {
  head = await SpecimenHead.open('baraka', 480, 640);
  bringBack = head.replaceCamera();
  vi.spyOn(ScreenLock, 'isThere').mockResolvedValue(true);
});
afterEach(() => {
  vi.restoreAllMocks();
  bringBack();
  head.close();
});

const begin = async () => {
  const server = practice();
  await server.signInAs('amina');
  return {server, ...openScreen('ReVerification', {electionId: 'e1'})};
};
const longer = {timeout: 15_000};

test('a matching face and the screen lock lead on to the ID card; a token that ended begins anew', async () => {
  const unlock = vi.spyOn(ScreenLock, 'confirm').mockResolvedValueOnce(false).mockResolvedValue(true);
  const {server, route, navigation} = await begin();
  await press('button', 'Start the face re-check');
  await expect.poll(() => unlock.mock.calls.length, longer).toBe(1);
  await says(/^The screen-lock check was cancelled/);

  await press('button', 'Try again');
  await press('button', 'Confirm with your screen lock');
  await expect.poll(() => route()?.name, longer).toBe('ReVerifyDocument');
  const {token} = server.world.recheckTokens[0]!;
  expect(route()?.params).toEqual({electionId: 'e1', reAuthToken: token});

  refuseToken(token);
  navigation.goBack();
  await says(/^These checks have run out/);
  await press('button', 'Start the face re-check');
});

test('what was cancelled stays cancelled', async () => {
  const unlock = vi.spyOn(ScreenLock, 'confirm');
  const {server, navigation} = await begin();
  server.trouble('slow', {path: '/api/verification', seconds: 1});
  await press('button', 'Start the face re-check');
  await expect.poll(() => server.requestsTo('/api/verification/re-auth-upload').length, longer).toBe(1);
  navigation.navigate('Receipts');
  await expect.poll(() => server.world.recheckTokens.length, longer).toBe(1);
  await new Promise(resolve => setTimeout(resolve, 700));
  expect(unlock).not.toHaveBeenCalled();
});
