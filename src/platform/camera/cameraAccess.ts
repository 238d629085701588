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

/** Some browsers don't tell what they allow, or go on saying "prompt": there, the last answer of this run counts. */
let isAllowedHere = false;

export async function findAccess(side: CameraSide): Promise<CameraAccess> {
  if (!navigator.mediaDevices || !(await hasCamera(side))) return 'missing';
  const state = (await cameraPermission())?.state;
  if (state === 'denied') return 'blocked';
  return state === 'granted' || isAllowedHere ? 'allowed' : 'askable';
}

/** Asks the member for the camera and gives whether it's allowed. */
export async function askForCamera(): Promise<boolean> {
  try {
    release(await navigator.mediaDevices.getUserMedia({video: true}));
    isAllowedHere = true;
  } catch (error) {
    // A camera that another app is using is allowed all the same.
    isAllowedHere = asCameraError(error, 'camera').code === 'device/busy';
  }
  return isAllowedHere;
}

/** Calls back whenever the member changes the permission, or plugs a camera in or out. */
export function watchAccess(tell: () => void): () => void {
  let permission: PermissionStatus | null = null;
  let isOver = false;
  cameraPermission().then(found => {
    if (isOver) return;
    permission = found;
    permission?.addEventListener('change', tell);
  });
  navigator.mediaDevices?.addEventListener('devicechange', tell);
  return () => {
    isOver = true;
    permission?.removeEventListener('change', tell);
    navigator.mediaDevices?.removeEventListener('devicechange', tell);
  };
}

async function cameraPermission(): Promise<PermissionStatus | null> {
  try {
    return await navigator.permissions.query({name: 'camera'});
  } catch {
    return null;
  }
}

/** A computer's only camera serves for both sides. Before the permission browsers don't tell which way one looks. */
async function hasCamera(side: CameraSide): Promise<boolean> {
  const devices = await navigator.mediaDevices.enumerateDevices();
  const cameras = devices.filter(({kind}) => kind === 'videoinput') as InputDeviceInfo[];
  const ways = cameras.flatMap(camera => camera.getCapabilities?.().facingMode ?? []);
  return cameras.length > 0 && (!ways.length || ways.includes(side === 'front' ? 'user' : 'environment'));
}
