import {type RefObject, useEffect, useEffectEvent, useRef} from 'react';
import {detectFaces, discardSnapshot} from '../../core/camera/visionBridge';
import type {CameraHandle} from '../../platform/camera';
import type {DetectedFace} from '../../platform/vision/QMVisionModule';
import {nowMs, sleep} from '../clock';
import type {FaceObservation} from '../engine/records';
import type {AnalysedFrame} from './PhoneCheck';

const QUALITY = 50;
const SIDE = 480;
/** Time from the start of one frame to the start of the next. */
const PERIOD_MS = 118;
const MIN_PAUSE_MS = 10;
/** If there has been no result at all after this many frames, this phone can't judge faces. */
const MAX_EMPTY_FRAMES = 12;

const finiteOrZero = (value: unknown) => (typeof value === 'number' && Number.isFinite(value) ? value : 0);

export function toFaceObservation(face: Partial<DetectedFace>): FaceObservation {
  return {
    x: finiteOrZero(face.x),
    y: finiteOrZero(face.y),
    width: finiteOrZero(face.width),
    height: finiteOrZero(face.height),
    yaw: finiteOrZero(face.yaw),
    pitch: finiteOrZero(face.pitch),
    roll: finiteOrZero(face.roll),
    leftEyeOpen: face.leftEyeOpen ?? null,
    rightEyeOpen: face.rightEyeOpen ?? null,
    trackingId: face.trackingId ?? null,
  };
}

async function analyseFrame(camera: CameraHandle | null) {
  const t = nowMs();
  const snapshot = await camera?.takeSnapshot({quality: QUALITY, maxSide: SIDE}).catch(() => null);
  const snapMs = snapshot ? nowMs() - t : 0;
  const seen = snapshot ? await detectFaces(snapshot.path, SIDE) : null;
  discardSnapshot(snapshot?.path);
  const analysed: AnalysedFrame = {
    frame: {
      t,
      imageWidth: seen?.imageWidth ?? 0,
      imageHeight: seen?.imageHeight ?? 0,
      faces: seen?.faces.map(toFaceObservation) ?? null,
    },
    snapMs,
    detectMs: seen?.ms ?? (snapshot ? nowMs() - t - snapMs : 0),
  };
  return {analysed, hasSnapshot: Boolean(snapshot), hasResult: seen !== null};
}

/** Analyses the preview about eight times a second, one frame at a time. */
export function usePreviewFrames(
  camera: RefObject<CameraHandle | null>,
  isEnabled: boolean,
  onFrame: (analysed: AnalysedFrame) => void,
  onVisionUnavailable: () => void,
): void {
  const handleFrame = useEffectEvent(onFrame);
  const reportUnavailable = useEffectEvent(onVisionUnavailable);
  const previousLoop = useRef<Promise<void>>(Promise.resolve());
  const vision = useRef({hasResult: false, empty: 0});

  useEffect(() => {
    if (!isEnabled) return;
    let isOver = false;
    const analyseFrames = async () => {
      let due = nowMs();
      while (!isOver) {
        const {analysed, hasSnapshot, hasResult} = await analyseFrame(camera.current);
        if (isOver) return;
        if (hasResult) vision.current = {hasResult: true, empty: 0};
        else if (hasSnapshot && !vision.current.hasResult) vision.current.empty += 1;
        if (vision.current.empty >= MAX_EMPTY_FRAMES) return reportUnavailable();
        handleFrame(analysed);
        // Count from when the frame was due, not from now. Otherwise the delays of slow timers would add up.
        due = Math.max(due + PERIOD_MS, nowMs() + MIN_PAUSE_MS);
        await sleep(due - nowMs());
      }
    };
    previousLoop.current = previousLoop.current.then(analyseFrames);
    return () => {
      isOver = true;
    };
  }, [isEnabled, camera]);
}
