import {expect, test} from 'vitest';
import {withTimeout} from './withTimeout';

test('work that fails or takes too long is replaced by the given value', async () => {
  expect(await withTimeout(50, Promise.resolve('url'), null)).toBe('url');
  expect(await withTimeout(50, Promise.reject(new Error('No connection')), null)).toBeNull();
  expect(await withTimeout(1, new Promise(() => {}), null)).toBeNull();
});
