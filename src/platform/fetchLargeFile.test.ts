import {expect, test, vi} from 'vitest';
import {fetchLargeFile} from './fetchLargeFile';

test.each([
  ['refuses', {status: 403}],
  ['redirects', {type: 'opaqueredirect', status: 0, ok: false}],
])('a host that %s requests without a cookie still sends the file', async (_, refusal) => {
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (_, init) =>
    init?.credentials === 'omit' ? (refusal as Response) : new Response(''),
  );
  expect((await fetchLargeFile('/assets/faceFinder.bin')).ok).toBe(true);
});
