import {beforeEach, describe, expect, onTestFinished, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import {useLangStore} from '../../i18n';
import {AsyncStorage} from '../../platform/AsyncStorage';
import {deleteFolder, listFolder, writeFile} from '../../platform/Files';
import {ApiError} from '../api/ApiError';
import {apiClient} from '../api/apiClient';
import {useAuthStore} from '../session/session';
import {currentOwner} from '../session/WorkOwner';
import {setStationSigner} from '../signing/appKey';
import {
  deleteOldReceivedJobs,
  discardJob,
  enqueue,
  enqueueTogether,
  getJob,
  KEEP_RECEIVED_MS,
  listJobs,
  listMyJobs,
  type NewQueueJob,
  onChange,
  type QueueJob,
  retryNow,
  STORAGE_KEY,
  startQueue,
} from './jobQueue';

const job = (name: string, more: Partial<NewQueueJob> = {}): NewQueueJob => ({
  kind: 'test',
  method: 'POST',
  path: '/queued-jobs',
  fields: {name},
  signed: false,
  label: name,
  meta: {},
  ...more,
});
const save = (work: NewQueueJob) => enqueue(work, currentOwner());
const part = (name: string, parentId: string) =>
  job(name, {
    path: '/queued-jobs/PARENT/parts',
    after: {jobId: parentId, idPath: 'job.id', placeholder: 'PARENT'},
  });
const photo = async (name: string) => ({
  field: 'photo',
  uri: await writeFile(`camera/${name}`, 'a photo'),
  name,
  type: 'image/jpeg',
});

const stored = async () => JSON.parse((await AsyncStorage.getItem(STORAGE_KEY)) ?? '[]');

/** Stores these entries as another window, or the last run of the app, may have left them. */
async function storeEntries(entries: unknown[]) {
  await AsyncStorage.setItem(STORAGE_KEY, JSON.stringify(entries));
  await AsyncStorage.removeItem(`${STORAGE_KEY}.changes`);
}

beforeEach(async () => {
  await startQueue();
  for (const {id} of listJobs()) await discardJob(id);
});

test('jobs arrive one after the other, oldest first, with their files', async () => {
  const {world, signInAs} = practice();
  await signInAs('amina');
  await save(job('first', {files: [await photo('form 32A.jpg')]}));
  // The member may set the phone's clock back.
  vi.useFakeTimers({toFake: ['Date'], now: Date.now() - 3_600_000});
  await save(job('second', {files: [await photo('form 34A.jpg')]}));
  vi.useRealTimers();
  // The originals are deleted once the queue has its copies.
  await expect.poll(() => listFolder('camera')).toEqual([]);
  await retryNow();

  expect(world.queuedJobs).toMatchObject([
    {name: 'first', files: [{field: 'photo', name: 'form 32A.jpg', size: 7}]},
    {name: 'second', files: [{field: 'photo', name: 'form 34A.jpg', size: 7}]},
  ]);
  expect(listMyJobs('test').map(({label, status, attempts}) => [label, status, attempts])).toEqual([
    ['second', 'received', 1],
    ['first', 'received', 1],
  ]);
});

test('reports saved at the same time all arrive, once each, even if the browser grants no locks', async () => {
  const {world, signInAs} = practice();
  await signInAs('amina');
  const request = vi
    .spyOn(navigator.locks, 'request')
    .mockImplementation(async (_: string, ...given: unknown[]) =>
      (given.at(-1) as LockGrantedCallback<unknown>)(null),
    );
  onTestFinished(() => request.mockRestore());
  const names = ['first', 'second', 'third'];
  await Promise.all(names.map(name => save(job(name))));
  await retryNow();
  expect(world.queuedJobs.map(({name}) => name).sort()).toEqual(names);
});

test('a report doesn’t wait for a video that is being uploaded', async () => {
  const {world, signInAs, trouble} = practice();
  await signInAs('grace');
  trouble('slow', {path: '/api/queued-jobs/signed'});
  const uri = await writeFile('camera/video.mp4', new Blob([new Uint8Array(3_000_000)]));
  const video = {field: 'video', uri, name: 'video.mp4', type: 'video/mp4'};
  const videoId = await save(job('video', {path: '/queued-jobs/signed', signed: true, files: [video]}));
  await vi.waitFor(() => expect(getJob(videoId)?.status).toBe('sending'));
  await save(job('result'));
  await startQueue();
  expect(world.queuedJobs.map(({name}) => name)).toEqual(['result', 'video']);
});

test('without a connection, only one of the waiting jobs is tried', async () => {
  const {world, signInAs, trouble, endTrouble} = practice();
  await signInAs('amina');
  trouble('cut', {times: Infinity});
  for (const name of ['one', 'two', 'three']) await save(job(name));
  await startQueue();
  const tries = () => listJobs().reduce((sum, {attempts}) => sum + attempts, 0);
  const triesBefore = tries();
  await retryNow();
  expect(tries()).toBe(triesBefore + 1);

  endTrouble();
  await retryNow();
  expect(world.queuedJobs).toHaveLength(3);
});

test('a report that failed is sent again by itself', async () => {
  const {world, signInAs, trouble} = practice();
  await signInAs('amina');
  trouble('503', {path: '/api/queued-jobs'});
  // Cuts the wait of five seconds before the retry to 200 milliseconds.
  const chance = vi.spyOn(Math, 'random').mockReturnValue(-1.9);
  onTestFinished(() => chance.mockRestore());
  await save(job('report'));
  await expect.poll(() => world.queuedJobs).toMatchObject([{name: 'report'}]);
});

test('if a report is saved while an older one hangs on a dead connection, both are sent', async () => {
  const {world, signInAs, trouble, endTrouble} = practice();
  await signInAs('amina');
  trouble('cut', {path: '/api/queued-jobs', times: Infinity});
  await save(job('old'));
  for (let times = 0; times < 9; times++) await retryNow();
  endTrouble();
  const {fetch} = globalThis;
  const failHangingRequest = await new Promise<() => void>(resolve => {
    globalThis.fetch = () =>
      new Promise((_, reject) => {
        globalThis.fetch = fetch;
        resolve(() => reject(new TypeError('Failed to fetch')));
      });
    void retryNow();
  });
  await save(job('new'));
  failHangingRequest();
  await vi.waitFor(() => expect(world.queuedJobs).toMatchObject([{name: 'new'}, {name: 'old'}]));
});

test('a video is retried once the phone is back online, but not when another job was saved: each try uploads all of it', async () => {
  await practice().signInAs('amina');
  const busy = new ApiError('Busy.', 503);
  const upload = vi.spyOn(apiClient, 'uploadFile').mockRejectedValue(busy);
  onTestFinished(() => upload.mockRestore());
  const failsAfter = (event: () => unknown) =>
    upload.mockImplementationOnce(async () => {
      await event();
      throw busy;
    });
  failsAfter(() => save(job('report')));
  const uri = await writeFile('camera/video.mp4', new Blob([new Uint8Array(3_000_000)]));
  await save(job('video', {files: [{field: 'video', uri, name: 'video.mp4', type: 'video/mp4'}]}));
  await startQueue();
  expect(upload).toHaveBeenCalledTimes(1);

  failsAfter(async () => {
    window.dispatchEvent(new Event('online'));
    // The upload fails only once the queue has stored that all jobs are due, which takes longer on a busy computer.
    await new Promise(resolve => setTimeout(resolve, 1000));
  });
  await retryNow();
  expect(upload).toHaveBeenCalledTimes(3);
});

test('a listener is told each status that a job goes through', async () => {
  const {signInAs} = practice();
  await signInAs('amina');
  const steps: QueueJob['status'][] = [];
  const stopListening = onChange(({status}) => steps.push(status));
  await save(job('one'));
  await retryNow();
  stopListening();
  expect(steps).toEqual(['saved', 'sending', 'received']);
});

test('messages of one sequence arrive in order, whichever photo is uploaded first, and one that keeps failing lets the next pass', async () => {
  const {world, signInAs, trouble, endTrouble} = practice();
  await signInAs('amina');
  const send = async (name: string, path = '/queued-jobs') =>
    enqueueTogether(
      [
        job(`${name}.jpg`, {files: [await photo(`${name}.jpg`)], path}),
        job(name, {sequence: 'a conversation', after: {idPath: 'job.id', fieldPath: 'fileId'}}),
      ],
      currentOwner(),
    );
  const arrived = () => world.queuedJobs.map(({name}) => name).filter(name => !String(name).endsWith('.jpg'));

  trouble('503', {path: '/api/queued-jobs', times: 1});
  for (const name of ['one', 'two', 'three']) await send(name);
  for (let tries = 0; tries < 3; tries++) await retryNow();
  expect(arrived()).toEqual(['one', 'two', 'three']);

  trouble('503', {path: '/api/queued-jobs/never', times: 99});
  await send('four', '/queued-jobs/never');
  await send('five');
  await retryNow();
  expect(arrived()).not.toContain('five');
  for (let tries = 0; tries < 6; tries++) await retryNow();
  expect(arrived().at(-1)).toBe('five');
  endTrouble();
});

describe('a job that waits for another', () => {
  test('is sent after the other, with the id from the other’s response', async () => {
    const {world, signInAs, trouble} = practice();
    await signInAs('amina');
    trouble('503', {path: '/api/queued-jobs'});
    const parent = await save(job('incident'));
    await save(part('its photo', parent));
    await startQueue();
    expect(world.queuedJobs).toEqual([]);

    await retryNow();
    const [incident, itsPhoto] = world.queuedJobs;
    expect(itsPhoto).toMatchObject({name: 'its photo', parentId: incident!.id});
  });

  test('takes a part of the other’s response into its own fields', async () => {
    const {world, signInAs} = practice();
    await signInAs('amina');
    const photoId = await save(job('photo'));
    const after = {jobId: photoId, idPath: 'job.id', fieldPath: 'fileIds.0'};
    const id = await save(job('message', {fields: {name: 'message', fileIds: ['', 'kept']}, after}));
    await retryNow();
    expect(getJob(id)).toMatchObject({
      status: 'received',
      fields: {name: 'message', fileIds: [world.queuedJobs[0]!.id, 'kept']},
    });
  });

  test('is saved together with the other, or neither is saved', async () => {
    const {world, signInAs} = practice();
    await signInAs('amina');
    const first = job('photo', {files: [await photo('one.jpg')]});
    const message = job('message', {after: {idPath: 'job.id', fieldPath: 'fileId'}});
    const lost = {field: 'photo', uri: 'file:///camera/lost.jpg', name: 'lost.jpg', type: 'image/jpeg'};
    await expect(enqueueTogether([first, {...message, files: [lost]}], currentOwner())).rejects.toThrow(
      'Could not save this on the phone. Please try again.',
    );
    expect([listMyJobs(), await listFolder('qm-queue')]).toEqual([[], []]);

    const [, messageId] = await enqueueTogether([first, message], currentOwner());
    await retryNow();
    expect(getJob(messageId!)?.fields.fileId).toBe(world.queuedJobs[0]!.id);
  });

  test('is refused if the other is refused, and so is a third job that waits for it', async () => {
    const {signInAs} = practice();
    await signInAs('amina');
    const parent = await save(job('incident', {fields: {refuse: 422}}));
    const child = await save(part('its photo', parent));
    const grandchild = await save(part('a note on the photo', child));
    await retryNow();
    for (const id of [child, grandchild]) {
      expect(getJob(id)).toMatchObject({rejected: true, attempts: 0, error: 'This is not accepted.'});
    }
  });

  test('still gets the other’s id if the phone was off for days after the other had arrived', async () => {
    const {world, signInAs} = practice();
    await signInAs('amina');
    const parent = await save(job('incident'));
    await retryNow();
    const entries = await stored();
    entries[0].receivedAt -= 2 * KEEP_RECEIVED_MS;
    entries.push({
      ...entries[0],
      idempotencyKey: 'its photo',
      job: {...entries[0].job, ...part('its photo', parent), id: 'job_1_photo', status: 'saved'},
    });
    await storeEntries(entries);

    await deleteOldReceivedJobs();
    await retryNow();
    expect(getJob(parent)).toBeNull();
    expect(world.queuedJobs.map(({name}) => name)).toEqual(['incident', 'its photo']);
  });
});

describe('nothing that was saved is lost', () => {
  test('a job whose page was closed while sending it is sent again, with the same idempotency key', async () => {
    const {world, signInAs, requestsTo, trouble} = practice();
    await signInAs('amina');
    trouble('lost', {path: '/api/queued-jobs'});
    const id = await save(job('turnout'));
    await startQueue();
    expect(getJob(id)).toMatchObject({status: 'failed', rejected: false, attempts: 1});
    // The status that a page leaves behind if it is closed before the response.
    const [entry] = await stored();
    entry.job.status = 'sending';
    await storeEntries([entry]);

    await retryNow();
    expect(getJob(id)).toMatchObject({status: 'received', attempts: 2});
    const keys = requestsTo('/api/queued-jobs').map(({headers}) => headers['idempotency-key']);
    expect(keys).toHaveLength(2);
    expect(new Set(keys).size).toBe(1);
    expect(world.queuedJobs).toHaveLength(1);
  });

  test('jobs saved by another window are kept, and sent too', async () => {
    const {world, signInAs} = practice();
    const amina = await signInAs('amina');
    const id = await save(job('here'));
    await retryNow();
    const [here] = await stored();
    const there = {
      ...here,
      idempotencyKey: 'there',
      job: {...here.job, id: 'job_1_there', status: 'saved', fields: {name: 'there'}},
    };
    await storeEntries([here, there]);

    const newest = await save(job('newest'));
    await retryNow();
    expect(listMyJobs().map(known => known.id)).toEqual(expect.arrayContaining([id, 'job_1_there', newest]));
    expect(world.queuedJobs.map(({name}) => name).sort()).toEqual(['here', 'newest', 'there']);
    expect(new Set(world.queuedJobs.map(({memberId}) => memberId))).toEqual(new Set([amina.profile.id]));
  });

  test.each(['getItem', 'multiSet'] as const)(
    'if the storage fails in %s, a new job is sent from memory, and stored once there is room',
    async operation => {
      const {world, signInAs, trouble} = practice();
      await signInAs('amina');
      const storedIds = async () => (await stored()).map((entry: {job: QueueJob}) => entry.job.id);
      const before = await save(job('saved before'));
      await retryNow();
      const broken = vi.spyOn(AsyncStorage, operation).mockRejectedValue(new Error('disk'));
      await expect(enqueue(job('must be stored'), currentOwner(), {mustStore: true})).rejects.toThrow(
        'Could not save this on the phone. Please try again.',
      );
      await save(job('sent at once', {files: [await photo('one.jpg')]}));
      await startQueue();
      trouble('503', {path: '/api/queued-jobs'});
      const waiting = await save(job('sent later'));
      await startQueue();
      expect(world.queuedJobs.map(({name}) => name)).toEqual(['saved before', 'sent at once']);
      broken.mockRestore();
      expect(await storedIds()).toEqual([before]);

      await retryNow();
      expect(await storedIds()).toContain(waiting);
      expect(world.queuedJobs.map(({name}) => name)).toEqual(['saved before', 'sent at once', 'sent later']);
    },
  );

  test('a job that is stored only after the timeout isn’t sent twice', async () => {
    const {signInAs, requestsTo} = practice();
    await signInAs('amina');
    const {multiSet} = AsyncStorage;
    const silent = vi.spyOn(AsyncStorage, 'multiSet').mockRejectedValue(new DOMException('', 'TimeoutError'));
    const id = await save(job('report'));
    await startQueue();
    expect(getJob(id)?.status).toBe('received');
    const [[firstWrite]] = silent.mock.calls as [[[string, string][]]];
    silent.mockRestore();
    await multiSet(firstWrite);
    expect(await stored()).toMatchObject([{job: {id, status: 'saved'}}]);

    await retryNow();
    expect(requestsTo('/api/queued-jobs')).toHaveLength(1);
    expect(await stored()).toMatchObject([{job: {id, status: 'received'}}]);
  });

  test('a signed job waits until the phone has a key, however often it is refused without one', async () => {
    const {world, signInAs, trouble, endTrouble} = practice();
    await signInAs('grace');
    trouble('503', {path: '/api/devices/attestation', times: 100});
    const id = await save(job('report', {path: '/queued-jobs/signed', signed: true}));
    for (let tries = 0; tries < 6; tries++) await retryNow();
    expect(getJob(id)).toMatchObject({status: 'failed', rejected: false});
    endTrouble();
    await retryNow();
    expect(world.queuedJobs).toMatchObject([{name: 'report'}]);
  });

  test('an officer’s own signed job waits while her tablet signs for a polling station', async () => {
    const {world, signInAs, requestsTo} = practice();
    await signInAs('khadija');
    setStationSigner({keyId: 'station', alias: 'station'});
    await save(job('signed', {path: '/queued-jobs/signed', signed: true}));
    await save(job('plain'));
    await retryNow();
    expect(world.queuedJobs).toMatchObject([{name: 'plain'}]);
    expect(requestsTo('/api/queued-jobs/signed')).toEqual([]);
    setStationSigner(null);
    await retryNow();
    expect(world.queuedJobs).toHaveLength(2);
  });

  test('a proxy’s page in place of the response ends no job', async () => {
    const {world, signInAs, trouble} = practice();
    await signInAs('amina');
    trouble('proxy', {path: '/api/queued-jobs', times: 2});
    await save(job('report'));
    await save(job('photo', {files: [await photo('one.jpg')]}));
    for (let tries = 0; tries < 3; tries++) await retryNow();
    expect(world.queuedJobs).toHaveLength(2);
  });

  test('the signature of a form is right even if a text has several lines', async () => {
    const {world, signInAs} = practice();
    await signInAs('grace');
    const fields = {name: 'report', text: 'The doors\nopened late.\r\nAt nine.\r'};
    await save(
      job('report', {path: '/queued-jobs/signed', signed: true, fields, files: [await photo('one.jpg')]}),
    );
    await retryNow();
    expect(world.queuedJobs).toMatchObject([{name: 'report'}]);
  });

  test.each([
    ['en', 'The photo or file was lost on this phone. Please take it again.'],
    ['sw', 'Picha au faili hiyo haiko tena kwenye simu hii. Tafadhali piga picha tena.'],
  ] as const)(
    'a job whose photo was lost on the phone asks the member to take it again (%s)',
    async (lang, error) => {
      useLangStore.getState().setLang(lang);
      onTestFinished(() => useLangStore.getState().setLang('en'));
      const {signInAs, trouble} = practice();
      await signInAs('amina');
      trouble('503');
      const id = await save(job('form', {files: [await photo('form.jpg')]}));
      await startQueue();
      await deleteFolder(`qm-queue/${id}`);
      await retryNow();
      expect(getJob(id)).toMatchObject({
        rejected: true,
        attempts: 1,
        error,
      });
    },
  );
});

describe('jobs belong to the member who made them', () => {
  test('a job waits while somebody else is signed in', async () => {
    const {world, signInAs, trouble} = practice();
    const amina = await signInAs('amina');
    trouble('503');
    await save(job('Amina’s'));
    await startQueue();

    const brian = await signInAs('brian');
    await save(job('Brian’s'));
    await retryNow();
    expect(listMyJobs().map(({label}) => label)).toEqual(['Brian’s']);
    expect(world.queuedJobs).toMatchObject([{name: 'Brian’s', memberId: brian.profile.id}]);

    await signInAs('amina');
    await retryNow();
    expect(world.queuedJobs[1]).toMatchObject({name: 'Amina’s', memberId: amina.profile.id});
  });

  test('a job that is saved after a change of member still belongs to the member who began it', async () => {
    const {world, signInAs} = practice();
    const amina = await signInAs('amina');
    const owner = currentOwner();
    await signInAs('brian');
    await enqueue(job('Amina’s'), owner);
    await retryNow();
    expect(listMyJobs()).toEqual([]);
    expect(world.queuedJobs).toEqual([]);

    await signInAs('amina');
    await retryNow();
    expect(world.queuedJobs).toMatchObject([{name: 'Amina’s', memberId: amina.profile.id}]);
  });

  test('a job picked just before a change of member isn’t sent under the next member’s name', async () => {
    const {world, signInAs} = practice();
    await signInAs('brian');
    const {login, user, accessToken, refreshToken} = useAuthStore.getState();
    const amina = await signInAs('amina');
    const stopListening = onChange(({status}) => {
      if (status === 'sending') login(user!, accessToken!, refreshToken!);
    });
    await save(job('Amina’s', {files: [await photo('one.jpg')]}));
    await retryNow();
    stopListening();
    expect(world.queuedJobs).toEqual([]);

    await signInAs('amina');
    await retryNow();
    expect(world.queuedJobs).toMatchObject([{memberId: amina.profile.id}]);
  });
});

test('a job can be deleted unless it is being sent', async () => {
  const {signInAs, world} = practice();
  await signInAs('amina');
  const tries: Promise<boolean>[] = [];
  const stopListening = onChange(({id, status}) => {
    if (status === 'sending') tries.push(discardJob(id));
  });
  const id = await save(job('one'));
  await retryNow();
  stopListening();
  expect(await Promise.all(tries)).toEqual([false]);
  expect(world.queuedJobs).toHaveLength(1);
  expect([await discardJob(id), await discardJob(id)]).toEqual([true, false]);
  expect(await stored()).toEqual([]);
});

test('a job stays complete if the phone can’t store its deletion', async () => {
  const {signInAs} = practice();
  await signInAs('amina');
  const id = await save(job('one', {files: [await photo('one.jpg')]}));
  await retryNow();
  const broken = vi.spyOn(AsyncStorage, 'multiSet').mockRejectedValue(new Error('disk'));
  expect(await discardJob(id)).toBe(false);
  broken.mockRestore();
  expect(getJob(id)?.status).toBe('received');
  expect(await listFolder('qm-queue')).toEqual([id]);
});

test('a received job is deleted after a day, even if the phone’s clock ran ahead when it was saved', async () => {
  const {signInAs} = practice();
  await signInAs('amina');
  const today = Date.now();
  vi.useFakeTimers({toFake: ['Date'], now: today + 30 * KEEP_RECEIVED_MS});
  await save(job('one', {files: [await photo('one.jpg')]}));
  vi.setSystemTime(today);
  await retryNow();
  expect(await listFolder('qm-queue')).toHaveLength(1);
  vi.setSystemTime(today + 2 * KEEP_RECEIVED_MS);
  await deleteOldReceivedJobs();
  expect(await listFolder('qm-queue')).toEqual([]);
});

test('copied files without a job are deleted after a day', async () => {
  const leftovers = ['1', Date.now()].map(madeAt => `job_${madeAt}_abcdef`);
  for (const id of leftovers) await writeFile(`qm-queue/${id}/0-form.jpg`, 'a photo');
  await deleteOldReceivedJobs();
  expect(await listFolder('qm-queue')).toEqual([leftovers[1]]);
  await deleteFolder('qm-queue');
});
