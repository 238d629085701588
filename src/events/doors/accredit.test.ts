import {beforeEach, expect, test} from 'vitest';
import {practice} from '../../../server/testing';
import {listJobs, retryNow} from '../../core/queue/jobQueue';
import {AsyncStorage} from '../../platform/AsyncStorage';
import {ACCREDIT_JOB, accredit, markAnswerSeen} from './accredit';
import {forgetDoorsInMemory} from './doorMemory';

beforeEach(async () => {
  forgetDoorsInMemory();
  for (const key of await AsyncStorage.getAllKeys()) await AsyncStorage.removeItem(key);
});

async function signInAtDoor() {
  const server = practice();
  const officer = await server.signInAs('nekesa');
  const event = server.world.events[0]!;
  const scan = (pass: {token: string} | {code: string}) =>
    accredit(officer.profile.organizationId!, event.id, pass);
  return {
    ...server,
    event,
    scan,
    amina: event.delegates[0]!,
    esther: event.delegates[1]!,
    /** Scans a pass and shows the officer the answer. */
    scanAndShow: async (pass: {token: string} | {code: string}) => {
      const answer = await scan(pass);
      await markAnswerSeen(event.id, answer);
      return answer.outcome;
    },
    outcomeOf: async (pass: {token: string} | {code: string}) => (await scan(pass)).outcome,
  };
}

test('a pass lets one person in, and the phone still knows that after a restart', async () => {
  const {scan, scanAndShow, amina, event, requestsTo} = await signInAtDoor();
  expect(await scan(amina)).toMatchObject({
    outcome: 'ACCREDITED',
    delegate: {name: 'Amina Wekesa Barasa', label: 'Westlands'},
  });
  // Nobody has seen the answer yet, so the same pass gets it again.
  forgetDoorsInMemory();
  expect(await scanAndShow(amina)).toBe('ACCREDITED');
  const requestsBefore = requestsTo(`/api/events/org/${event.organizationId}/${event.id}/accredit`).length;
  forgetDoorsInMemory();
  expect(await scanAndShow(amina)).toBe('SEEN_HERE');
  expect(requestsTo(`/api/events/org/${event.organizationId}/${event.id}/accredit`)).toHaveLength(
    requestsBefore,
  );
  // The phone doesn't know whose the typed code is; the server does.
  expect(await scanAndShow({code: amina.doorCode.toLowerCase()})).toBe('DUPLICATE');
});

test('if nobody saw the answer to a scan, typing the pass’s code lets its delegate in, but only once', async () => {
  const {scan, scanAndShow, amina, esther, trouble} = await signInAtDoor();
  await scan(amina);
  forgetDoorsInMemory();
  expect(await scanAndShow({code: amina.doorCode})).toBe('ACCREDITED');
  expect(await scanAndShow(amina)).toBe('SEEN_HERE');

  trouble('lost', {path: '/api/events/org'});
  expect(await scanAndShow(esther)).toBe('SAVED');
  expect(await scan({code: esther.doorCode})).toMatchObject({
    outcome: 'DUPLICATE',
    message: 'Your saved scan of this pass has counted. It lets in one person.',
  });
});

test('a pass that the server has refused is checked again at the next scan', async () => {
  const {scanAndShow, esther, event, world} = await signInAtDoor();
  event.isDoorOpen = false;
  expect(await scanAndShow(esther)).toBe('CLOSED');
  event.isDoorOpen = true;
  expect(await scanAndShow(esther)).toBe('ACCREDITED');
  expect(await scanAndShow(world.events[4]!.delegates[0]!)).toBe('WRONG_EVENT');
  event.delegates[3]!.isRevoked = true;
  expect(await scanAndShow(event.delegates[3]!)).toBe('REVOKED');
  expect(await scanAndShow({code: '0000-0000'})).toBe('INVALID');
  expect(await scanAndShow({token: 'https://example.org'})).toBe('INVALID');
});

test('a scan whose answer is lost is saved, and counts once when it is sent', async () => {
  const {scan, outcomeOf, amina, event, trouble, endTrouble} = await signInAtDoor();
  const path = '/api/events/org';
  trouble('lost', {path});
  trouble('cut', {path, times: 99});
  expect((await scan(amina)).outcome).toBe('SAVED');
  expect(await outcomeOf(amina)).toBe('SAVED');
  const jobs = () => listJobs(ACCREDIT_JOB).filter(({fields}) => fields.token === amina.token);
  expect(jobs()).toHaveLength(1);
  endTrouble();
  // The officer hasn't seen the phone's answer, and there is signal again.
  expect(await outcomeOf(amina)).toBe('ACCREDITED');
  expect(event.delegates.filter(({accreditedAt}) => accreditedAt)).toHaveLength(1);
  expect(event.conflicts).toBe(0);
});

test('when two phones let in the same pass while offline, the server reports a conflict', async () => {
  const {scanAndShow, esther, event, trouble, endTrouble} = await signInAtDoor();
  trouble('cut', {path: '/api/events/org', times: 99});
  expect(await scanAndShow(esther)).toBe('SAVED');
  expect(await scanAndShow(esther)).toBe('SEEN_HERE');
  endTrouble();
  // Another phone has let this pass in first.
  esther.accreditedAt = new Date().toISOString();
  await retryNow();
  await expect.poll(() => event.conflicts).toBe(1);
  const saved = () => listJobs(ACCREDIT_JOB).find(({fields}) => fields.token === esther.token);
  await expect.poll(() => saved()?.response).toMatchObject({outcome: 'CONFLICT'});
});

test('a scan that can be neither sent nor saved gets the answer "not saved", and a 403 is thrown', async () => {
  const {scan, outcomeOf, amina, trouble, endTrouble} = await signInAtDoor();
  const {setItem, multiSet} = AsyncStorage;
  trouble('cut', {times: 99});
  const failAsFull = async () => Promise.reject(new Error('QuotaExceeded'));
  Object.assign(AsyncStorage, {setItem: failAsFull, multiSet: failAsFull});
  expect(await outcomeOf(amina)).toBe('NOT_SAVED');
  Object.assign(AsyncStorage, {setItem, multiSet});
  endTrouble();
  trouble('403');
  await expect(scan(amina)).rejects.toMatchObject({status: 403});
});
