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
