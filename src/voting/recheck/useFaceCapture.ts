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
import {afterPhoneLook, afterServerLook, NO_LOOKS} from './steadyFace';

const FIRST_LOOK_MS = 600;
const NEXT_LOOK_MS = 120;
const NEXT_SERVER_LOOK_MS = 900;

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
  /** True if the face takes too long: some never pass the check. Stays true until the camera closes. */
  const [isSlow, setIsSlow] = useState(false);
  const {down, report, reset} = useLiveCheckWatch(5);
  const tellSteady = useEffectEvent(onSteady);

  useEffect(() => {
    if (!active) return;
    let isOn = true;
    let looks = NO_LOOKS;
    let nextLook: ReturnType<typeof setTimeout>;
    let photo: ReturnType<typeof setTimeout> | null = null;
    let counting: ReturnType<typeof setTimeout>;
    const fallbackTimer = new ManualFallbackTimer(() => setIsSlow(true));
    reset();

    const callOff = () => {
      if (photo) clearTimeout(photo);
      clearTimeout(counting);
      photo = null;
      setCountdown(null);
    };
    const capture = (delay: number) => {
      if (photo) return;
      const seconds = Math.max(1, Math.round(delay / 1000));
      setCountdown(seconds);
      if (seconds > 1) counting = setTimeout(() => setCountdown(seconds - 1), 1000);
      photo = setTimeout(() => tellSteady(), delay);
    };
    const follow = (step: ReturnType<typeof afterPhoneLook>) => {
      looks = step.looks;
      if (step.callsOff) callOff();
      if (step.captureIn) capture(step.captureIn);
    };

    /** Returns the milliseconds to wait before the next look. */
    const look = async (): Promise<number> => {
      const camera = cameraRef.current;
      if (!camera) return NEXT_LOOK_MS;
      fallbackTimer.begin();
      const {path} = await camera.takeSnapshot({quality: 50, maxSide: 480});
      try {
        // On a weak connection the phone's face engine takes a minute to load. Until then the server looks.
        const isByPhone = !looks.byServer && !['loading', 'retrying'].includes(faceEngine.get().status);
        const seen = isByPhone ? await detectFaces(path, 480) : null;
        if (!isOn) return 0;
        if (seen) {
          report(true);
          const found = faceHint(seen);
          setHint(found);
          follow(afterPhoneLook(looks, found));
          return NEXT_LOOK_MS;
        }
        const answer = await askServer(path);
        if (!isOn) return 0;
        const rest = report(answer.ok || !mlUnavailable(answer.status));
        if (answer.ok) {
          const faceSeen = asRecord(await answer.json()).face_detected === true;
          if (!isOn) return 0;
          setHint(faceSeen ? 'ok' : 'none');
          follow(afterServerLook(looks, faceSeen));
        }
        return Math.max(NEXT_SERVER_LOOK_MS, rest);
      } finally {
        discardSnapshot(path);
      }
    };
    const keepLooking = async () => {
      const wait = await look().catch(() => (isOn ? Math.max(NEXT_SERVER_LOOK_MS, report(false)) : 0));
      if (isOn) nextLook = setTimeout(keepLooking, wait);
    };
    nextLook = setTimeout(keepLooking, FIRST_LOOK_MS);

    return () => {
      isOn = false;
      clearTimeout(nextLook);
      fallbackTimer.stop();
      callOff();
      setHint('none');
    };
  }, [active, cameraRef, report, reset]);

  const isDown = down && countdown === null;
  /** Why the member may take the photo herself. */
  const byHand: 'slow' | 'down' | null = isSlow ? 'slow' : isDown ? 'down' : null;
  return {hint, countdown, byHand};
}

async function askServer(snapshot: string) {
  const frame = {uri: snapshot, type: 'image/jpeg', name: 'frame.jpg'};
  const body = await multipart({frame, challenge_type: 'BLINK'});
  return mlFetch('/liveness/analyze-frame', {method: 'POST', body}, LIVE_FRAME_TIMEOUT_MS);
}
