import {type RefObject, useEffect, useEffectEvent} from 'react';
import {pauseAfterFailures} from '../backoff';
import {createWorkerClient} from '../workerCalls';
import type {QrTasks} from './qrCodes.worker';

const MS_BETWEEN_SCANS = 120;
/** A code that fills a quarter of the picture is still read at this width. */
const SCAN_WIDTH = 800;

const qrReader = createWorkerClient<QrTasks>(
  () => new Worker(new URL('./qrCodes.worker.ts', import.meta.url), {type: 'module'}),
);

/** Looks for QR codes in a playing preview and passes on the texts of all that are in view. */
export function useQrCodes(
  preview: RefObject<HTMLVideoElement | null>,
  isPlaying: boolean,
  onCodes?: (texts: string[]) => void,
): void {
  const isWanted = isPlaying && onCodes !== undefined;
  const tell = useEffectEvent((texts: string[]) => onCodes?.(texts));

  useEffect(() => {
    if (!isWanted) return;
    let isOver = false;
    const scan = async () => {
      const picture = await createImageBitmap(preview.current!, {resizeWidth: SCAN_WIDTH});
      const texts = await qrReader('readQrCodes', picture);
      if (texts.length && !isOver) tell(texts);
    };
    (async () => {
      for (let failures = 0; !isOver; ) {
        failures = await scan().then(
          () => 0,
          () => failures + 1,
        );
        await new Promise(resolve => setTimeout(resolve, MS_BETWEEN_SCANS + pauseAfterFailures(failures)));
      }
    })();
    return () => {
      isOver = true;
    };
  }, [isWanted, preview]);
}
