import {useEffect, useEffectEvent, useState} from 'react';
import {discardSnapshot} from '../../src/core/camera/visionBridge';
import type {CameraHandle} from '../../src/platform/camera';

declare global {
  interface Window {
    /** How many snapshots were read so far, for `bench/readingFaces.mjs`. */
    snapshotsRead?: number;
  }
}

interface Reading<Result> {
  result: Result;
  /** From the start of the snapshot to the end of the reading. */
  ms: number;
  perSecond: number;
}

/** Reads one snapshot of the camera's preview after the other, and returns the latest result. */
export function useReadings<Result>(
  camera: React.RefObject<CameraHandle | null>,
  readSnapshot: (path: string) => Promise<Result | null>,
  maxSide?: number,
): Reading<Result> | null {
  const [reading, setReading] = useState<Reading<Result> | null>(null);
  const read = useEffectEvent(readSnapshot);

  useEffect(() => {
    let isUnmounted = false;
    const ends: number[] = [];
    const next = async () => {
      const startedAt = performance.now();
      const snapshot = await camera.current?.takeSnapshot({quality: 90, maxSide});
      if (!snapshot) return;
      const result = await read(snapshot.path);
      discardSnapshot(snapshot.path);
      const now = performance.now();
      ends.push(now);
      window.snapshotsRead = (window.snapshotsRead ?? 0) + 1;
      while (ends[0]! < now - 2000) ends.shift();
      if (result && !isUnmounted) setReading({result, ms: now - startedAt, perSecond: ends.length / 2});
    };
    (async () => {
      while (!isUnmounted) {
        await next().catch(() => {});
        await new Promise(resolve => setTimeout(resolve, 20));
      }
    })();
    return () => {
      isUnmounted = true;
    };
  }, [camera, maxSide]);
  return reading;
}
