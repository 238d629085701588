import {type RefObject, useCallback, useEffect, useEffectEvent, useRef, useState} from 'react';
import {discardSnapshot, recognizeText, visionAvailable} from '../../core/camera/visionBridge';
import {pauseAfterFailures} from '../../platform/backoff';
import type {CameraHandle} from '../../platform/camera';
import {type MrzRead, readMrz} from './readMrz';

/** "found" means that the code lines are in view, but haven't been read without an error yet. */
export type MrzProbeStatus = 'off' | 'looking' | 'found' | 'read';

export interface MrzProbeHit {
  read: MrzRead;
  /** How long the snapshot and the reading took. */
  ms: number;
  at: number;
}

type SnapshotCamera = Pick<CameraHandle, 'takeSnapshot'>;

interface MrzProbeOptions {
  cameraRef: RefObject<SnapshotCamera | null>;
  active: boolean;
  onRead: (hit: MrzProbeHit) => void;
  intervalMs?: number;
}

/** Reads the code lines from the camera's preview until it has read them once, without taking a photo. */
export function useMrzProbe({cameraRef, active, onRead, intervalMs = 650}: MrzProbeOptions) {
  const [status, setStatus] = useState<MrzProbeStatus>('off');
  const lastHit = useRef<MrzProbeHit | null>(null);
  const deliver = useEffectEvent((hit: MrzProbeHit) => {
    lastHit.current = hit;
    setStatus('read');
    onRead(hit);
  });

  useEffect(() => {
    if (!active || !visionAvailable) {
      setStatus('off');
      return;
    }
    setStatus('looking');
    let stopped = false;
    let busy = false;
    let failures = 0;
    let pausedUntil = 0;

    const readPreview = async (camera: SnapshotCamera) => {
      const startedAt = Date.now();
      const {path} = await camera.takeSnapshot({quality: 90});
      try {
        if (stopped) return;
        const recognised = await recognizeText(path, 1600, 'codeLines');
        failures = recognised ? 0 : failures + 1;
        pausedUntil = Date.now() + pauseAfterFailures(failures);
        if (stopped || !recognised) return;
        const read = readMrz(recognised.lines);
        if (read?.success) {
          stop();
          deliver({read, ms: Date.now() - startedAt, at: Date.now()});
        } else setStatus(read ? 'found' : 'looking');
      } finally {
        discardSnapshot(path);
      }
    };
    const timer = setInterval(() => {
      if (busy || !cameraRef.current || Date.now() < pausedUntil) return;
      busy = true;
      // A snapshot that fails changes nothing: the next one comes soon.
      readPreview(cameraRef.current)
        .catch(() => {})
        .finally(() => {
          busy = false;
        });
    }, intervalMs);
    const stop = () => {
      stopped = true;
      clearInterval(timer);
    };
    return stop;
  }, [active, intervalMs, cameraRef]);

  /** Returns the last reading; null if it is too old to belong to the card in view. */
  const recentHit = useCallback((maxAgeMs = 5000) => {
    const hit = lastHit.current;
    return hit && Date.now() - hit.at <= maxAgeMs ? hit : null;
  }, []);
  const forget = useCallback(() => {
    lastHit.current = null;
  }, []);
  return {status, recentHit, forget};
}
