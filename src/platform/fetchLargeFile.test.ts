import {expect, test, vi} from 'vitest';
import {fetchLargeFile} from './fetchLargeFile';

test('a host that asks for a cookie still sends the file', async () => {
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (_, init) => {
    return new Response('', {status: init?.credentials === 'omit' ? 403 : 200});
  });
  expect((await fetchLargeFile('/assets/faceFinder.bin')).ok).toBe(true);
});
