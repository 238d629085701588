import {useEffect, useRef, useState} from 'react';
import {discardSnapshot, prepareToRead} from '../../core/camera/visionBridge';
import {type CameraHandle, useCameraAccess} from '../../platform/camera';
import {useIsScreenVisible} from '../../platform/useIsScreenVisible';
import {useMrzProbe} from '../cardRead/useMrzProbe';
import {dropPhoto, keepPhoto, preparedPhoto} from '../photos/identityPhotos';
import {framesNeeded as usualFrames} from './cardFrames';
import {useCardAnnouncements} from './useCardAnnouncements';
import {useCardFrames} from './useCardFrames';

/** One value for each side of a card. */
export interface CardSides<Of = string> {
  front: Of;
  back: Of;
}
export type CardSide = keyof CardSides;
/** The address of each side's photo, null until it is taken. A new photo always has a new address. */
export type CardPhotos = CardSides<string | null>;

const NO_PHOTOS: CardPhotos = {front: null, back: null};
const SECONDS_TO_TURN_OVER = 5;
/** Code lines that the preview showed this shortly before the photo belong to the same card. */
const SAME_CARD_MS = 6000;
const UNREADABLE_LIMIT = 2;

export interface CardCaptureOptions {
  /** What the photos belong to: a verification session's id, or a name that the screen chooses. */
  check: string;
  /** False while the screen shows another of its steps. Photos already taken are kept. */
  isShown?: boolean;
  /** Decides how many good frames in a row are needed for the photo; see `cardFrames.ts`. */
  framesNeeded?: typeof usualFrames;
  /** After this many live checks in a row without an answer, the member may take the photo herself. */
  failedChecks?: number;
  /** Called when a photo is taken; `framingMs` is how long the camera had looked for this side. */
  onPhoto?: (side: CardSide, photo: string, framingMs: number) => void;
  /** Called when a photo is removed so that a new one can be taken. */
  onPutAway?: (side: CardSide) => void;
}

/**
 * Photographs both sides of an ID card automatically, the front first. Handles turning the card over, retakes
 * and photos that come too late; reading the photos is the screen's business.
 */
export function useCardCapture({
  check,
  isShown = true,
  framesNeeded = usualFrames,
  failedChecks,
  onPhoto,
  onPutAway,
}: CardCaptureOptions) {
  const {access, ask} = useCameraAccess('back', isShown);
  const isSeen = useIsScreenVisible();
  const cameraRef = useRef<CameraHandle>(null);
  const [side, setSide] = useState<CardSide>('front');
  const [photos, setPhotos] = useState(NO_PHOTOS);
  const [secondsToTurn, setSecondsToTurn] = useState(0);
  const [failure, setFailure] = useState<unknown>(null);
  const [unreadable, setUnreadable] = useState<readonly string[]>([]);
  // Each retake and each failed photo starts a new run. A photo from an earlier run is deleted when it arrives.
  const [run, setRun] = useState(0);
  const newestRun = useRef(0);
  /** The run whose photo is being taken. */
  const taking = useRef<number | null>(null);
  const framingSince = useRef(0);

  // Start before the camera does: the text recognition is by far the largest download for a first card.
  useEffect(prepareToRead, []);
  // A photo that arrives after the unmount is deleted: nobody would use it.
  const isOpen = useRef(true);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);

  const isLive = isShown && isSeen && access === 'allowed' && photos[side] === null;
  const isFraming = isLive && secondsToTurn === 0;
  useEffect(() => {
    if (isFraming) framingSince.current = Date.now();
  }, [isFraming, side, run]);

  const beginAnew = () => {
    newestRun.current += 1;
    setRun(newestRun.current);
  };

  const capture = async () => {
    const camera = cameraRef.current;
    const ownRun = newestRun.current;
    const isTooLate = () => ownRun !== newestRun.current || !isOpen.current;
    if (taking.current === ownRun || photos[side]) return;
    // The camera may be gone at the last moment, for example because of a phone call.
    if (!camera) return beginAnew();
    taking.current = ownRun;
    const framingMs = Date.now() - framingSince.current;
    try {
      const {path} = await camera.takePhoto();
      if (isTooLate()) return discardSnapshot(path);
      const photo = await keepPhoto(check, path);
      if (isTooLate()) return dropPhoto(photo);
      void preparedPhoto(photo);
      setPhotos(current => ({...current, [side]: photo}));
      setFailure(null);
      if (side === 'front' && !photos.back) setSecondsToTurn(SECONDS_TO_TURN_OVER);
      onPhoto?.(side, photo, framingMs);
    } catch (error) {
      if (isTooLate()) return;
      beginAnew();
      setFailure(error);
    } finally {
      if (taking.current === ownRun) taking.current = null;
    }
  };

  const frames = useCardFrames({
    cameraRef,
    active: isLive,
    run: `${side} ${run}`,
    limit: failedChecks,
    framesNeeded,
    onSteady: capture,
  });
  const probe = useMrzProbe({cameraRef, active: isFraming && side === 'back', onRead: capture});
  useCardAnnouncements({side, photos, isFraming, frame: frames.frame, secondsToTurn});

  useEffect(() => {
    if (!secondsToTurn) return;
    const timer = setTimeout(() => {
      if (secondsToTurn === 1) setSide('back');
      setSecondsToTurn(secondsToTurn - 1);
    }, 1000);
    return () => clearTimeout(timer);
  }, [secondsToTurn]);

  useEffect(() => {
    if (!photos.front && !photos.back) setSide('front');
  }, [photos]);

  const putAway = (...sides: [CardSide, ...CardSide[]]) => {
    probe.forget();
    for (const taken of sides) {
      if (!photos[taken]) continue;
      onPutAway?.(taken);
      dropPhoto(photos[taken]);
    }
    beginAnew();
    // With `photos` instead of `current`, a second refusal before the next re-render would bring back the
    // first photo.
    setPhotos(current => ({...current, ...Object.fromEntries(sides.map(taken => [taken, null]))}));
    setSide(sides[0]);
    setSecondsToTurn(0);
    setFailure(null);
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
    /** True after several unreadable photos. One more photo won't help then: offer `RetakePhotos`. */
    needsNewPhotos: unreadable.length >= UNREADABLE_LIMIT,
    /** Above 0 while the member turns her card over. */
    secondsToTurn,

    /** The live check's latest answer about the side in view; null before the first one. */
    frame: frames.frame,
    steadiness: frames.steadiness,
    /** True just before the photo is taken. */
    isCapturing: frames.isSteady,
    /** Whether the phone sees the code lines on the back, and has read them. */
    probeStatus: probe.status,
    recentHit: () => probe.recentHit(SAME_CARD_MS),
    /**
     * Why the member may take the photo herself: the live check is down, or keeps refusing her card.
     * Otherwise null.
     */
    byHand: frames.isSteady ? null : frames.down ? 'down' : frames.isRefused ? 'refused' : null,

    capture,
    /** Shows a side once there is any photo. For a side without a photo, the camera opens. */
    showSide: (wanted: CardSide) => {
      if (photos.front || photos.back) setSide(wanted);
    },
    /** Cancels the automatic turn to the back: the side in view stays until the member switches. */
    stayOnSide: () => setSecondsToTurn(0),
    scanBackNow: () => {
      setSecondsToTurn(0);
      setSide('back');
    },
    retake: (again: CardSide) => putAway(again),
    startOver: () => {
      setUnreadable([]);
      putAway('front', 'back');
    },
  } as const;
}

export type CardCapture = ReturnType<typeof useCardCapture>;
