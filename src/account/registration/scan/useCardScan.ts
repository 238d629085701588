import {useEffect, useEffectEvent, useRef, useState} from 'react';
import {useT} from '../../../i18n';
import {discardSnapshot, prepareToRead, useCardFrames, useMrzProbe} from '../../../identity';
import {type CameraHandle, useCameraAccess} from '../../../platform/camera';
import type {CardSides} from '../cardRead/PhotoUploads';
import type {IdReadView} from '../cardRead/useIdRead';
import '../../texts/idScan';

export type CardSide = keyof CardSides;

const NO_PHOTOS: CardSides<string | null> = {front: null, back: null};
const SECONDS_TO_TURN_OVER = 5;
/** What the preview showed this shortly before the photo is still the same card. */
const HIT_GOOD_FOR_MS = 6000;
const FAILED_CHECKS = 6;

interface CardScanOptions {
  /** The step is the one that the member sees. */
  isShown: boolean;
  card: IdReadView;
  /** The card has been read, and the member is still waiting for it. */
  onRead: () => void;
  /** The card has been put away, and everything that was read from it. */
  onReset: () => void;
}

/**
 * Photographs both sides of the ID card and has them read. Everything that it holds lasts as long as the
 * registration, whichever step is shown.
 */
export function useCardScan({isShown, card, onRead, onReset}: CardScanOptions) {
  const {t} = useT();
  const {idRead, reading, readSource, error} = card;
  const {access, ask} = useCameraAccess('back', isShown);
  const cameraRef = useRef<CameraHandle>(null);
  const [side, setSide] = useState<CardSide>('front');
  const [photos, setPhotos] = useState(NO_PHOTOS);
  const [secondsToTurn, setSecondsToTurn] = useState(0);
  const [message, setMessage] = useState('');
  /** Another app has the camera; it's tried again and again. */
  const [isCameraTaken, setIsCameraTaken] = useState(false);
  // Each retake and each failed photo begins another run; a photo of an older one is thrown away.
  const [run, setRun] = useState(0);
  const newestRun = useRef(0);
  /** The run whose photo is being taken. */
  const taking = useRef<number | null>(null);

  // By far the most that a registration loads, so it begins while the member chooses whom to join.
  useEffect(prepareToRead, []);

  const isLive = isShown && access === 'allowed' && photos[side] === null;
  const beginAnew = () => {
    newestRun.current += 1;
    setRun(newestRun.current);
  };

  const capture = async () => {
    const camera = cameraRef.current;
    const own = newestRun.current;
    if (taking.current === own || photos[side]) return;
    // A phone call, say, has taken the camera away at the last moment.
    if (!camera) return beginAnew();
    taking.current = own;
    try {
      const {path} = await camera.takePhoto();
      if (own !== newestRun.current) return discardSnapshot(path);
      void idRead.prepare(path);
      setPhotos(current => ({...current, [side]: path}));
      setMessage('');
      if (side === 'front' && !photos.back) setSecondsToTurn(SECONDS_TO_TURN_OVER);
    } catch {
      if (own !== newestRun.current) return;
      beginAnew();
      setMessage(t('auth.reg.captureFailed'));
    } finally {
      if (taking.current === own) taking.current = null;
    }
  };

  const frames = useCardFrames({
    cameraRef,
    active: isLive,
    run: `${side} ${run}`,
    limit: FAILED_CHECKS,
    onSteady: capture,
  });
  const probe = useMrzProbe({
    cameraRef,
    active: isLive && side === 'back' && secondsToTurn === 0,
    onRead: capture,
  });

  useEffect(() => {
    if (!secondsToTurn) return;
    const timer = setTimeout(() => {
      if (secondsToTurn === 1) setSide('back');
      setSecondsToTurn(secondsToTurn - 1);
    }, 1000);
    return () => clearTimeout(timer);
  }, [secondsToTurn]);

  const handleRead = async () => {
    if (!photos.front || !photos.back) return setMessage(t('auth.reg.captureBoth'));
    setMessage('');
    if (await idRead.read(photos.front, photos.back, probe.recentHit(HIT_GOOD_FOR_MS))) tellRead();
  };
  // The step that counts is the one shown when the read ends.
  const latest = useRef({isShown, onRead});
  latest.current = {isShown, onRead};
  const tellRead = () => latest.current.isShown && latest.current.onRead();

  const awaitsRead = isShown && !!photos.front && !!photos.back && !reading && !readSource && !error;
  const startRead = useEffectEvent(handleRead);
  useEffect(() => {
    if (awaitsRead) void startRead();
  }, [awaitsRead]);

  const startOver = (left: typeof photos, shownSide: CardSide) => {
    idRead.reset();
    probe.forget();
    for (const taken of ['front', 'back'] as const) {
      if (photos[taken] && !left[taken]) idRead.discard(photos[taken]);
    }
    beginAnew();
    setPhotos(left);
    setSide(shownSide);
    setSecondsToTurn(0);
    setMessage('');
    onReset();
  };

  return {
    access,
    ask,
    cameraRef,
    side,
    photos,
    secondsToTurn,
    message,
    isLive,
    frame: frames.frame,
    isCapturing: frames.isSteady,
    isCheckDown: frames.down && !frames.isSteady,
    probeStatus: probe.status,
    capture,
    isCameraTaken,
    setIsCameraTaken,
    handleRead,
    /** Both sides can be looked at once there is a photo; one without a photo is photographed. */
    showSide: (wanted: CardSide) => {
      if (photos.front || photos.back) setSide(wanted);
    },
    scanBackNow: () => {
      setSecondsToTurn(0);
      setSide('back');
    },
    retake: (again: CardSide) => startOver({...photos, [again]: null}, again),
    startOver: () => startOver(NO_PHOTOS, 'front'),
  };
}

export type CardScan = ReturnType<typeof useCardScan>;
