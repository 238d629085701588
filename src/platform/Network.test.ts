import {expect, test, vi} from 'vitest';
import {isConnectionWeak} from './Network';

test.each([
  ['a weak', 'take 12 seconds', 12_000, 150_000, true],
  ['a usual', 'take 3 seconds', 3000, 150_000, false],
  ['a usual', 'are on the phone already, and only checked', 500, 300, false],
])('a phone counts as having %s connection if the app’s first files %s', (...given) => {
  const [, , ms, transferSize, isWeak] = given;
  const phone = navigator as Navigator & {connection: object};
  vi.spyOn(phone, 'connection', 'get').mockReturnValue({downlink: 10});
  const first = {startTime: 100, responseStart: 200, responseEnd: 200 + ms, transferSize};
  const later = {startTime: 60_000, responseStart: 60_200, responseEnd: 60_201, transferSize: 90_000};
  vi.spyOn(performance, 'getEntriesByType').mockImplementation(
    type => (type === 'navigation' ? [{domContentLoadedEventStart: 20_000}] : [first, later]) as never,
  );
  expect(isConnectionWeak()).toBe(isWeak);
});

test('a member who has come from a weak connection to a good one doesn’t count as having the weak one for ever', () => {
  const phone = navigator as Navigator & {connection: object};
  vi.spyOn(phone, 'connection', 'get').mockReturnValue({downlink: 10});
  const slow = {startTime: 100, responseStart: 200, responseEnd: 12_200, transferSize: 150_000};
  vi.spyOn(performance, 'getEntriesByType').mockReturnValue([slow] as never);
  const time = vi.spyOn(performance, 'now').mockReturnValue(20_000);
  expect(isConnectionWeak()).toBe(true);
  time.mockReturnValue(3_600_000);
  expect(isConnectionWeak()).toBe(false);
});

test('the app also starts in a browser that tells no times at all', () => {
  vi.spyOn(navigator as Navigator & {connection: unknown}, 'connection', 'get').mockReturnValue(undefined);
  vi.spyOn(performance, 'getEntriesByType').mockReturnValue([]);
  expect(isConnectionWeak()).toBe(false);
});
