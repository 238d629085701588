export type CameraProblem =
  | 'permission/camera'
  | 'permission/microphone'
  | 'device/missing'
  | 'device/busy'
  | 'microphone/missing'
  | 'microphone/busy'
  | 'capture/no-picture'
  | 'capture/no-room'
  | 'capture/recording-cancelled'
  | 'capture/recording-interrupted'
  | 'capture/recording-unsupported'
  | 'capture/unknown';

export class CameraError extends Error {
  constructor(
    readonly code: CameraProblem,
    message: string,
  ) {
    super(message);
  }
}

/** Returns why the browser couldn't open a camera or a microphone. */
export function asCameraError(error: unknown, device: 'camera' | 'microphone'): CameraError {
  if (error instanceof CameraError) return error;
  const name = error instanceof Error ? error.name : '';
  const kind = device === 'camera' ? 'device' : device;
  if (name === 'NotAllowedError' || name === 'SecurityError') {
    return new CameraError(`permission/${device}`, `The ${device} is not allowed.`);
  }
  if (name === 'NotFoundError') return new CameraError(`${kind}/missing`, `There is no ${device}.`);
  if (name === 'NotReadableError' || name === 'AbortError') {
    return new CameraError(`${kind}/busy`, `Something else uses the ${device}.`);
  }
  return new CameraError('capture/unknown', error instanceof Error ? error.message : `The ${device} failed.`);
}
