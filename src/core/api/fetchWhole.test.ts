import {afterEach, expect, test, vi} from 'vitest';
import {TimedOut, unlessStill} from './fetchWhole';

afterEach(() => vi.useRealTimers());

test('an upload is given up when it stands still, not when it is slow', async () => {
  vi.useFakeTimers();
  let moved = () => {};
  const outcome = unlessStill(90_000, (signal, hasMoved) => {
    moved = hasMoved;
    return new Promise((_, reject) => signal.addEventListener('abort', () => reject(signal.reason)));
  }).catch(error => error);
  const ended = vi.fn();
  void outcome.then(ended);

  for (let minute = 0; minute < 10; minute++) {
    await vi.advanceTimersByTimeAsync(60_000);
    moved();
  }
  expect(ended).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(90_000);
  expect(await outcome).toBeInstanceOf(TimedOut);
});
