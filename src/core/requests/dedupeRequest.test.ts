import {expect, test, vi} from 'vitest';
import {useAuthStore} from '../session/session';
import {dedupeRequest, forgetRecentAnswers} from './dedupeRequest';

test('the same question within 30 seconds shares one request, except after a failure, a refresh or a change of member', async () => {
  vi.useFakeTimers({toFake: ['Date']});
  let questions = 0;
  const ask = () => dedupeRequest('elections', async () => ++questions);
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
  await expect(dedupeRequest('elections', () => Promise.reject(new Error('no line')))).rejects.toThrow();
  expect(await ask()).toBe(6);
});
