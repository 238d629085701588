import {writeCacheFile} from '../Files';
import {asCameraError, CameraError} from './CameraError';
import {release} from './openCamera';

export interface Recording {
  /** Address of the mp4 file. */
  path: string;
  /** In seconds. */
  duration: number;
}

export interface RecordingOptions {
  sound?: boolean;
  /** Megabits a second for the picture. */
  videoBitRate?: number;
  onFinished: (recording: Recording) => void;
  onError: (error: CameraError) => void;
}

export interface RunningRecording {
  stop(): void;
  cancel(): void;
}

/** Records what a camera sees until it is told to stop. Answers once the recording really runs. */
export async function recordVideo(
  camera: MediaStream,
  {sound = false, videoBitRate, onFinished, onError}: RecordingOptions,
): Promise<RunningRecording> {
  const type = 'video/mp4';
  if (!MediaRecorder.isTypeSupported(type)) {
    throw new CameraError('capture/recording-unsupported', 'This browser records no mp4 video.');
  }
  const microphone = sound ? await openMicrophone() : null;
  const tracks = [...camera.getVideoTracks(), ...(microphone?.getAudioTracks() ?? [])];
  const videoBitsPerSecond = videoBitRate && videoBitRate * 1_000_000;
  const recorder = new MediaRecorder(new MediaStream(tracks), {mimeType: type, videoBitsPerSecond});
  try {
    await begin(recorder);
  } catch (error) {
    release(microphone);
    throw asCameraError(error, 'camera');
  }

  const startedAt = performance.now();
  const chunks: Blob[] = [];
  let end: 'finished' | 'cancelled' | null = null;
  recorder.ondataavailable = ({data}) => chunks.push(data);
  recorder.onstop = async () => {
    const duration = (performance.now() - startedAt) / 1000;
    release(microphone);
    if (end === 'cancelled') {
      return onError(new CameraError('capture/recording-cancelled', 'The recording was given up.'));
    }
    // A camera that is switched off ends its recordings by itself.
    if (!end) return onError(new CameraError('capture/recording-interrupted', 'The recording stopped.'));
    try {
      const path = await writeCacheFile(new Blob(chunks, {type}), 'mp4');
      onFinished({path, duration});
    } catch (error) {
      onError(asCameraError(error, 'camera'));
    }
  };
  const finish = (how: 'finished' | 'cancelled') => {
    if (recorder.state === 'inactive') return;
    end = how;
    recorder.stop();
  };
  return {stop: () => finish('finished'), cancel: () => finish('cancelled')};
}

function begin(recorder: MediaRecorder) {
  return new Promise<void>((resolve, reject) => {
    recorder.onstart = () => resolve();
    recorder.onerror = event => reject((event as ErrorEvent).error);
    recorder.start();
  });
}

async function openMicrophone(): Promise<MediaStream> {
  try {
    return await navigator.mediaDevices.getUserMedia({audio: true});
  } catch (error) {
    throw asCameraError(error, 'microphone');
  }
}
