import {type RefObject, useEffect, useEffectEvent, useMemo, useState} from 'react';
import {ManualFallbackTimer} from '../../core/camera/ManualFallbackTimer';
import {useLiveCheckWatch} from '../../core/camera/useLiveCheckWatch';
import type {CameraHandle} from '../../platform/camera';
import {cardJudge, type LiveFrameCheck} from '../cardRead/photoChecks';

const START_AFTER_MS = 1000;
const FRAME_EVERY_MS = 500;
const CAPTURE_AFTER_MS = 300;
/**
 * A server that hasn't answered for this long counts as down. Waiting until `maxFailedChecks` requests have timed out
 * would take minutes.
 */
const SILENT_AFTER_MS = 12_000;

interface CardFramesOptions {
  cameraRef: RefObject<Pick<CameraHandle, 'takeSnapshot'> | null>;
  active: boolean;
  /** When this value changes, good frames are counted from zero again: for another side of the card, or another try. */
  attempt: string | number;
  /** After this many checks in a row without an answer, the live check counts as down. */
  maxFailedChecks?: number;
  /** Returns how many good frames in a row are needed, judged by the latest one; null if that one isn't good. */
  framesNeeded: (frameCheck: LiveFrameCheck) => number | null;
  /** Called once per attempt, when the card is steady and readable: time for the photo. */
  onSteady: () => void;
}

/** Has the server check frames of the camera's preview until enough of them in a row show a whole, sharp card. */
export function useCardFrames({
  cameraRef,
  active,
  attempt,
  maxFailedChecks,
  framesNeeded,
  onSteady,
}: CardFramesOptions) {
  const [frameCheck, setFrameCheck] = useState<LiveFrameCheck | null>(null);
  /** How many of the needed good frames have been seen in a row, from 0 to 1. */
  const [steadiness, setSteadiness] = useState(0);
  const [isSteady, setIsSteady] = useState(false);
  const [isSilent, setIsSilent] = useState(false);
  /** The attempt that has led to no photo for so long that the member may take it herself, also after a pause. */
  const [refusedAttempt, setRefusedAttempt] = useState<string | number | null>(null);
  const fallbackTimer = useMemo(() => new ManualFallbackTimer(() => setRefusedAttempt(attempt)), [attempt]);
  const {down, report} = useLiveCheckWatch(maxFailedChecks);
  const reportSteady = useEffectEvent(onSteady);
  const countNeeded = useEffectEvent(framesNeeded);

  useEffect(() => {
    if (!active) return;
    let hasStopped = false;
    let isBusy = false;
    let pausedUntil = 0;
    let goodInARow = 0;
    let silenceTimer: ReturnType<typeof setTimeout> | undefined;
    let next: ReturnType<typeof setTimeout>;

    const checkFrame = async () => {
      next = setTimeout(checkFrame, FRAME_EVERY_MS);
      const camera = cameraRef.current;
      if (isBusy || !camera || Date.now() < pausedUntil) return;
      isBusy = true;
      if (silenceTimer === undefined) restartSilenceTimer();
      const check = await cardJudge.checkLiveFrame(camera);
      isBusy = false;
      if (hasStopped) return;
      pausedUntil = Date.now() + report(check.up);
      if (check.up) {
        setIsSilent(false);
        restartSilenceTimer();
      }
      if (!check.frameCheck) return;
      fallbackTimer.begin();
      const needed = countNeeded(check.frameCheck);
      goodInARow = needed === null ? 0 : goodInARow + 1;
      setFrameCheck(check.frameCheck);
      setSteadiness(needed === null ? 0 : Math.min(1, goodInARow / needed));
      if (needed === null || goodInARow < needed) return;
      clearTimeout(next);
      setIsSteady(true);
      next = setTimeout(reportSteady, CAPTURE_AFTER_MS);
    };
    const restartSilenceTimer = () => {
      clearTimeout(silenceTimer);
      silenceTimer = setTimeout(() => setIsSilent(true), SILENT_AFTER_MS);
    };
    next = setTimeout(checkFrame, START_AFTER_MS + FRAME_EVERY_MS);
    return () => {
      hasStopped = true;
      clearTimeout(next);
      clearTimeout(silenceTimer);
      fallbackTimer.pause();
      setFrameCheck(null);
      setSteadiness(0);
      setIsSteady(false);
    };
  }, [active, attempt, fallbackTimer, cameraRef, report]);

  return {frameCheck, steadiness, isSteady, down: down || isSilent, isRefused: refusedAttempt === attempt};
}
