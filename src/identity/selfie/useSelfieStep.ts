import {useNavigation} from '@react-navigation/native';
import {useEffect, useEffectEvent, useRef, useState} from 'react';
import {useFaceDetectorLoading} from '../../core/camera/useFaceDetectorLoading';
import {visionAvailable} from '../../core/camera/visionBridge';
import {nowIso} from '../../core/clock';
import {useRequest} from '../../core/requests/useRequest';
import {type CameraHandle, useCameraAccess} from '../../platform/camera';
import {useIsScreenVisible} from '../../platform/useIsScreenVisible';
import {faceEngine} from '../../platform/vision/faceEngine';
import {SELFIE_PHOTO} from '../cardRead/preparePhoto';
import {serverNextStep} from '../identitySteps';
import {updateInSession, useKYCStore} from '../kycStore';
import {dropPhoto, keepPhoto, preparedPhoto} from '../photos/identityPhotos';
import {sendUpload, withdrawUpload} from '../uploads/identityUploads';
import {recordStep} from '../verification/verificationService';
import {type FramingResult, useFraming} from './useFraming';

/** After this long without a photo, the member may take it herself. */
const BY_HAND_AFTER_MS = 8000;
const MOVE_ON_AFTER_MS = 900;

interface Selfie {
  photo: string;
  kind: 'auto' | 'manual';
}

const roundToThousandths = (share: number) => Math.round(share * 1000) / 1000;

/** Returns what the phone had checked before the photo. */
function phoneCheck(latestFrame: FramingResult | null) {
  const {member = null, card = null, faces = 0} = latestFrame?.framing ?? {};
  if (!latestFrame || !member || !card) {
    return {checked: visionAvailable ? 'not-confirmed-before-manual-photo' : 'unavailable'};
  }
  return {
    checked: 'face-and-card-photo-in-view',
    faces,
    memberFaceShare: roundToThousandths(member.width / latestFrame.imageWidth),
    cardFaceShare: roundToThousandths(card.width / latestFrame.imageWidth),
    steadyMs: latestFrame.steadyFor,
  };
}

/**
 * Runs the selfie step: takes and sends the photo, then opens the next step. While the member reads the help, neither
 * happens by itself.
 */
export function useSelfieStep(isHelpOpen: boolean) {
  const navigation = useNavigation();
  // The selfie belongs to the verification that was open when the member came to this screen.
  const [sessionId] = useState(() => useKYCStore.getState().sessionId);
  const front = useCameraAccess('front');
  const hasFront = front.access !== 'missing';
  const back = useCameraAccess('back', !hasFront);
  const {access, ask} = hasFront ? front : back;
  const isVisible = useIsScreenVisible();
  const cameraRef = useRef<CameraHandle>(null);
  const [selfie, setSelfie] = useState<Selfie | null>(null);
  const {busy: isTaking, failure, send, cancel} = useRequest();
  const [isMovingOn, setIsMovingOn] = useState(false);
  const [canTakeByHand, setCanTakeByHand] = useState(false);

  useEffect(() => faceEngine.want(), []);
  const loading = useFaceDetectorLoading();
  const isLooking = isVisible && access === 'allowed' && selfie === null;
  const {latestFrame, frameStats} = useFraming({
    cameraRef,
    active: isLooking && !isHelpOpen && !isTaking && visionAvailable && !loading,
    onReady: framing => capture('auto', framing),
  });

  useEffect(() => {
    if (!isLooking) return;
    const timer = setTimeout(() => setCanTakeByHand(true), visionAvailable ? BY_HAND_AFTER_MS : 0);
    return () => {
      clearTimeout(timer);
      setCanTakeByHand(false);
    };
  }, [isLooking]);

  function capture(kind: Selfie['kind'], framing: FramingResult | null) {
    if (selfie) return;
    void send(
      () => takeSelfie(kind, framing),
      uri => {
        updateInSession(sessionId, check => check.setSelfie(uri));
        setIsMovingOn(true);
      },
    );
  }

  /** Takes the photo and has it sent. Returns the address of its smaller copy. */
  async function takeSelfie(kind: Selfie['kind'], framing: FramingResult | null) {
    const startedAt = Date.now();
    const {since, count, ms} = frameStats.current;
    // Without a camera, this fails: another app may be using it.
    const {path} = await cameraRef.current!.takePhoto();
    const captureMs = Date.now() - startedAt;
    const photo = await keepPhoto(sessionId ?? 'no-session', path);
    setSelfie({photo, kind});
    const record = {
      capturedAt: nowIso(),
      capture: kind,
      phoneCheck: phoneCheck(framing),
      faceMatch: 'server-after-upload',
      upload: 'background',
      bytes: null,
      timings: {
        framingMs: startedAt - since,
        captureMs,
        framesAnalysed: count,
        avgDetectMs: count ? Math.round(ms / count) : 0,
      },
    };
    const preparing = preparedPhoto(photo, SELFIE_PHOTO);
    const sendRecord = async (signal: AbortSignal) => {
      const {bytes, ms: prepareMs} = await preparing;
      signal.throwIfAborted();
      const data = {...record, bytes, timings: {...record.timings, prepareMs}};
      await recordStep(sessionId!, 'selfie_with_id', data, serverNextStep('selfie_with_id'));
    };
    // Queue the photo and its record at once: the app may be closed while the photo is being shrunk, and a selfie that
    // arrived without its record would be asked for again.
    sendUpload({kind: 'selfie', sessionId, file: photo});
    sendUpload({kind: 'selfie-step', sessionId, data: record, send: sendRecord});
    return (await preparing).uri;
  }

  const proceed = () => {
    setIsMovingOn(false);
    if (navigation.isFocused()) navigation.navigate('Liveness');
  };
  const moveOn = useEffectEvent(proceed);
  useEffect(() => {
    if (!isMovingOn) return;
    if (!isVisible || isHelpOpen) return setIsMovingOn(false);
    const timer = setTimeout(moveOn, MOVE_ON_AFTER_MS);
    return () => clearTimeout(timer);
  }, [isMovingOn, isVisible, isHelpOpen]);

  return {
    access,
    ask,
    side: hasFront ? 'front' : 'back',
    cameraRef,
    sessionId,
    selfie,
    latestFrame,
    isLooking,
    isTaking,
    isMovingOn,
    failure,
    canTakeByHand,
    /** How much of the face detector is still to be loaded, as a text; null once it has loaded. */
    loading,
    takeByHand: () => capture('manual', null),
    retake: () => {
      if (isTaking) {
        withdrawUpload('selfie', sessionId);
        withdrawUpload('selfie-step', sessionId);
      }
      cancel();
      setIsMovingOn(false);
      setSelfie(null);
      if (selfie) dropPhoto(selfie.photo);
    },
    proceed,
  } as const;
}

export type SelfieStep = ReturnType<typeof useSelfieStep>;
