import {act, cleanup, renderHook} from '@testing-library/react';
import {afterEach, beforeEach, expect, test, vi} from 'vitest';
import * as vision from '../../core/camera/visionBridge';
import {useMrzProbe} from './useMrzProbe';

vi.mock('../../core/camera/visionBridge', {spy: true});

const GOOD = [
  'IDKEN243524307264175738<<<<<<<',
  '8701129M3310104KEN64175738<<<2',
  'CHEPKOECH<<HASSAN<KAMAU<<<<<<<',
];
const MISREAD = [GOOD[0]!, GOOD[1]!.replace('M', 'M9'), GOOD[2]!];

const takeSnapshot = vi.fn(async () => ({path: 'file:///cache/frame.jpg', width: 1280, height: 960}));
const cameraRef = {current: {takeSnapshot}};
const sees = (texts: string[] | null) =>
  vi.mocked(vision.recognizeText).mockResolvedValue(texts && {lines: texts.map((text, y) => ({text, y}))});

function probe() {
  const onRead = vi.fn();
  const hook = renderHook(({active}) => useMrzProbe({cameraRef, active, onRead}), {
    initialProps: {active: true},
  });
  return {
    onRead,
    status: () => hook.result.current.status,
    recentHit: (maxAgeMs?: number) => hook.result.current.recentHit(maxAgeMs),
    forget: () => hook.result.current.forget(),
    setActive: (active: boolean) => hook.rerender({active}),
  };
}
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));

beforeEach(() => {
  vi.useFakeTimers();
  vi.clearAllMocks();
  vi.mocked(vision.discardSnapshot).mockReturnValue();
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

test('the preview is looked at until its code lines are read, once', async () => {
  const {onRead, status, recentHit, forget, setActive} = probe();
  sees(['REPUBLIC OF KENYA']);
  await pass(649);
  expect(takeSnapshot).not.toHaveBeenCalled();
  await pass(1);
  expect(status()).toBe('looking');

  sees(MISREAD);
  await pass(650);
  expect(status()).toBe('found');
  takeSnapshot.mockRejectedValueOnce(new Error('The camera shows no picture yet.'));
  await pass(650);
  expect([status(), onRead.mock.calls.length]).toEqual(['found', 0]);

  sees(GOOD);
  await pass(650);
  expect(status()).toBe('read');
  await pass(5000);
  expect(onRead).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({read: expect.objectContaining({success: true, id_number: '243524307'})}),
  );
  expect(takeSnapshot).toHaveBeenCalledTimes(4);
  expect(vision.discardSnapshot).toHaveBeenCalledTimes(3);

  setActive(false);
  expect(status()).toBe('off');
  sees(null);
  setActive(true);
  await pass(650);
  expect(status()).toBe('looking');
  expect(recentHit(6000)?.read.id_number).toBe('243524307');
  expect(recentHit()).toBeNull();
  forget();
  expect(recentHit(6000)).toBeNull();
});

test('a snapshot still being read when the screen goes on is dropped, file and answer', async () => {
  const {onRead, status, setActive} = probe();
  const reading = Promise.withResolvers<vision.RecognizedText>();
  vi.mocked(vision.recognizeText).mockReturnValue(reading.promise);
  await pass(2000);
  expect(takeSnapshot).toHaveBeenCalledTimes(1);
  setActive(false);
  reading.resolve({lines: GOOD.map((text, y) => ({text, y}))});
  await pass(0);
  expect([status(), onRead.mock.calls.length]).toEqual(['off', 0]);
  expect(vision.discardSnapshot).toHaveBeenCalledExactlyOnceWith('file:///cache/frame.jpg');
});
