import {expect, test, vi} from 'vitest';
import {useAuthStore} from '../session/session';
import {dedupeRequest, forgetRecentAnswers} from './dedupeRequest';

test('the same data is requested only once in 30 seconds, except after a failure, a refresh or a change of member', async () => {
  vi.useFakeTimers({toFake: ['Date']});
  let requests = 0;
  const ask = () => dedupeRequest('elections', async () => ++requests);
  const both = [ask(), ask()];
  expect(await Promise.all(both)).toEqual([1, 1]);
  vi.setSystemTime(Date.now() + 29_000);
  expect(await ask()).toBe(1);
  vi.setSystemTime(Date.now() + 2000);
  expect(await ask()).toBe(2);
  // The member may set the phone's clock back.
  vi.setSystemTime(Date.now() - 3_600_000);
  expect(await ask()).toBe(3);

  forgetRecentAnswers();
  expect(await ask()).toBe(4);
  useAuthStore.getState().login({id: 'another'}, 'a', 'r');
  expect(await ask()).toBe(5);

  forgetRecentAnswers('elections');
  await expect(dedupeRequest('elections', () => Promise.reject(new Error('offline')))).rejects.toThrow();
  expect(await ask()).toBe(6);
});
