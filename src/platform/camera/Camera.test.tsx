import {NavigationContext} from '@react-navigation/native';
import {act, cleanup, fireEvent, render, screen} from '@testing-library/react';
import {createRef} from 'react';
import {View} from 'react-native';
import {afterEach, beforeEach, expect, onTestFinished, test, vi} from 'vitest';
import {userEvent} from 'vitest/browser';
import {SpecimenHead} from '../../../practice/specimens/head/SpecimenHead';
import {deleteFile, readFile} from '../Files';
import {QMVisionModule} from '../vision/QMVisionModule';
import {Camera, type CameraHandle, type Recording} from '.';
import {recordingType} from './asMp4';

let head: SpecimenHead;
let restoreCamera: () => void;
const streams: MediaStream[] = [];
beforeEach(async () => {
  head = await SpecimenHead.open('baraka', 320, 240);
  const open = head.stream.bind(head);
  vi.spyOn(head, 'stream').mockImplementation(() => {
    const stream = open();
    streams.push(stream);
    return stream;
  });
  restoreCamera = head.replaceCamera();
});
afterEach(() => {
  cleanup();
  restoreCamera();
  head.close();
});

async function show(camera: Partial<Parameters<typeof Camera>[0]> = {}) {
  const ref = createRef<CameraHandle>();
  const draw = (more = {}) => (
    <View style={{width: 320, height: 240}}>
      <Camera ref={ref} side="front" {...camera} {...more} />
    </View>
  );
  const {rerender} = render(draw());
  await expect.poll(() => ref.current).toBeTruthy();
  return {ref, camera: ref.current!, change: (more: object) => rerender(draw(more))};
}
const countOpenCameras = () => streams.filter(stream => stream.active).length;

test('a member who turns left is seen turning left in the mirrored preview', async () => {
  const {camera} = await show();
  // In the camera's picture, the member's left is on the right.
  await head.turn(25, 0);
  const yaw = async () => {
    const {path} = await camera.takeSnapshot({quality: 50});
    return (await QMVisionModule.detectFaces(path.slice('file://'.length), 480)).faces[0]?.yaw;
  };
  await expect.poll(yaw).toBeLessThan(-15);
});

test('a snapshot can be read as a file until it is deleted', async () => {
  const {camera} = await show();
  const {path, width, height} = await camera.takeSnapshot({quality: 30});
  const picture = await createImageBitmap(await readFile(path));
  expect([picture.width, picture.height]).toEqual([width, height]);
  await deleteFile(path);
  await expect(readFile(path)).rejects.toThrow();
});

test('the camera is released while it isn’t active, and when its screen closes', async () => {
  const {ref, change} = await show();
  change({active: false});
  expect(ref.current).toBeNull();
  expect(countOpenCameras()).toBe(0);
  change({active: true});
  await expect.poll(() => ref.current).toBeTruthy();
  expect(countOpenCameras()).toBe(1);
  cleanup();
  expect(countOpenCameras()).toBe(0);
});

test('the camera of a phone that has been put down is off until somebody touches it', async () => {
  const timeouts = vi.spyOn(globalThis, 'setTimeout');
  const {ref} = await show();
  const [putDown] = timeouts.mock.calls.find(([, ms]) => ms === 300_000)!;
  act(() => (putDown as (isSo: boolean) => void)(true));
  expect(ref.current).toBeNull();
  expect(countOpenCameras()).toBe(0);
  screen.getByRole('alertdialog', {name: 'The camera is off to save your battery'});
  fireEvent.pointerDown(document.body);
  await expect.poll(() => ref.current).toBeTruthy();
  expect(screen.queryByRole('alertdialog')).toBeNull();
});

test('a camera that another app uses is opened once it is free', async () => {
  const inUseElsewhere = () => {
    throw new DOMException('Could not start the camera', 'NotReadableError');
  };
  const onError = vi.fn();
  for (let tries = 0; tries < 3; tries++) vi.mocked(head.stream).mockImplementationOnce(inUseElsewhere);
  await show({onError});
  expect(onError.mock.calls).toMatchObject([[{code: 'device/busy'}]]);
});

test('the camera is released while another screen is in front', async () => {
  const listeners = new Set<() => void>();
  let isFocused = true;
  const navigation = {
    isFocused: () => isFocused,
    addListener: (_: string, tell: () => void) => {
      listeners.add(tell);
      return () => listeners.delete(tell);
    },
  };
  const ref = createRef<CameraHandle>();
  render(
    <NavigationContext value={navigation as never}>
      <Camera ref={ref} side="front" />
    </NavigationContext>,
  );
  await expect.poll(() => ref.current).toBeTruthy();
  isFocused = false;
  act(() => listeners.forEach(tell => void tell()));
  expect(countOpenCameras()).toBe(0);
});

test('a finished recording gives an mp4 file, a cancelled one gives nothing', async () => {
  const {camera} = await show();
  const recorded = new Promise<Recording>((onFinished, onError) =>
    camera.startRecording({onFinished, onError}).then(() => setTimeout(camera.stopRecording, 500)),
  );
  const {path, duration} = await recorded;
  expect(duration).toBeGreaterThan(0.4);
  const start = await (await readFile(path)).slice(4, 8).text();
  expect(start).toBe('ftyp');

  const onFinished = vi.fn();
  const cancelled = new Promise(onError => {
    camera.startRecording({onFinished, onError}).then(camera.cancelRecording);
  });
  expect(await cancelled).toMatchObject({code: 'capture/recording-cancelled'});
  expect(onFinished).not.toHaveBeenCalled();
});

/** Replaces the microphone with one that hums. */
async function replaceMicrophone() {
  // Browsers let a page make a sound only after a click.
  await userEvent.click(document.body);
  const context = new AudioContext();
  const tone = new OscillatorNode(context);
  const sound = context.createMediaStreamDestination();
  tone.connect(sound);
  tone.start();
  const getUserMedia = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices);
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockImplementation(async wanted =>
    wanted?.audio ? sound.stream : getUserMedia(wanted),
  );
  return sound.stream;
}

/** Waits for some pictures, not for a fixed time: in that, a slow computer might record only the first ones. */
async function recordPictures() {
  const preview = document.querySelector('video')!;
  for (let pictures = 0; pictures < 30; pictures++) {
    await new Promise(resolve => preview.requestVideoFrameCallback(resolve));
  }
}

/** Returns a function that tells the longest time, in seconds, for which the computer has stood still since. */
function measurePauses() {
  let longest = 0;
  let last = performance.now();
  const timer = setInterval(() => {
    const now = performance.now();
    longest = Math.max(longest, now - last);
    last = now;
  }, 10);
  onTestFinished(() => clearInterval(timer));
  return () => longest / 1000;
}

test('a recording starts with its first picture, however late the browser reports the start', async () => {
  await replaceMicrophone();
  const {camera} = await show();
  const {promise: recorded, resolve: onFinished, reject: onError} = Promise.withResolvers<Recording>();
  const longestPause = measurePauses();
  const startedAt = await camera.startRecording({sound: true, onFinished, onError});
  await new Promise(resolve => setTimeout(resolve, 500));
  const lasted = (performance.now() - startedAt) / 1000;
  void camera.stopRecording();
  const video = document.createElement('video');
  video.src = URL.createObjectURL(await readFile((await recorded).path));
  await new Promise((resolve, reject) => Object.assign(video, {onloadeddata: resolve, onerror: reject}));
  const missing = lasted - video.duration;
  expect(missing).toBeGreaterThan(-0.2);
  // While the computer stands still, it takes no pictures.
  expect(missing).toBeLessThan(0.2 + longestPause());
});

test('leaving the page ends a recording and releases the microphone', async () => {
  const sound = await replaceMicrophone();
  const {camera, change} = await show();
  const onFinished = vi.fn();
  const failed = new Promise(onError => {
    camera.startRecording({sound: true, onFinished, onError}).then(() => change({active: false}));
  });
  expect(await failed).toMatchObject({code: 'capture/recording-interrupted'});
  expect(sound.active).toBe(false);
  expect(onFinished).not.toHaveBeenCalled();
});

test('with keepsPart, leaving the page gives what was recorded until then', async () => {
  const {camera, change} = await show();
  const recorded = new Promise<Recording>((onFinished, onError) =>
    camera
      .startRecording({keepsPart: true, onFinished, onError})
      .then(recordPictures)
      .then(() => change({active: false})),
  );
  const video = document.createElement('video');
  video.src = URL.createObjectURL(await readFile((await recorded).path));
  await new Promise((resolve, reject) => Object.assign(video, {onloadeddata: resolve, onerror: reject}));
  expect(video.duration).toBeGreaterThan(0.4);
});

test('a recording that has lost its camera fails, even if it is stopped afterwards', async () => {
  await replaceMicrophone();
  const {camera} = await show();
  const onFinished = vi.fn();
  const failed = new Promise(onError => {
    camera.startRecording({sound: true, onFinished, onError}).then(() => {
      streams.at(-1)!.getVideoTracks()[0]!.stop();
      camera.stopRecording();
    });
  });
  expect(await failed).toMatchObject({code: 'capture/recording-interrupted'});
  expect(onFinished).not.toHaveBeenCalled();
});

test('a phone without room for a recording says so before the recording begins', async () => {
  await replaceMicrophone();
  const {camera} = await show();
  vi.spyOn(Blob.prototype, 'arrayBuffer').mockRejectedValue(new DOMException('', 'NotReadableError'));
  const begun = camera.startRecording({sound: true, onFinished: () => {}, onError: () => {}});
  await expect(begun).rejects.toMatchObject({code: 'capture/no-room'});
});

test.each<[string, ((recorder: MediaRecorder) => void)?]>([
  [
    'reports an error',
    recorder => {
      const error = new DOMException('Video encoding failed.', 'UnknownError');
      for (let frame = 0; frame < 2; frame++) recorder.dispatchEvent(new ErrorEvent('error', {error}));
      recorder.stop();
    },
  ],
  ['never starts'],
])('after a video encoder that %s, the next recording uses another one', async (_, fail) => {
  const {camera} = await show();
  const types: string[] = [];
  const start = MediaRecorder.prototype.start;
  vi.spyOn(MediaRecorder.prototype, 'start').mockImplementation(function (this: MediaRecorder, ...given) {
    types.push(this.mimeType);
    if (types.length === 1) this.addEventListener('start', () => fail?.(this));
    if (types.length > 1 || fail) start.apply(this, given);
  });
  const record = () =>
    new Promise(tell => {
      const begun = camera.startRecording({onFinished: tell, onError: tell});
      begun.then(() => setTimeout(camera.stopRecording, 800), tell);
    });
  expect(await record()).toMatchObject({code: expect.any(String)});
  expect(await record()).toMatchObject({path: expect.any(String)});
  expect(new Set(types).size).toBe(2);
});

test('a camera that is lost before its recording begins doesn’t change how the next one is encoded', async () => {
  const {camera} = await show();
  const type = recordingType(false);
  streams.at(-1)!.getVideoTracks()[0]!.stop();
  await expect(camera.startRecording({onFinished: () => {}, onError: () => {}})).rejects.toThrow();
  expect(recordingType(false)).toBe(type);
});

test('if a still photo can’t be read, the preview’s picture is used', async () => {
  const {camera} = await show();
  vi.spyOn(ImageCapture.prototype, 'getPhotoCapabilities').mockResolvedValue({} as PhotoCapabilities);
  vi.spyOn(ImageCapture.prototype, 'takePhoto').mockResolvedValue(new Blob(['?'], {type: 'image/jpeg'}));
  expect(await camera.takePhoto()).toMatchObject({width: 320, height: 240});
});

test('a recording without sound names no audio codec: Firefox would wait for the sound and never end', () => {
  vi.spyOn(MediaRecorder, 'isTypeSupported').mockImplementation(type => /vp8/.test(type));
  expect([true, false].map(recordingType)).toEqual(['video/webm;codecs=vp8,opus', 'video/webm;codecs=vp8']);
});

test('a browser that can’t record mp4 still gives an mp4 file', async () => {
  const isSupported = MediaRecorder.isTypeSupported.bind(MediaRecorder);
  vi.spyOn(MediaRecorder, 'isTypeSupported').mockImplementation(
    type => /vp8/.test(type) && isSupported(type),
  );
  await replaceMicrophone();
  const {camera} = await show();
  const recorded = new Promise<Recording>((onFinished, onError) =>
    camera.startRecording({sound: true, onFinished, onError}).then(recordPictures).then(camera.stopRecording),
  );
  const video = document.createElement('video');
  video.src = URL.createObjectURL(await readFile((await recorded).path));
  await new Promise((resolve, reject) => Object.assign(video, {onloadeddata: resolve, onerror: reject}));
  expect(video.src && (await (await readFile((await recorded).path)).slice(4, 8).text())).toBe('ftyp');
  expect(video.duration).toBeGreaterThan(0.4);
});
