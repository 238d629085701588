import {useEffect, useEffectEvent, useRef} from 'react';
import {type CardSide, useCardCapture} from '../../../identity';
import type {IdReadView} from '../cardRead/useIdRead';

const FAILED_CHECKS = 6;

interface CardScanOptions {
  /** The name under which the photos of this registration are kept. */
  check: string;
  /** True while the member sees this step. */
  isShown: boolean;
  card: IdReadView;
  /** Called when the card has been read, if the member is still on this step. */
  onRead: () => void;
  /** Called when everything that was read from the card is discarded. */
  onReset: () => void;
}

/**
 * Photographs both sides of the ID card and has them read. Photos and result last as long as the registration,
 * whichever step is shown.
 */
export function useCardScan({check, isShown, card, onRead, onReset}: CardScanOptions) {
  const {idRead, reading, readSource, error} = card;
  const capture = useCardCapture({check, isShown, failedChecks: FAILED_CHECKS});
  const {photos} = capture;

  const handleRead = async () => {
    if (!photos.front || !photos.back) return;
    if (await idRead.read(photos.front, photos.back, capture.recentHit())) tellRead();
    else if (idRead.store.getState().isUnreadable) capture.noteUnreadable(photos.front + photos.back);
  };
  // The member may have gone to another step by the time the read ends.
  const latest = useRef({isShown, onRead});
  latest.current = {isShown, onRead};
  const tellRead = () => latest.current.isShown && latest.current.onRead();

  const awaitsRead = isShown && !!photos.front && !!photos.back && !reading && !readSource && !error;
  const startRead = useEffectEvent(handleRead);
  useEffect(() => {
    if (awaitsRead) void startRead();
  }, [awaitsRead]);

  const forgetRead = () => {
    idRead.reset();
    onReset();
  };
  return {
    ...capture,
    handleRead,
    retake: (again: CardSide) => {
      forgetRead();
      capture.retake(again);
    },
    startOver: () => {
      forgetRead();
      capture.startOver();
    },
  };
}

export type CardScan = ReturnType<typeof useCardScan>;
