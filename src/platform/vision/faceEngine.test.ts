import {expect, test, vi} from 'vitest';
import {faceEngine} from './faceEngine';
import {QMVisionModule} from './QMVisionModule';

test('a host that refuses the engine is asked less and less often, and only while a page wants it', async () => {
  vi.useFakeTimers();
  const host = vi.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response('', {status: 503}));
  const requestsWithin = async (minutes: number) => {
    host.mockClear();
    await vi.advanceTimersByTimeAsync(minutes * 60_000);
    return host.mock.calls.length;
  };
  const stopWanting = faceEngine.want();
  expect(await requestsWithin(2)).toBeLessThan(10);
  expect(await requestsWithin(10)).toBeGreaterThan(5);
  expect(await requestsWithin(10)).toBeLessThan(15);
  stopWanting();
  expect(await requestsWithin(10)).toBe(0);

  // When a page wants the engine again, it's requested at once.
  const stopWantingAgain = faceEngine.want();
  expect(await requestsWithin(0)).toBe(1);
  stopWantingAgain();
});

test('an engine that can’t start on one page tries again on the next, unless that only preloads its files', async () => {
  vi.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response('file'));
  const start = vi.spyOn(QMVisionModule, 'prepareFaces').mockRejectedValue(new Error());
  const status = () => faceEngine.get().status;
  const leavePage = faceEngine.want();
  await expect.poll(status).toBe('unusable');
  leavePage();
  start.mockClear();
  start.mockResolvedValue();
  const leaveHome = faceEngine.preload();
  await expect.poll(status).toBe('loaded');
  expect(start).not.toHaveBeenCalled();
  leaveHome();
  const leaveNextPage = faceEngine.want();
  await expect.poll(status).toBe('ready');
  leaveNextPage();

  // Its worker may have ended since, and starts again before the member opens the camera.
  start.mockClear();
  faceEngine.want()();
  expect(start).toHaveBeenCalled();
});
