import {AsyncStorage} from '../AsyncStorage';
import {asCameraError} from './CameraError';
import {release} from './release';

const STORAGE_KEY = 'quillmere.backCamera';
const CAPABILITIES_TIMEOUT_MS = 1000;

type OpenOne = (camera: MediaTrackConstraints, tries?: number) => Promise<MediaStream | null>;

/**
 * Opens the back camera that has autofocus. Phones with several may offer a wide-angle one first, whose pictures
 * of a card are never sharp. So all of them are tried once, and the right one is remembered.
 */
export async function openAutofocusCamera(open: OpenOne): Promise<MediaStream | null> {
  const facingMode = {ideal: 'environment'};
  if (!reportsFocus()) return open({facingMode});
  const known = await AsyncStorage.getItem(STORAGE_KEY).catch(() => null);
  const failing: string[] = [];
  // `ideal`, because the remembered camera may no longer exist.
  const first = await open(known ? {facingMode, deviceId: {ideal: known}} : {facingMode}).catch(error =>
    openAnother(open, known, failing, error),
  );
  if (!first || idOf(first) === known) return first;
  const firstId = idOf(first);
  const others = (await backCameras()).filter(id => id !== firstId && !failing.includes(id));
  if (!others.length && !failing.length) return first;
  if (await hasAutofocus(first)) return remember(first);
  if (!others.length) return first;

  release(first);
  for (const id of others) {
    const other = await open({deviceId: {exact: id}}).catch(() => null);
    if (other && (await hasAutofocus(other))) return remember(other);
    release(other);
  }
  const again = await open({facingMode, deviceId: {ideal: firstId}});
  // Don't remember this camera if others failed: a better one may only have been in use.
  return again && !failing.length ? remember(again) : again;
}

/** Opens another camera if the first one never starts. Some phones offer one first that only measures distances. */
async function openAnother(open: OpenOne, known: string | null, failing: string[], error: unknown) {
  const cameras = asCameraError(error, 'camera').code === 'device/busy' ? await backCameras() : [];
  // If a camera has worked before, it's only in use now.
  if (cameras.length > 1 && !cameras.includes(known!)) {
    for (const id of cameras) {
      const other = await open({deviceId: {exact: id}}, 1).catch(() => null);
      if (other) return other;
      failing.push(id);
    }
  }
  throw error;
}

function remember(stream: MediaStream) {
  void AsyncStorage.setItem(STORAGE_KEY, idOf(stream)).catch(() => {});
  return stream;
}

/** Safari and Firefox never tell how a camera focuses, so trying them all would only take time. */
const reportsFocus = () => 'focusMode' in navigator.mediaDevices.getSupportedConstraints();

const idOf = (stream: MediaStream) => stream.getVideoTracks()[0]!.getSettings().deviceId ?? '';

async function hasAutofocus(stream: MediaStream) {
  const track = stream.getVideoTracks()[0]!;
  // Browsers know how a camera focuses only after asking for its photo capabilities, and some phones never answer that.
  const capabilities =
    globalThis.ImageCapture && new ImageCapture(track).getPhotoCapabilities().catch(() => {});
  await Promise.race([capabilities, new Promise(resolve => setTimeout(resolve, CAPABILITIES_TIMEOUT_MS))]);
  const {focusMode} = (track.getCapabilities?.() ?? {}) as {focusMode?: string[]};
  return focusMode?.includes('continuous') === true;
}

async function backCameras(): Promise<string[]> {
  const devices = (await navigator.mediaDevices.enumerateDevices()) as InputDeviceInfo[];
  const facesBack = (device: InputDeviceInfo) =>
    device.getCapabilities?.().facingMode?.includes('environment') || /\bback\b|\brear\b/i.test(device.label);
  return devices
    .filter(device => device.kind === 'videoinput' && facesBack(device))
    .map(({deviceId}) => deviceId);
}
