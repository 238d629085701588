import {type RefObject, useEffect, useEffectEvent, useState} from 'react';
import {Patience} from '../../core/camera/Patience';
import {useLiveCheckWatch} from '../../core/camera/useLiveCheckWatch';
import type {CameraHandle} from '../../platform/camera';
import {cardJudge, type LiveFrameCheck} from '../cardRead/photoChecks';

const START_AFTER_MS = 1000;
const FRAME_EVERY_MS = 500;
const CAPTURE_AFTER_MS = 300;
/** A server that says nothing at all is down too, long before its requests have run out of time. */
const SILENT_AFTER_MS = 12_000;

interface CardFramesOptions {
  cameraRef: RefObject<Pick<CameraHandle, 'takeSnapshot'> | null>;
  active: boolean;
  /** A new value begins anew: another side of the card, or another try. */
  run: string | number;
  /** So many checks in a row without an answer mean that the live check is down. */
  limit?: number;
  /** How many good frames in a row it takes, when this one is the latest; null for one that isn't good. */
  framesNeeded: (frame: LiveFrameCheck) => number | null;
  /** The card is held steady and readable: time for the photo. Told once a run. */
  onSteady: () => void;
}

/** Has the server look at the camera's preview until it shows a whole, sharp card for long enough. */
export function useCardFrames({cameraRef, active, run, limit, framesNeeded, onSteady}: CardFramesOptions) {
  const [frame, setFrame] = useState<LiveFrameCheck | null>(null);
  /** Of the good frames in a row that it takes for the photo, the part that is there. */
  const [steadiness, setSteadiness] = useState(0);
  const [isSteady, setIsSteady] = useState(false);
  const [isSilent, setIsSilent] = useState(false);
  const [isRefused, setIsRefused] = useState(false);
  const {down, report} = useLiveCheckWatch(limit);
  const tellSteady = useEffectEvent(onSteady);
  const needed = useEffectEvent(framesNeeded);

  // `run` is there to begin anew.
  useEffect(() => {
    if (!active) return;
    let isOver = false;
    let isBusy = false;
    let restsUntil = 0;
    let good = 0;
    let silence: ReturnType<typeof setTimeout> | undefined;
    const patience = new Patience(() => setIsRefused(true));
    let next: ReturnType<typeof setTimeout>;

    const look = async () => {
      next = setTimeout(look, FRAME_EVERY_MS);
      const camera = cameraRef.current;
      if (isBusy || !camera || Date.now() < restsUntil) return;
      isBusy = true;
      if (silence === undefined) waitForSilence();
      const check = await cardJudge.liveFrame(camera);
      isBusy = false;
      if (isOver) return;
      restsUntil = Date.now() + report(check.up);
      if (check.up) {
        setIsSilent(false);
        waitForSilence();
      }
      if (!check.frame) return;
      patience.begin();
      const enough = needed(check.frame);
      good = enough === null ? 0 : good + 1;
      setFrame(check.frame);
      setSteadiness(enough === null ? 0 : Math.min(1, good / enough));
      if (enough === null || good < enough) return;
      clearTimeout(next);
      setIsSteady(true);
      next = setTimeout(tellSteady, CAPTURE_AFTER_MS);
    };
    const waitForSilence = () => {
      clearTimeout(silence);
      silence = setTimeout(() => setIsSilent(true), SILENT_AFTER_MS);
    };
    next = setTimeout(look, START_AFTER_MS + FRAME_EVERY_MS);
    return () => {
      isOver = true;
      clearTimeout(next);
      clearTimeout(silence);
      patience.stop();
      setFrame(null);
      setSteadiness(0);
      setIsSteady(false);
      setIsRefused(false);
    };
  }, [active, run, cameraRef, report]);

  return {frame, steadiness, isSteady, down: down || isSilent, isRefused};
}
