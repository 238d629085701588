import {type RefObject, useEffect, useEffectEvent, useState} from 'react';
import {LIVE_FRAME_TIMEOUT_MS, mlFetch, mlUnavailable} from '../../core/api/apiClient';
import {multipart} from '../../core/api/multipart';
import {ManualFallbackTimer} from '../../core/camera/ManualFallbackTimer';
import {useLiveCheckWatch} from '../../core/camera/useLiveCheckWatch';
import {detectFaces, discardSnapshot} from '../../core/camera/visionBridge';
import {asRecord} from '../../core/readers';
import type {CameraHandle} from '../../platform/camera';
import {faceEngine} from '../../platform/vision/faceEngine';
import {type FaceHint, faceHint} from './faceHint';
import {afterPhoneCheck, afterServerCheck, NO_FRAMES} from './steadyFace';

const FIRST_FRAME_MS = 600;
const NEXT_FRAME_MS = 120;
const NEXT_SERVER_FRAME_MS = 900;

interface FaceCaptureOptions {
  cameraRef: RefObject<CameraHandle | null>;
  active: boolean;
  /** The face has been steady long enough for its photo. */
  onSteady: () => void;
}

/**
 * Watches the camera preview until a face is steady in it. The phone looks for the face, or the server if the phone
 * can't.
 */
export function useFaceCapture({cameraRef, active, onSteady}: FaceCaptureOptions) {
  const [hint, setHint] = useState<FaceHint>('none');
  /** Seconds until the photo; null while none is due. */
  const [countdown, setCountdown] = useState<number | null>(null);
  /**
   * True once the camera has looked for 20 seconds without taking the photo: some faces never pass the check. Stays true
   * until the camera closes.
   */
  const [isSlow, setIsSlow] = useState(false);
  const [fallbackTimer] = useState(() => new ManualFallbackTimer(() => setIsSlow(true)));
  const {down, report} = useLiveCheckWatch(5);
  const notifySteady = useEffectEvent(onSteady);

  useEffect(() => {
    if (!active) return;
    let isRunning = true;
    let counts = NO_FRAMES;
    let nextFrame: ReturnType<typeof setTimeout>;
    let photoTimer: ReturnType<typeof setTimeout> | null = null;
    let countdownTimer: ReturnType<typeof setTimeout>;

    const cancelPhoto = () => {
      if (photoTimer) clearTimeout(photoTimer);
      clearTimeout(countdownTimer);
      photoTimer = null;
      setCountdown(null);
    };
    const schedulePhoto = (delay: number) => {
      if (photoTimer) return;
      const seconds = Math.max(1, Math.round(delay / 1000));
      setCountdown(seconds);
      if (seconds > 1) countdownTimer = setTimeout(() => setCountdown(seconds - 1), 1000);
      photoTimer = setTimeout(() => notifySteady(), delay);
    };
    const applyStep = (step: ReturnType<typeof afterPhoneCheck>) => {
      counts = step.counts;
      if (step.cancelsPhoto) cancelPhoto();
      if (step.captureInMs) schedulePhoto(step.captureInMs);
    };

    /** Returns how long to wait before the next frame, in milliseconds. */
    const checkFrame = async (): Promise<number> => {
      const camera = cameraRef.current;
      if (!camera) return NEXT_FRAME_MS;
      fallbackTimer.begin();
      const {path} = await camera.takeSnapshot({quality: 50, maxSide: 480});
      try {
        // On a weak connection the phone's face engine takes half a minute to load. Until then the server looks.
        const isByPhone = !counts.isByServer && !['loading', 'retrying'].includes(faceEngine.get().status);
        const detection = isByPhone ? await detectFaces(path, 480) : null;
        if (!isRunning) return 0;
        if (detection) {
          report(true);
          const newHint = faceHint(detection);
          setHint(newHint);
          applyStep(afterPhoneCheck(counts, newHint));
          return NEXT_FRAME_MS;
        }
        const answer = await askServer(path);
        if (!isRunning) return 0;
        const pauseMs = report(answer.ok || !mlUnavailable(answer.status));
        if (answer.ok) {
          const hasFace = asRecord(await answer.json()).face_detected === true;
          if (!isRunning) return 0;
          setHint(hasFace ? 'ok' : 'none');
          applyStep(afterServerCheck(counts, hasFace));
        }
        return Math.max(NEXT_SERVER_FRAME_MS, pauseMs);
      } finally {
        discardSnapshot(path);
      }
    };
    const checkFrames = async () => {
      const wait = await checkFrame().catch(() =>
        isRunning ? Math.max(NEXT_SERVER_FRAME_MS, report(false)) : 0,
      );
      if (isRunning) nextFrame = setTimeout(checkFrames, wait);
    };
    nextFrame = setTimeout(checkFrames, FIRST_FRAME_MS);

    return () => {
      isRunning = false;
      clearTimeout(nextFrame);
      fallbackTimer.pause();
      cancelPhoto();
      setHint('none');
    };
  }, [active, fallbackTimer, cameraRef, report]);

  const isDown = down && countdown === null;
  /** Why the member may take the photo herself. */
  const manualPhotoReason: 'slow' | 'down' | null = isSlow ? 'slow' : isDown ? 'down' : null;
  return {hint, countdown, manualPhotoReason};
}

async function askServer(snapshot: string) {
  const frame = {uri: snapshot, type: 'image/jpeg', name: 'frame.jpg'};
  const body = await multipart({frame, challenge_type: 'BLINK'});
  return mlFetch('/liveness/analyze-frame', {method: 'POST', body}, LIVE_FRAME_TIMEOUT_MS);
}
