import {afterEach, describe, expect, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import {ApiError, apiClient} from '../../core/api/apiClient';
import {useAuthStore} from '../../core/session/session';
import {writeFile} from '../../platform/Files';
import {uploadKey, uploadQueue} from './uploadQueue';

/** An upload that ends when the test says so. */
function upload() {
  const {promise, resolve, reject} = Promise.withResolvers<unknown>();
  return {
    run: vi.fn(() => promise),
    arrives: resolve,
    fails: (message: string) => reject(new Error(message)),
  };
}
const settle = () => vi.advanceTimersByTimeAsync(0);
const statuses = () => uploadQueue.list().map(({label, status}) => `${label}: ${status}`);

afterEach(() => {
  // A sign-out empties the queue.
  useAuthStore.getState().logout();
});

test('two uploads run at once, and the next one starts when one of them ends', async () => {
  vi.useFakeTimers();
  const front = upload();
  const back = upload();
  const selfie = upload();
  uploadQueue.enqueue('doc-front:s1', 'front', front.run);
  uploadQueue.enqueue('doc-back:s1', 'back', back.run);
  uploadQueue.enqueue('selfie:s1', 'selfie', selfie.run);
  expect(statuses()).toEqual(['front: running', 'back: running', 'selfie: queued']);
  back.arrives('ok');
  await settle();
  expect(statuses()).toEqual(['front: running', 'back: done', 'selfie: running']);
  uploadQueue.clearDone();
  expect(statuses()).toEqual(['front: running', 'selfie: running']);
});

describe('a photo taken again', () => {
  test('replaces one that is still waiting', () => {
    for (const label of ['a', 'b']) uploadQueue.enqueue(`selfie:${label}`, label, upload().run);
    uploadQueue.enqueue('doc-front:s1', 'first', upload().run);
    uploadQueue.enqueue('doc-front:s1', 'second', upload().run);
    expect(statuses()).toEqual(['a: running', 'b: running', 'second: queued']);
  });

  test('waits for one that is being sent, and replaces it if that fails', async () => {
    vi.useFakeTimers();
    const first = upload();
    uploadQueue.enqueue('doc-front:s1', 'first', first.run);
    uploadQueue.enqueue('doc-front:s1', 'second', upload().run);
    expect(statuses()).toEqual(['first: running', 'second: queued']);
    first.fails('No connection');
    await settle();
    expect(statuses()).toEqual(['second: running']);
  });
});

test('a failed upload is tried three times with growing pauses, and after that only on request', async () => {
  vi.useFakeTimers();
  const run = vi.fn(() => Promise.reject(new Error('No connection')));
  uploadQueue.enqueue('selfie:s1', 'selfie', run);
  await settle();
  expect(uploadQueue.list()).toMatchObject([{status: 'queued', attempts: 1, error: 'No connection'}]);
  await vi.advanceTimersByTimeAsync(1499);
  expect(run).toHaveBeenCalledTimes(1);
  await vi.advanceTimersByTimeAsync(1);
  expect(run).toHaveBeenCalledTimes(2);
  await vi.advanceTimersByTimeAsync(3999);
  expect(run).toHaveBeenCalledTimes(2);
  await vi.advanceTimersByTimeAsync(1);
  expect(uploadQueue.list()).toMatchObject([{status: 'failed', attempts: 3}]);

  run.mockResolvedValueOnce(undefined as never);
  uploadQueue.retryFailed();
  await settle();
  expect(uploadQueue.list()).toMatchObject([{status: 'done', attempts: 1, error: undefined}]);
});

test('once the phone is back online, uploads without an answer are sent again, but not refused ones', async () => {
  vi.useFakeTimers();
  const unanswered = vi.fn(() => Promise.reject(new Error('No connection')));
  const refused = vi.fn(() => Promise.reject(new ApiError('Too large', 413, 'too_large')));
  uploadQueue.enqueue('selfie:s1', 'selfie', unanswered, 1);
  uploadQueue.enqueue('doc-front:s1', 'front', refused, 1);
  await settle();
  window.dispatchEvent(new Event('online'));
  await settle();
  expect([unanswered, refused].map(({mock}) => mock.calls.length)).toEqual([2, 1]);
});

describe('before a session is sent for review', () => {
  test('only its own uploads are waited for', async () => {
    vi.useFakeTimers();
    const selfie = upload();
    uploadQueue.enqueue('selfie:s1', 'selfie', selfie.run);
    uploadQueue.enqueue('doc-front:s2', 'front', () => Promise.reject(new Error('Too large')), 1);
    const waiting = uploadQueue.waitForAll('s1');
    await settle();
    expect(await uploadQueue.waitForAll('s2')).toMatchObject({
      ok: false,
      failed: [{label: 'front', error: 'Too large'}],
      timedOut: false,
    });
    selfie.arrives('ok');
    expect(await waiting).toEqual({ok: true, failed: [], timedOut: false});
    expect(await uploadQueue.waitForAll('s3')).toEqual({ok: true, failed: [], timedOut: false});
  });

  test('the wait has a time limit', async () => {
    vi.useFakeTimers();
    uploadQueue.enqueue('selfie:s1', 'selfie', upload().run);
    const waiting = uploadQueue.waitForAll('s1', 5000);
    await vi.advanceTimersByTimeAsync(6001);
    expect(await waiting).toEqual({ok: false, failed: [], timedOut: true});
  });
});

describe('when another member signs in', () => {
  test("the first member's uploads end and block nothing", async () => {
    const {signInAs} = practice();
    await signInAs('amina');
    const stuck = upload();
    uploadQueue.enqueue('doc-front:s1', 'front', stuck.run);
    uploadQueue.enqueue('doc-back:s1', 'back', upload().run);
    uploadQueue.enqueue('selfie:s1', 'selfie', upload().run);
    const waiting = uploadQueue.waitForAll('s1');

    await signInAs('brian');
    uploadQueue.enqueue('doc-front:s2', 'his', upload().run);
    expect(statuses()).toEqual(['his: running']);
    stuck.fails('No connection');
    expect((await waiting).ok).toBe(false);
    expect(statuses()).toEqual(['his: running']);
  });

  test('nothing of the first member is sent in the name of the second', async () => {
    const {signInAs, requestsTo} = practice();
    await signInAs('amina');
    const photo = await writeFile('camera/selfie.jpg', 'a photo');
    const shrunk = Promise.withResolvers<string>();
    const ended = vi.fn();
    const selfie = async (signal: AbortSignal) => {
      const uri = await shrunk.promise;
      signal.throwIfAborted();
      await apiClient.uploadSelfie('s1', uri);
    };
    uploadQueue.enqueue(uploadKey('selfie', 's1'), 'selfie', signal => selfie(signal).finally(ended));
    // This upload doesn't check the signal any more: its file is being read when the member signs out.
    uploadQueue.enqueue(uploadKey('doc-front', 's1'), 'front', () =>
      apiClient.uploadDocument('s1', photo, 'front').finally(ended),
    );
    apiClient.signOut();
    await signInAs('brian');
    shrunk.resolve(photo);
    await vi.waitFor(() => expect(ended).toHaveBeenCalledTimes(2));
    expect(requestsTo('/api/verification/sessions/s1/selfie')).toEqual([]);
    expect(requestsTo('/api/verification/sessions/s1/document')).toEqual([]);
  });
});
