import {useEffect, useEffectEvent, useRef} from 'react';
import {type CardSide, useCardCapture} from '../../../identity';
import type {IdCard} from '../cardRead/useIdCard';

const MAX_FAILED_CHECKS = 6;

interface CardScanOptions {
  /** The folder for the photos of this registration. */
  photoFolder: string;
  /** True while the member sees this step. */
  isShown: boolean;
  /** True while a question covers the camera. */
  isPaused?: boolean;
  card: IdCard;
  /** Called when the card has been read, if the member is still on this step. */
  onRead: () => void;
  /** True if the member has chosen where she votes. New photos then leave the county as it is. */
  keepsCounty: boolean;
}

/**
 * Photographs both sides of the ID card and has them read. Photos and result last as long as the registration,
 * whichever step is shown.
 */
export function useCardScan({photoFolder, isShown, isPaused, card, onRead, keepsCounty}: CardScanOptions) {
  const {cardReader, isReading, readSource, error} = card;
  const capture = useCardCapture({photoFolder, isShown, isPaused, maxFailedChecks: MAX_FAILED_CHECKS});
  const {photos} = capture;

  const handleRead = async () => {
    if (!photos.front || !photos.back) return;
    if (await cardReader.read(photos.front, photos.back, capture.recentHit())) continueIfShown();
    else if (cardReader.store.getState().isUnreadable) capture.noteUnreadable(photos.front + photos.back);
  };
  // The member may have gone to another step by the time the read ends.
  const latest = useRef({isShown, onRead});
  latest.current = {isShown, onRead};
  const continueIfShown = () => latest.current.isShown && latest.current.onRead();

  const needsRead = isShown && !!photos.front && !!photos.back && !isReading && !readSource && !error;
  const startRead = useEffectEvent(handleRead);
  useEffect(() => {
    if (needsRead) void startRead();
  }, [needsRead]);

  return {
    ...capture,
    handleRead,
    retake: (side: CardSide) => {
      cardReader.reset(keepsCounty);
      capture.retake(side);
    },
    startOver: () => {
      cardReader.reset(keepsCounty);
      capture.startOver();
    },
  };
}

export type CardScan = ReturnType<typeof useCardScan>;
