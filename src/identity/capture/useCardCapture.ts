import {useEffect, useRef, useState} from 'react';
import {discardSnapshot, prepareToRead} from '../../core/camera/visionBridge';
import {type CameraHandle, useCameraAccess} from '../../platform/camera';
import {useIsSeen} from '../../platform/useIsSeen';
import {useMrzProbe} from '../cardRead/useMrzProbe';
import {dropPhoto, keepPhoto, preparedPhoto} from '../photos/identityPhotos';
import {framesNeeded as usualFrames} from './cardFrames';
import {useCardAloud} from './useCardAloud';
import {useCardFrames} from './useCardFrames';

/** Something for each side of a card. */
export interface CardSides<Of = string> {
  front: Of;
  back: Of;
}
export type CardSide = keyof CardSides;
/** The addresses of the photos, as far as they are taken. A new photo always has a new address. */
export type CardPhotos = CardSides<string | null>;

const NO_PHOTOS: CardPhotos = {front: null, back: null};
const SECONDS_TO_TURN_OVER = 5;
/** What the preview showed this shortly before the photo is still the same card. */
const HIT_GOOD_FOR_MS = 6000;
const HOPELESS_AFTER = 2;

export interface CardCaptureOptions {
  /** What the photos are taken for: a verification session's id, or a name of the screen's own. */
  check: string;
  /** False while another step of the same screen is shown. What is photographed stays. */
  isShown?: boolean;
  /** How many good frames in a row take the photo; see `cardFrames.ts`. */
  framesNeeded?: typeof usualFrames;
  /** After so many live checks in a row without an answer the member may take the photo herself. */
  failedChecks?: number;
  /** A photo was taken, so many milliseconds after the camera began to look for this side. */
  onPhoto?: (side: CardSide, photo: string, framingMs: number) => void;
  /** A photo was put away, to take another one. */
  onPutAway?: (side: CardSide) => void;
}

/**
 * Photographs both sides of an ID card, one after the other, each by itself. It owns the sides, turning the card
 * over, retakes and photos that come too late; what the photos are read for is the screen's business.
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
  const isSeen = useIsSeen();
  const cameraRef = useRef<CameraHandle>(null);
  const [side, setSide] = useState<CardSide>('front');
  const [photos, setPhotos] = useState(NO_PHOTOS);
  const [secondsToTurn, setSecondsToTurn] = useState(0);
  const [failure, setFailure] = useState<unknown>(null);
  const [unreadable, setUnreadable] = useState<readonly string[]>([]);
  // Each retake and each failed photo begins another run; a photo of an older one is thrown away.
  const [run, setRun] = useState(0);
  const newestRun = useRef(0);
  /** The run whose photo is being taken. */
  const taking = useRef<number | null>(null);
  const framingSince = useRef(0);

  // By far the most that a first card loads, so it begins before the camera does.
  useEffect(prepareToRead, []);
  // A photo that is still being taken when the screen closes belongs to nobody.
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
    const own = newestRun.current;
    const isTooLate = () => own !== newestRun.current || !isOpen.current;
    if (taking.current === own || photos[side]) return;
    // A phone call, say, has taken the camera away at the last moment.
    if (!camera) return beginAnew();
    taking.current = own;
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
      if (taking.current === own) taking.current = null;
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
  useCardAloud({side, photos, isFraming, frame: frames.frame, secondsToTurn});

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
    // Both may be refused before the page is drawn anew.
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
    /** The last photo could not be taken. */
    failure,
    /** Nobody could read this photo. Told twice of the same one, it counts once. */
    noteUnreadable: (photo: string) => setUnreadable(known => [...new Set([...known, photo])]),
    /** After a few such photos another one alone won't help: offer `TakeAnew`. */
    needsNewPhotos: unreadable.length >= HOPELESS_AFTER,
    /** While this is above 0 the member turns her card over. */
    secondsToTurn,

    /** What the live check says of the side in view, once it has said something. */
    frame: frames.frame,
    steadiness: frames.steadiness,
    /** The photo is about to be taken. */
    isCapturing: frames.isSteady,
    /** What the phone sees of the code lines on the back. */
    probeStatus: probe.status,
    recentHit: () => probe.recentHit(HIT_GOOD_FOR_MS),
    /** Why the member may take the photo herself: the live check is down, or refuses her card for long. */
    byHand: frames.isSteady ? null : frames.down ? 'down' : frames.isRefused ? 'refused' : null,

    capture,
    /** Both sides can be looked at once there is a photo; one without a photo is photographed. */
    showSide: (wanted: CardSide) => {
      if (photos.front || photos.back) setSide(wanted);
    },
    /** What is in view stays there, until the member turns to the other side herself. */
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
