import {expect, test} from 'vitest';
import {within} from './within';

test('work that fails or takes too long is replaced by the given value', async () => {
  expect(await within(50, Promise.resolve('url'), null)).toBe('url');
  expect(await within(50, Promise.reject(new Error('No connection')), null)).toBeNull();
  expect(await within(1, new Promise(() => {}), null)).toBeNull();
});
