import {get, set} from 'idb-keyval';
import {expect, test, vi} from 'vitest';
import {openStore} from './openStore';

test('if the storage gives no answer, an operation fails after some seconds, and the next one sooner', async () => {
  const store = openStore('answers', 'texts');
  await set('a', 'kept', store);
  const silent = vi
    .spyOn(IDBDatabase.prototype, 'transaction')
    .mockReturnValue({objectStore: () => ({get: () => ({}), put: () => ({}), transaction: {}})} as never);
  const timeToFail = async (work: () => Promise<unknown>) => {
    const start = performance.now();
    await expect(work()).rejects.toMatchObject({name: 'TimeoutError'});
    return performance.now() - start;
  };
  expect(await timeToFail(() => set('a', 'new', store))).toBeGreaterThan(5000);
  expect(await timeToFail(() => get('a', store))).toBeLessThan(5000);
  silent.mockRestore();
  expect(await get('a', store)).toBe('kept');
});

test('after an iPhone has ended Safari’s network process, the app still reads and stores', async () => {
  const store = openStore('lost', 'texts');
  await set('a', 'kept', store);
  const error = (text: string) => new DOMException(text, 'UnknownError');
  vi.spyOn(IDBDatabase.prototype, 'transaction').mockImplementationOnce(function (this: IDBDatabase) {
    setTimeout(() => this.onclose!(new Event('close')));
    throw error('An internal error was encountered in the Indexed Database server');
  });
  vi.spyOn(indexedDB, 'open').mockImplementation(() => {
    const request = {error: error('Connection to Indexed Database server lost.')} as IDBOpenDBRequest;
    setTimeout(() => request.onerror!(new Event('error')));
    return request;
  });
  expect(await get('a', store)).toBe('kept');
  await set('a', 'new', store);
  expect(await get('a', store)).toBe('new');
});
