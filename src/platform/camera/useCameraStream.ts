import {useEffect, useEffectEvent, useState} from 'react';
import {asCameraError, type CameraError} from './CameraError';
import {type CameraSide, openCamera, type VideoFormat} from './openCamera';
import {release} from './release';

const MS_BEFORE_REOPENING = 1000;

/** Returns the stream of the open camera; null while it's off. The camera is released when `isWanted` ends. */
export function useCameraStream(
  side: CameraSide,
  isWanted: boolean,
  {width, height, frameRate}: VideoFormat,
  onError?: (error: CameraError) => void,
): MediaStream | null {
  const [stream, setStream] = useState<MediaStream | null>(null);
  /** Counts how often another app had the camera. Each change makes the effect open it again. */
  const [losses, setLosses] = useState(0);
  const tellError = useEffectEvent((error: unknown) => onError?.(asCameraError(error, 'camera')));

  useEffect(() => {
    if (!isWanted) return;
    let opened: MediaStream | null = null;
    let isOver = false;
    let reopening: ReturnType<typeof setTimeout>;
    const reopenSoon = () => {
      reopening = setTimeout(() => setLosses(count => count + 1), MS_BEFORE_REOPENING);
    };
    openCamera(side, {width, height, frameRate}, () => !isOver)
      .then(camera => {
        opened = camera;
        setStream(camera);
        camera?.getVideoTracks()[0]?.addEventListener('ended', () => {
          setStream(null);
          reopenSoon();
        });
      })
      .catch(error => {
        if (isOver) return;
        tellError(error);
        if (asCameraError(error, 'camera').code === 'device/busy') reopenSoon();
      });
    return () => {
      isOver = true;
      clearTimeout(reopening);
      release(opened);
      setStream(null);
    };
  }, [side, isWanted, width, height, frameRate, losses]);
  return stream;
}

/** Returns which way the camera looks, if the browser knows. */
export function facing(stream: MediaStream | null): string | undefined {
  return stream?.getVideoTracks()[0]?.getSettings().facingMode;
}
