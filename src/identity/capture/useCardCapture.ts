import {useEffect, useRef, useState} from 'react';
import {preloadTextRecognition} from '../../core/camera/visionBridge';
import {type CameraHandle, useCameraAccess} from '../../platform/camera';
import {useIsScreenVisible} from '../../platform/useIsScreenVisible';
import {useMrzProbe} from '../cardRead/useMrzProbe';
import {dropPhoto} from '../photos/identityPhotos';
import {framesNeeded as usualFrames} from './cardFrames';
import {
  addPhoto,
  type CardSide,
  countDown,
  holdSide,
  leaveCamera,
  NO_PHOTOS,
  removePhotos,
  SECONDS_TO_TURN_OVER,
  showSide,
  stopCountdown,
  turnToBack,
} from './cardSides';
import {useCardAnnouncements} from './useCardAnnouncements';
import {useCardFrames} from './useCardFrames';
import {useCardPhoto} from './useCardPhoto';

/** Code lines that were read from the preview belong to the photographed card if they are no older than this. */
const SAME_CARD_MS = 6000;
const UNREADABLE_LIMIT = 2;

export interface CardCaptureOptions {
  /** Where the photos are kept: a verification session's id, or a name that the screen chooses. */
  photoFolder: string;
  /** False while the screen shows another of its steps. Photos already taken are kept. */
  isShown?: boolean;
  /**
   * True while the help covers the camera. Otherwise, the front would be photographed while the member reads, and then
   * once more as the back, because she doesn't see that she must turn the card.
   */
  isPaused?: boolean;
  /** Decides how many good frames in a row are needed for the photo; see `cardFrames.ts`. */
  framesNeeded?: typeof usualFrames;
  /** After this many live checks in a row without an answer, the member may take the photo herself. */
  maxFailedChecks?: number;
  /** Called when a photo is taken; `framingMs` is how long the camera had looked for this side. */
  onPhoto?: (side: CardSide, photo: string, framingMs: number) => void;
  /** Called when a photo is removed so that a new one can be taken. */
  onPhotoRemoved?: (side: CardSide) => void;
}

/**
 * Photographs both sides of an ID card automatically, the front first. Handles turning the card over, retakes
 * and photos that come too late. It doesn't read the photos; the screen does that.
 */
export function useCardCapture({
  photoFolder,
  isShown = true,
  isPaused = false,
  framesNeeded = usualFrames,
  maxFailedChecks,
  onPhoto,
  onPhotoRemoved,
}: CardCaptureOptions) {
  const {access, ask} = useCameraAccess('back', isShown);
  const isVisible = useIsScreenVisible();
  const cameraRef = useRef<CameraHandle>(null);
  const [state, setState] = useState(NO_PHOTOS);
  const {side, photos, secondsToTurn, heldSide} = state;
  const [unreadable, setUnreadable] = useState<readonly string[]>([]);
  const {attempt, failure, take, cancel} = useCardPhoto(cameraRef, photoFolder);
  const framingSince = useRef(0);

  // Load the text recognition before the camera starts: it is by far the largest download when a first card is read.
  useEffect(() => void preloadTextRecognition(), []);

  const isLive = isShown && isVisible && access === 'allowed' && photos[side] === null;
  /** True while the camera looks for the card, but not while the member turns it over. */
  const isFraming = isLive && !isPaused && secondsToTurn === 0;
  useEffect(() => {
    if (isFraming) framingSince.current = Date.now();
  }, [isFraming, side, attempt]);

  useEffect(() => {
    if (!isVisible) setState(leaveCamera);
  }, [isVisible]);
  /** True while the camera waits because the member may have to turn her card first. */
  const isWaitingForTurn = isFraming && heldSide !== side;
  useEffect(() => {
    if (!isWaitingForTurn) return;
    const timer = setTimeout(() => setState(holdSide), 1000 * SECONDS_TO_TURN_OVER);
    return () => clearTimeout(timer);
  }, [isWaitingForTurn]);

  const capture = async () => {
    if (photos[side]) return;
    const framingMs = Date.now() - framingSince.current;
    await take(photo => {
      setState(current => addPhoto(current, side, photo));
      onPhoto?.(side, photo, framingMs);
    });
  };

  const frames = useCardFrames({
    cameraRef,
    active: isFraming && !isWaitingForTurn,
    attempt: `${side} ${attempt}`,
    maxFailedChecks,
    framesNeeded,
    onSteady: capture,
  });
  const probe = useMrzProbe({cameraRef, active: isFraming && side === 'back', onRead: capture});
  const {frameCheck} = frames;
  useCardAnnouncements({side, photos, isFraming, isWaitingForTurn, frameCheck, secondsToTurn});

  // The member turns her card only while she is told to. After a call, the front would be photographed as the back.
  const isTurning = secondsToTurn > 0 && isShown && isVisible && !isPaused;
  useEffect(() => {
    if (!isTurning) return;
    const timer = setTimeout(() => setState(countDown), 1000);
    return () => clearTimeout(timer);
  }, [isTurning, secondsToTurn]);

  const retake = (...sides: [CardSide, ...CardSide[]]) => {
    probe.forget();
    for (const taken of sides) {
      if (!photos[taken]) continue;
      onPhotoRemoved?.(taken);
      dropPhoto(photos[taken]);
    }
    cancel();
    setState(current => removePhotos(current, sides));
  };

  return {
    access,
    ask,
    cameraRef,
    isLive,

    side,
    photos,
    /** The error, if the last photo couldn't be taken. */
    failure,
    /** Reports that a photo couldn't be read. Reporting the same photo twice counts once. */
    noteUnreadable: (photo: string) => setUnreadable(known => [...new Set([...known, photo])]),
    /** True after two unreadable photos. Then show `RetakePhotos`, which starts over with both sides. */
    needsNewPhotos: unreadable.length >= UNREADABLE_LIMIT,
    /** Above 0 while the member turns her card over. */
    secondsToTurn,
    isWaitingForTurn,

    /** The live check's latest answer about the side in view; null before the first one. */
    frameCheck,
    steadiness: frames.steadiness,
    /** True once enough good frames have been seen, until the photo is taken or has failed. */
    isCapturing: frames.isSteady,
    /** How far the phone is with reading the code lines on the back. */
    probeStatus: probe.status,
    /** Returns what the phone has just read from the preview; null if there is nothing, or it is too old. */
    recentHit: () => probe.recentHit(SAME_CARD_MS),
    /**
     * Why the member may take the photo herself: the live check is down, or keeps refusing her card.
     * Otherwise null.
     */
    manualPhotoReason: frames.isSteady ? null : frames.down ? 'down' : frames.isRefused ? 'refused' : null,

    capture,
    /** Shows a side once there is any photo. For a side without a photo, the camera opens. */
    showSide: (wanted: CardSide) => setState(current => showSide(current, wanted)),
    /** Cancels the automatic turn to the back: the side in view stays until the member switches. */
    stayOnSide: () => setState(stopCountdown),
    scanBackNow: () => setState(turnToBack),
    retake: (again: CardSide) => retake(again),
    startOver: () => {
      setUnreadable([]);
      retake('front', 'back');
    },
  } as const;
}

export type CardCapture = ReturnType<typeof useCardCapture>;
