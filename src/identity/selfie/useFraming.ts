import {type RefObject, useEffect, useEffectEvent, useRef, useState} from 'react';
import {detectFaces, discardSnapshot} from '../../core/camera/visionBridge';
import {pauseAfterFailures} from '../../platform/backoff';
import type {CameraHandle} from '../../platform/camera';
import {SteadyFraming, type SteadyResult} from './framing';

const FIRST_FRAME_MS = 800;
const FRAME_EVERY_MS = 200;
const SNAPSHOT_QUALITY = 80;
/** The portrait on the card is small: it needs a larger picture than a face alone. */
const FRAME_SIDE = 960;

export interface FramingResult extends SteadyResult {
  imageWidth: number;
}

interface FramingOptions {
  cameraRef: RefObject<CameraHandle | null>;
  active: boolean;
  /** Called when face and card are in view and still: time for the photo. May be called again. */
  onReady: (latestFrame: FramingResult) => void;
}

/** Looks at the preview for the member's face and the card beside it. */
export function useFraming({cameraRef, active, onReady}: FramingOptions) {
  const [latestFrame, setLatestFrame] = useState<FramingResult | null>(null);
  const frameStats = useRef({since: Date.now(), count: 0, ms: 0});
  const reportReady = useEffectEvent(onReady);

  useEffect(() => {
    if (!active) return;
    let isOver = false;
    let next: ReturnType<typeof setTimeout>;
    let failures = 0;
    const steady = new SteadyFraming();
    setLatestFrame(null);
    frameStats.current = {since: Date.now(), count: 0, ms: 0};

    const checkFrame = async () => {
      const camera = cameraRef.current;
      if (!camera) return;
      const {path} = await camera.takeSnapshot({quality: SNAPSHOT_QUALITY});
      const startedAt = Date.now();
      const found = await detectFaces(path, FRAME_SIDE);
      discardSnapshot(path);
      failures = found ? 0 : failures + 1;
      if (isOver || !found) return;
      frameStats.current.count += 1;
      frameStats.current.ms += Date.now() - startedAt;
      const {imageWidth} = found;
      const result = {...steady.push({t: Date.now(), ...found}), imageWidth};
      setLatestFrame(result);
      if (result.ready) reportReady(result);
    };
    const checkFrames = async () => {
      const startedAt = Date.now();
      // A snapshot that fails changes nothing: the next one comes soon.
      await checkFrame().catch(() => {});
      const untilNext = FRAME_EVERY_MS - (Date.now() - startedAt);
      if (!isOver) next = setTimeout(checkFrames, Math.max(untilNext, pauseAfterFailures(failures)));
    };
    next = setTimeout(checkFrames, FIRST_FRAME_MS);
    return () => {
      isOver = true;
      clearTimeout(next);
    };
  }, [active, cameraRef]);

  return {latestFrame, frameStats};
}
