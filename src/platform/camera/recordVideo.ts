import {writeCacheFile} from '../Files';
import {asMp4, noteFailure, recordingType} from './asMp4';
import {asCameraError, CameraError} from './CameraError';
import {measureLevel} from './microphoneLevel';
import {release} from './release';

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
  /** If the camera is released early, `onFinished` gets what was recorded until then. */
  keepsPart?: boolean;
  onFinished: (recording: Recording) => void;
  onError: (error: CameraError) => void;
}

export interface RunningRecording {
  /** When the first picture was taken, by `performance.now()`. The browser reports the start up to seconds later. */
  startedAt: number;
  stop(): void;
  cancel(): void;
}

/** The recording is encoded in chunks of this length. Encoding all of it at the end takes a slow phone too long. */
const CHUNK_MS = 1000;
/** A recorder starts with its first encoded picture. Slow phones need seconds for that, and on some it never comes. */
const START_TIMEOUT_MS = 20_000;
/** The memory for half a minute of recording, in chunks and once more as a file. */
const ROOM_BYTES = 12_000_000;

/** Throws if the phone lacks the memory for a recording: the member should know before she records, not after. */
async function checkMemory() {
  try {
    await new Blob([new Uint8Array(ROOM_BYTES)]).slice(-1).arrayBuffer();
  } catch {
    throw new CameraError('capture/no-room', 'This phone has no room for a recording.');
  }
}

const interrupted = () => new CameraError('capture/recording-interrupted', 'The recording stopped.');
const silenced = () => new CameraError('microphone/busy', 'Something else uses the microphone.');

/**
 * Records what a camera sees. Resolves once the recording really runs. When the camera is released, `released` is
 * aborted: then the recording ends, and the microphone is released too.
 */
export async function recordVideo(
  camera: MediaStream,
  {sound = false, videoBitRate, keepsPart = false, onFinished, onError}: RecordingOptions,
  released: AbortSignal,
): Promise<RunningRecording> {
  const type = recordingType(sound);
  if (!type) throw new CameraError('capture/recording-unsupported', 'This browser records no video.');
  await checkMemory();
  const microphone = sound ? await openMicrophone() : null;
  const tracks = [...camera.getVideoTracks(), ...(microphone?.getAudioTracks() ?? [])];
  const videoBitsPerSecond = videoBitRate && videoBitRate * 1_000_000;
  const recorder = new MediaRecorder(new MediaStream(tracks), {mimeType: type, videoBitsPerSecond});
  const areTracksLive = () => tracks.every(({readyState}) => readyState === 'live');
  const chunks: Blob[] = [];
  recorder.ondataavailable = ({data}) => chunks.push(data);
  let startedAt: number;
  try {
    startedAt = await startRecorder(recorder, released);
  } catch (error) {
    const isSilenced = microphone !== null && !microphone.active;
    if (areTracksLive() && !(error instanceof CameraError)) noteFailure(type);
    if (recorder.state !== 'inactive') recorder.stop();
    release(microphone);
    throw isSilenced ? silenced() : asCameraError(error, 'camera');
  }

  recorder.onerror = () => noteFailure(type);
  const stopMeasuring = microphone && measureLevel(microphone);
  /** Why the recording failed; null if it ended as intended. */
  let problem: CameraError | null = interrupted();
  recorder.onstop = async () => {
    const duration = (performance.now() - startedAt) / 1000;
    stopMeasuring?.();
    release(microphone);
    const isEmpty = chunks.every(({size}) => size === 0);
    if (isEmpty) problem ??= interrupted();
    const isPart = problem?.code === 'capture/recording-interrupted' && !isEmpty;
    if (problem && !(keepsPart && isPart)) return onError(problem);
    try {
      const path = await writeCacheFile(await asMp4(new Blob(chunks, {type})), 'mp4');
      onFinished({path, duration});
    } catch (error) {
      onError(asCameraError(error, 'camera'));
    }
  };
  const end = (reason: CameraError | null) => {
    if (recorder.state === 'inactive') return;
    problem = reason;
    recorder.stop();
  };
  released.addEventListener('abort', () => end(interrupted()));
  // If the camera or the microphone stops, end the recording: it would continue without its picture or its sound.
  for (const track of tracks) {
    track.addEventListener('ended', () => end(track.kind === 'audio' ? silenced() : interrupted()));
  }
  return {
    startedAt,
    stop: () => end(areTracksLive() ? null : interrupted()),
    cancel: () => end(new CameraError('capture/recording-cancelled', 'The recording was given up.')),
  };
}

function startRecorder(recorder: MediaRecorder, released: AbortSignal) {
  return new Promise<number>((resolve, reject) => {
    setTimeout(() => reject(new Error('The recording does not start.')), START_TIMEOUT_MS);
    const interrupt = () => reject(interrupted());
    // The member may have left the page while she was asked for the microphone.
    if (released.aborted) return interrupt();
    released.addEventListener('abort', interrupt);
    const startedAt = performance.now();
    recorder.onstart = () => resolve(startedAt);
    recorder.onerror = event => reject((event as ErrorEvent).error);
    recorder.start(CHUNK_MS);
  });
}

async function openMicrophone(): Promise<MediaStream> {
  try {
    return await navigator.mediaDevices.getUserMedia({audio: true});
  } catch (error) {
    throw asCameraError(error, 'microphone');
  }
}
