import {NativeModules} from 'react-native';
import {afterEach, expect, test, vi} from 'vitest';
import {writeCacheFile} from '../../platform/Files';
import {
  countTextLines,
  detectFaces,
  discardSnapshot,
  largestFace,
  recognizeText,
  resizeForUpload,
} from './visionBridge';

const {QMVisionModule} = NativeModules;
afterEach(() => {
  NativeModules.QMVisionModule = QMVisionModule;
});

test.each([
  ['without a vision module', undefined],
  [
    'with a vision module that fails',
    Object.fromEntries(
      Object.keys(QMVisionModule).map(name => [name, () => Promise.reject(new Error(name))]),
    ),
  ],
])('%s, a photo is uploaded as it was taken, and nothing throws', async (_, module) => {
  NativeModules.QMVisionModule = module as never;
  expect(await detectFaces('/cache/a.jpg')).toBeNull();
  expect(await recognizeText('/cache/a.jpg')).toBeNull();
  expect(await countTextLines('/cache/a.jpg')).toBeNull();
  const unchanged = {uri: 'file:///cache/a.jpg', bytes: null, resized: false};
  expect(await resizeForUpload('/cache/a.jpg')).toEqual(unchanged);
  expect(await resizeForUpload('file:///cache/a.jpg')).toEqual(unchanged);
  discardSnapshot('/cache/a.jpg');
  discardSnapshot('');
});

test('on a very weak connection or a phone with little memory, no print is read', async () => {
  const blank = await new OffscreenCanvas(320, 240)
    .getContext('2d')!
    .canvas.convertToBlob({type: 'image/jpeg'});
  const photo = await writeCacheFile(blank, 'jpg');
  const phone = navigator as Navigator & {connection: object; deviceMemory: number};
  const connection = vi.spyOn(phone, 'connection', 'get').mockReturnValue({type: 'cellular', downlink: 0.15});
  expect(await recognizeText(photo)).toBeNull();
  expect(await countTextLines(photo)).toBeNull();
  expect(await recognizeText(photo, 1600, 'codeLines')).toEqual({lines: []});
  connection.mockReturnValue({type: 'cellular', downlink: 0.7, saveData: true});
  expect(await recognizeText(photo)).toEqual({lines: []});
  vi.spyOn(phone, 'deviceMemory', 'get').mockReturnValue(2);
  expect(await recognizeText(photo)).toBeNull();
  expect(await countTextLines(photo)).toBe(0);
});

test('the vision module gets paths without file://', async () => {
  const detect = vi.spyOn(QMVisionModule, 'detectFaces').mockResolvedValue({} as never);
  await detectFaces('file:///cache/a.jpg');
  await detectFaces('/cache/b.jpg', 960);
  expect(detect.mock.calls).toEqual([
    ['/cache/a.jpg', 480],
    ['/cache/b.jpg', 960],
  ]);
});

test('of several equally large faces, the first counts', () => {
  const face = (trackingId: number, width: number, height: number) => ({trackingId, width, height});
  const largestOf = (faces: object[]) => largestFace({faces} as never);
  expect(largestOf([face(1, 10, 10), face(2, 10, 40), face(3, 20, 20)])).toMatchObject({trackingId: 2});
  expect(largestOf([])).toBeNull();
  expect(largestFace(null)).toBeNull();
});
