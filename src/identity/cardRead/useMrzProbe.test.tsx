import {act, cleanup, renderHook} from '@testing-library/react';
import {afterEach, beforeEach, expect, test, vi} from 'vitest';
import {QMVisionModule, type RecognizedText} from '../../platform/vision/QMVisionModule';
import {useMrzProbe} from './useMrzProbe';

const recognizeText = vi.fn<typeof QMVisionModule.recognizeText>();
const deleteCacheFile = vi.fn<typeof QMVisionModule.deleteCacheFile>();
Object.assign(QMVisionModule, {recognizeText, deleteCacheFile});

const GOOD = [
  'IDKEN243524307264175738<<<<<<<',
  '8701129M3310104KEN64175738<<<2',
  'CHEPKOECH<<HASSAN<KAMAU<<<<<<<',
];
const MISREAD = [GOOD[0]!, GOOD[1]!.replace('M', 'M9'), GOOD[2]!];

const takeSnapshot = vi.fn(async () => ({path: 'file:///cache/frame.jpg', width: 1280, height: 960}));
const cameraRef = {current: {takeSnapshot}};
const linesOf = (texts: string[]): RecognizedText => ({lines: texts.map((text, y) => ({text, y}))});
const showTexts = (texts: string[]) => recognizeText.mockResolvedValue(linesOf(texts));

function renderProbe() {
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
const advance = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));

beforeEach(() => {
  vi.useFakeTimers();
  vi.clearAllMocks();
  deleteCacheFile.mockResolvedValue(undefined as never);
});
afterEach(cleanup);

test('the preview is checked until its code lines have been read once', async () => {
  const {onRead, status, recentHit, forget, setActive} = renderProbe();
  showTexts(['REPUBLIC OF KENYA']);
  await advance(649);
  expect(takeSnapshot).not.toHaveBeenCalled();
  await advance(1);
  // The first reading also needs real time, which fake timers can't skip.
  await expect.poll(() => deleteCacheFile.mock.calls.length).toBe(1);
  expect(status()).toBe('looking');

  showTexts(MISREAD);
  await advance(650);
  expect(status()).toBe('found');
  takeSnapshot.mockRejectedValueOnce(new Error('The camera shows no picture yet.'));
  await advance(650);
  expect([status(), onRead.mock.calls.length]).toEqual(['found', 0]);

  showTexts(GOOD);
  await advance(650);
  expect(status()).toBe('read');
  await advance(5000);
  expect(onRead).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({read: expect.objectContaining({success: true, id_number: '243524307'})}),
  );
  expect(takeSnapshot).toHaveBeenCalledTimes(4);
  expect(deleteCacheFile).toHaveBeenCalledTimes(3);

  setActive(false);
  expect(status()).toBe('off');
  showTexts([]);
  setActive(true);
  await advance(650);
  expect(status()).toBe('looking');
  expect(recentHit(6000)?.read.id_number).toBe('243524307');
  expect(recentHit()).toBeNull();
  forget();
  expect(recentHit(6000)).toBeNull();
});

test('if the text recognition can’t be loaded, it is tried less and less often', async () => {
  renderProbe();
  recognizeText.mockRejectedValue(new Error('The worker did not load.'));
  await advance(650);
  await expect.poll(() => deleteCacheFile.mock.calls.length).toBe(1);
  await advance(120_000);
  expect(recognizeText.mock.calls.length).toBeLessThan(25);
});

test('a snapshot that is still being read when the probe stops is deleted, and its result ignored', async () => {
  const {onRead, status, setActive} = renderProbe();
  const reading = Promise.withResolvers<RecognizedText>();
  recognizeText.mockReturnValue(reading.promise);
  await advance(2000);
  await expect.poll(() => recognizeText.mock.calls.length).toBe(1);
  expect(takeSnapshot).toHaveBeenCalledTimes(1);
  setActive(false);
  reading.resolve(linesOf(GOOD));
  await expect.poll(() => deleteCacheFile.mock.calls.length).toBe(1);
  expect([status(), onRead.mock.calls.length]).toEqual(['off', 0]);
  expect(deleteCacheFile).toHaveBeenCalledExactlyOnceWith('/cache/frame.jpg');
});
