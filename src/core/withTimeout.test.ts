import {expect, test} from 'vitest';
import {withTimeout} from './withTimeout';

test('if work fails or takes too long, the given value is returned', async () => {
  expect(await withTimeout(50, Promise.resolve('url'), null)).toBe('url');
  expect(await withTimeout(50, Promise.reject(new Error('No connection')), null)).toBeNull();
  expect(await withTimeout(1, new Promise(() => {}), null)).toBeNull();
});
