import {asCameraError} from './CameraError';
import type {CameraSide} from './openCamera';
import {release} from './release';

/**
 * - checking: the browser is still being asked what it allows
 * - askable: not allowed yet, or refused just now; the member can be asked (again)
 * - blocked: refused for good; only the browser's settings can change that
 * - missing: there is no such camera
 */
export type CameraAccess = 'checking' | 'askable' | 'blocked' | 'missing' | 'allowed';

/**
 * The member's last answer since the app started; null before there is one. It's needed where browsers don't tell what
 * they allow, or always say "prompt". A refusal counts everywhere, because the phone may deny the camera to the browser
 * itself.
 */
let lastAnswer: boolean | null = null;
const refusalListeners = new Set<() => void>();

export async function findAccess(side: CameraSide): Promise<CameraAccess> {
  if (!navigator.mediaDevices || !(await hasCamera(side))) return 'missing';
  const state = (await cameraPermission())?.state;
  if (state === 'denied') return 'blocked';
  return (lastAnswer ?? state === 'granted') ? 'allowed' : 'askable';
}

/** Asks the member for the camera and returns whether it's allowed. */
export async function askForCamera(): Promise<boolean> {
  try {
    release(await navigator.mediaDevices.getUserMedia({video: true}));
    lastAnswer = true;
  } catch (error) {
    // A camera that another app is using is allowed all the same.
    lastAnswer = asCameraError(error, 'camera').code === 'device/busy';
  }
  return lastAnswer;
}

/** Call this when the member refuses the camera as it opens: the browser asks again if she had allowed it only once. */
export function noteRefusal(): void {
  lastAnswer = false;
  for (const onRefused of refusalListeners) onRefused();
}

/**
 * Calls `onChange` when the member changes the permission, or plugs a camera in or out, and `onRefused` when she refuses
 * the camera as it opens. Returns a function that stops this.
 */
export function watchAccess(onChange: () => void, onRefused: () => void): () => void {
  let permission: PermissionStatus | null = null;
  let isOver = false;
  const onPermissionChange = () => {
    // A member who had refused may have changed her mind in the settings.
    lastAnswer ||= null;
    onChange();
  };
  refusalListeners.add(onRefused);
  cameraPermission().then(found => {
    if (isOver) return;
    permission = found;
    permission?.addEventListener('change', onPermissionChange);
  });
  navigator.mediaDevices?.addEventListener('devicechange', onChange);
  return () => {
    isOver = true;
    refusalListeners.delete(onRefused);
    permission?.removeEventListener('change', onPermissionChange);
    navigator.mediaDevices?.removeEventListener('devicechange', onChange);
  };
}

async function cameraPermission(): Promise<PermissionStatus | null> {
  try {
    return await navigator.permissions.query({name: 'camera'});
  } catch {
    return null;
  }
}

/**
 * Returns whether there is a camera for this side. On computers, and until the member has allowed the camera, no camera
 * says which side it's on. Then any camera will do.
 */
async function hasCamera(side: CameraSide): Promise<boolean> {
  const devices = await navigator.mediaDevices.enumerateDevices();
  const cameras = devices.filter(({kind}) => kind === 'videoinput') as InputDeviceInfo[];
  const facingModes = cameras.flatMap(camera => camera.getCapabilities?.().facingMode ?? []);
  return (
    cameras.length > 0 &&
    (!facingModes.length || facingModes.includes(side === 'front' ? 'user' : 'environment'))
  );
}
