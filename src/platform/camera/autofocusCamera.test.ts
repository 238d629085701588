import {afterEach, expect, test, vi} from 'vitest';
import {AsyncStorage} from '../AsyncStorage';
import {openCamera} from './openCamera';
import {release} from './release';

afterEach(async () => {
  await AsyncStorage.removeItem('quillmere.backCamera');
});

const FORMAT = {width: 640, height: 480, frameRate: 30};

/**
 * Simulates a phone with these back cameras and their focus modes. The browser opens the first one unless it's asked
 * for another. A camera with null never starts.
 */
function phoneWith(cameras: Record<string, string[] | null>) {
  const ids = Object.keys(cameras);
  const devices = ids.map(deviceId => ({kind: 'videoinput', deviceId, label: `${deviceId}, facing back`}));
  vi.spyOn(navigator.mediaDevices, 'enumerateDevices').mockResolvedValue(devices as never);
  const open = vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockImplementation(async wanted => {
    const {deviceId} = wanted!.video as {deviceId?: ConstrainDOMStringParameters};
    const id = ids.find(known => known === (deviceId?.exact ?? deviceId?.ideal)) ?? ids[0]!;
    if (!cameras[id]) throw new DOMException('Could not start video source', 'NotReadableError');
    const stream = document.createElement('canvas').captureStream();
    const [track] = stream.getVideoTracks();
    Object.assign(track!, {
      getSettings: () => ({deviceId: id}),
      getCapabilities: () => ({focusMode: cameras[id]}),
    });
    return stream;
  });
  const openBack = async () => {
    const stream = await openCamera('back', FORMAT, () => true);
    const id = stream!.getVideoTracks()[0]!.getSettings().deviceId;
    release(stream);
    return id;
  };
  return {open, openBack};
}

test('of several back cameras, the one with autofocus is opened and remembered', async () => {
  const {open, openBack} = phoneWith({wide: ['manual'], far: [], main: ['manual', 'continuous']});
  expect(await openBack()).toBe('main');
  open.mockClear();
  expect(await openBack()).toBe('main');
  expect(open).toHaveBeenCalledTimes(1);
});

test('a phone whose cameras all have a fixed focus opens its first one', async () => {
  const {openBack} = phoneWith({one: ['manual'], two: ['manual']});
  expect(await openBack()).toBe('one');
});

test.each([
  ['focuses', ['continuous'], 1],
  ['has a fixed focus', [], 5],
])('a phone whose first camera never starts opens another, which %s', async (_, focus, later) => {
  const {open, openBack} = phoneWith({depth: null, main: focus});
  expect(await openBack()).toBe('main');
  // Three attempts with the browser's first choice, then one with each camera.
  expect(open).toHaveBeenCalledTimes(5);
  expect(await openBack()).toBe('main');
  expect(open).toHaveBeenCalledTimes(5 + later);
});

test('if another app uses the camera that worked before, the phone waits for that camera', async () => {
  const cameras: Record<string, string[] | null> = {wide: ['manual'], main: ['continuous']};
  const {open, openBack} = phoneWith(cameras);
  expect(await openBack()).toBe('main');
  cameras.main = null;
  open.mockClear();
  await expect(openBack()).rejects.toMatchObject({code: 'device/busy'});
  expect(open).toHaveBeenCalledTimes(3);
});

test('a camera is released if its page closes while the camera is asked how it focuses', async () => {
  const {open} = phoneWith({main: ['continuous'], wide: ['manual']});
  let isWanted = true;
  vi.spyOn(ImageCapture.prototype, 'getPhotoCapabilities').mockImplementation(async () => {
    isWanted = false;
    return {} as PhotoCapabilities;
  });
  expect(await openCamera('back', FORMAT, () => isWanted)).toBeNull();
  const given = await Promise.all(open.mock.results.map(({value}) => value as Promise<MediaStream>));
  expect(given.filter(({active}) => active)).toEqual([]);
});
