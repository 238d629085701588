import {beforeEach, describe, expect, onTestFinished, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import {AsyncStorage} from '../../platform/AsyncStorage';
import {deleteFolder, listFolder, writeFile} from '../../platform/Files';
import {ApiError} from '../api/ApiError';
import {apiClient} from '../api/apiClient';
import {useAuthStore} from '../session/session';
import {whoseWork} from '../session/WorkOwner';
import {setStationSigner} from '../signing/appKey';
import {
  clearDone,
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
const save = (work: NewQueueJob) => enqueue(work, whoseWork());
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

/** Leaves the queue as another window, or the last run of the app, may have left it. */
async function leave(entries: unknown[]) {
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
  // A phone's clock may be put back.
  vi.useFakeTimers({toFake: ['Date'], now: Date.now() - 3_600_000});
  await save(job('second', {files: [await photo('form 34A.jpg')]}));
  vi.useRealTimers();
  // Nothing lies on the phone twice.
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

test('reports saved at once all arrive, and once, where the browser gives nobody a lock', async () => {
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

test('a report doesn’t wait for a video that is under way', async () => {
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

test('when nothing gets through, one try tells enough', async () => {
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

test('a report that didn’t get through goes out again by itself, whatever the member does', async () => {
  const {world, signInAs, trouble} = practice();
  await signInAs('amina');
  trouble('503', {path: '/api/queued-jobs'});
  // Its wait of five seconds, cut to 200 milliseconds.
  const chance = vi.spyOn(Math, 'random').mockReturnValue(-1.9);
  onTestFinished(() => chance.mockRestore());
  await save(job('report'));
  await expect.poll(() => world.queuedJobs).toMatchObject([{name: 'report'}]);
});

test('a report that hangs on a dead line goes out by itself once another is saved, and so does that one', async () => {
  const {world, signInAs, trouble, endTrouble} = practice();
  await signInAs('amina');
  trouble('cut', {path: '/api/queued-jobs', times: Infinity});
  await save(job('old'));
  for (let times = 0; times < 9; times++) await retryNow();
  endTrouble();
  const {fetch} = globalThis;
  const giveUp = await new Promise<() => void>(hangs => {
    globalThis.fetch = () =>
      new Promise((_, reject) => {
        globalThis.fetch = fetch;
        hangs(() => reject(new TypeError('Failed to fetch')));
      });
    void retryNow();
  });
  await save(job('new'));
  giveUp();
  await vi.waitFor(() => expect(world.queuedJobs).toMatchObject([{name: 'new'}, {name: 'old'}]));
});

test('a video is sent again at once when the line is back, but not when only something was saved: each try costs its whole size', async () => {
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
    await new Promise(resolve => setTimeout(resolve, 100));
  });
  await retryNow();
  expect(upload).toHaveBeenCalledTimes(3);
});

test('a screen hears of each step that a job makes', async () => {
  const {signInAs} = practice();
  await signInAs('amina');
  const steps: QueueJob['status'][] = [];
  const stopListening = onChange(({status}) => steps.push(status));
  await save(job('one'));
  await retryNow();
  stopListening();
  expect(steps).toEqual(['saved', 'sending', 'received']);
});

test('photos of one sequence arrive in their order, whichever upload is quicker, and one that never gets through lets the next pass', async () => {
  const {world, signInAs, trouble, endTrouble} = practice();
  await signInAs('amina');
  const send = async (name: string, path = '/queued-jobs') =>
    enqueueTogether(
      [
        job(`${name}.jpg`, {files: [await photo(`${name}.jpg`)], path}),
        job(name, {sequence: 'a conversation', after: {idPath: 'job.id', fieldPath: 'fileId'}}),
      ],
      whoseWork(),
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

describe('a job that belongs to another', () => {
  test('waits for it and takes its id from the answer', async () => {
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

  test('takes a part of its answer into its own fields', async () => {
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

  test('is saved together with it, or neither is', async () => {
    const {world, signInAs} = practice();
    await signInAs('amina');
    const first = job('photo', {files: [await photo('one.jpg')]});
    const message = job('message', {after: {idPath: 'job.id', fieldPath: 'fileId'}});
    const lost = {field: 'photo', uri: 'file:///camera/lost.jpg', name: 'lost.jpg', type: 'image/jpeg'};
    await expect(enqueueTogether([first, {...message, files: [lost]}], whoseWork())).rejects.toThrow(
      'Could not save this on the phone. Please try again.',
    );
    expect([listMyJobs(), await listFolder('qm-queue')]).toEqual([[], []]);

    const [, messageId] = await enqueueTogether([first, message], whoseWork());
    await retryNow();
    expect(getJob(messageId!)?.fields.fileId).toBe(world.queuedJobs[0]!.id);
  });

  test('is refused with it, and so is what belongs to that', async () => {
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

  test('still gets its id when the phone was off for days after the other had arrived', async () => {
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
    await leave(entries);

    await clearDone();
    await retryNow();
    expect(getJob(parent)).toBeNull();
    expect(world.queuedJobs.map(({name}) => name)).toEqual(['incident', 'its photo']);
  });
});

describe('nothing that was saved is lost', () => {
  test('a job whose page was closed during the send goes out again, with the same key', async () => {
    const {world, signInAs, requestsTo, trouble} = practice();
    await signInAs('amina');
    trouble('lost', {path: '/api/queued-jobs'});
    const id = await save(job('turnout'));
    await startQueue();
    expect(getJob(id)).toMatchObject({status: 'failed', rejected: false, attempts: 1});
    // As the page leaves it that ends before the answer.
    const [entry] = await stored();
    entry.job.status = 'sending';
    await leave([entry]);

    await retryNow();
    expect(getJob(id)).toMatchObject({status: 'received', attempts: 2});
    const keys = requestsTo('/api/queued-jobs').map(({headers}) => headers['idempotency-key']);
    expect(keys).toHaveLength(2);
    expect(new Set(keys).size).toBe(1);
    expect(world.queuedJobs).toHaveLength(1);
  });

  test('what another window has saved stays and is sent too', async () => {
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
    await leave([here, there]);

    const newest = await save(job('newest'));
    await retryNow();
    expect(listMyJobs().map(known => known.id)).toEqual(expect.arrayContaining([id, 'job_1_there', newest]));
    expect(world.queuedJobs.map(({name}) => name).sort()).toEqual(['here', 'newest', 'there']);
    expect(new Set(world.queuedJobs.map(({memberId}) => memberId))).toEqual(new Set([amina.profile.id]));
  });

  test.each(['getItem', 'multiSet'] as const)(
    'when the phone fails in %s, a new job goes out from memory, and is stored with the others once there is room',
    async operation => {
      const {world, signInAs, trouble} = practice();
      await signInAs('amina');
      const storedIds = async () => (await stored()).map((entry: {job: QueueJob}) => entry.job.id);
      const before = await save(job('saved before'));
      await retryNow();
      const broken = vi.spyOn(AsyncStorage, operation).mockRejectedValue(new Error('disk'));
      await expect(enqueue(job('must be stored'), whoseWork(), {mustStore: true})).rejects.toThrow(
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

  test('a write that ends after nobody waited for it any more belongs to the same job, which isn’t sent again', async () => {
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

  test('a job that must be signed waits for a key, however often it is turned down without one', async () => {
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

  test("an officer's signed work waits while her tablet signs as a polling station", async () => {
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

  test('a page that a proxy answers with ends no job', async () => {
    const {world, signInAs, trouble} = practice();
    await signInAs('amina');
    trouble('proxy', {path: '/api/queued-jobs', times: 2});
    await save(job('report'));
    await save(job('photo', {files: [await photo('one.jpg')]}));
    for (let tries = 0; tries < 3; tries++) await retryNow();
    expect(world.queuedJobs).toHaveLength(2);
  });

  test('a signed form arrives also when a text has several lines', async () => {
    const {world, signInAs} = practice();
    await signInAs('grace');
    const fields = {name: 'report', text: 'The doors\nopened late.\r\nAt nine.\r'};
    await save(
      job('report', {path: '/queued-jobs/signed', signed: true, fields, files: [await photo('one.jpg')]}),
    );
    await retryNow();
    expect(world.queuedJobs).toMatchObject([{name: 'report'}]);
  });

  test('a photo that the phone has lost is asked for again', async () => {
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
      error: 'The photo or file was lost on this phone. Please take it again.',
    });
  });
});

describe('jobs are their member’s own', () => {
  test('they wait while somebody else is signed in', async () => {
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

  test('work that was under way when the member changed stays hers who began it', async () => {
    const {world, signInAs} = practice();
    const amina = await signInAs('amina');
    const owner = whoseWork();
    await signInAs('brian');
    await enqueue(job('Amina’s'), owner);
    await retryNow();
    expect(listMyJobs()).toEqual([]);
    expect(world.queuedJobs).toEqual([]);

    await signInAs('amina');
    await retryNow();
    expect(world.queuedJobs).toMatchObject([{name: 'Amina’s', memberId: amina.profile.id}]);
  });

  test('a job that was about to go out when the member changed goes under nobody else’s name', async () => {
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

test('a job can be taken off the phone unless it is being sent', async () => {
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

test('a job that can’t be taken off the phone for good stays whole', async () => {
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

test('what has arrived leaves the phone a day later, also where its clock ran ahead when it was saved', async () => {
  const {signInAs} = practice();
  await signInAs('amina');
  const today = Date.now();
  vi.useFakeTimers({toFake: ['Date'], now: today + 30 * KEEP_RECEIVED_MS});
  onTestFinished(() => void vi.useRealTimers());
  await save(job('one', {files: [await photo('one.jpg')]}));
  vi.setSystemTime(today);
  await retryNow();
  expect(await listFolder('qm-queue')).toHaveLength(1);
  vi.setSystemTime(today + 2 * KEEP_RECEIVED_MS);
  await clearDone();
  expect(await listFolder('qm-queue')).toEqual([]);
});

test('copies of jobs that never came to be are deleted a day later', async () => {
  const left = ['1', Date.now()].map(madeAt => `job_${madeAt}_abcdef`);
  for (const id of left) await writeFile(`qm-queue/${id}/0-form.jpg`, 'a photo');
  await clearDone();
  expect(await listFolder('qm-queue')).toEqual([left[1]]);
  await deleteFolder('qm-queue');
});
