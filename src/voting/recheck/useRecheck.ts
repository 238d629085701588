import {useFocusEffect, useNavigation} from '@react-navigation/native';
import {type RefObject, useCallback, useEffect, useRef, useState} from 'react';
import {AppState} from 'react-native';
import {messageOf} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {allowCamera} from '../../core/camera/cameraPermission';
import {discardSnapshot, resizeForUpload} from '../../core/camera/visionBridge';
import {useInFront} from '../../core/navigation/useInFront';
import {tr} from '../../i18n';
import {type CameraHandle, useCameraAccess} from '../../platform/camera';
import {ScreenLock} from '../../platform/ScreenLock';
import {faceEngine} from '../../platform/vision/faceEngine';
import {areMarksKept} from '../ballot/keptMarks';
import type {Check, CheckState, CheckStates} from './checks';
import {acceptGrant, type Grant, hasExpired} from './grant';
import '../texts/recheck';

const NOTHING_CHECKED: CheckStates = {face: 'pending', lock: 'pending', id: 'pending'};
const BEFORE_LOCK_MS = 500;
const BEFORE_ID_MS = 400;

/**
 * Runs the face check and the screen lock, then opens the ID card check. Attempts are numbered, so that the response to
 * a cancelled one is ignored.
 */
export function useRecheck(electionId: string, cameraRef: RefObject<CameraHandle | null>) {
  const navigation = useNavigation();
  const inFront = useInFront();
  const {access, ask} = useCameraAccess('front');
  const [states, setStates] = useState(NOTHING_CHECKED);
  const [error, setError] = useState('');
  const [grant, setGrant] = useState<Grant | null>(null);
  const [isCameraOn, setIsCameraOn] = useState(false);
  const attempt = useRef(0);
  const isCapturing = useRef(false);

  const setCheck = (check: Check, state: CheckState) =>
    setStates(previous => ({...previous, [check]: state}));
  const fail = (check: Check, message: string) => {
    setError(message);
    setCheck(check, 'failed');
  };
  useEffect(() => {
    const release = faceEngine.want();
    return () => {
      release();
      attempt.current += 1;
    };
  }, []);

  const restartIfExpired = useCallback(() => {
    if (!grant || !hasExpired(grant.token)) return false;
    attempt.current += 1;
    setGrant(null);
    setStates(NOTHING_CHECKED);
    setError(tr(areMarksKept(electionId) ? 'liveness.rv.again' : 'liveness.rv.expired'));
    return true;
  }, [grant, electionId]);
  useFocusEffect(useCallback(() => void restartIfExpired(), [restartIfExpired]));

  /** Starts the next check after a moment. If the member has left the page by then, she starts it with the button. */
  const continueSoon = (next: () => void, delay: number) => {
    const thisAttempt = attempt.current;
    setTimeout(() => thisAttempt === attempt.current && inFront() && next(), delay);
  };

  const startFace = async () => {
    if (access === 'missing') return setError(tr('liveness.rv.err.noCamera'));
    if (access !== 'allowed' && !(await allowCamera(ask))) {
      return setError(tr('liveness.rv.err.allowCamera'));
    }
    attempt.current += 1;
    isCapturing.current = false;
    setError('');
    setIsCameraOn(true);
  };

  const cancelFace = () => {
    attempt.current += 1;
    setIsCameraOn(false);
    setCheck('face', 'pending');
  };

  // If the member has allowed the camera only once, the browser asks her again when it opens. She may then refuse.
  const isRefused = isCameraOn && (access === 'askable' || access === 'blocked');
  useEffect(() => {
    if (!isRefused) return;
    cancelFace();
    setError(tr('liveness.rv.err.allowCamera'));
  }, [isRefused]);

  const takeFace = async () => {
    if (isCapturing.current) return;
    isCapturing.current = true;
    const thisAttempt = attempt.current;
    const isCancelled = () => thisAttempt !== attempt.current;
    const camera = cameraRef.current;
    setCheck('face', 'checking');
    const photos: string[] = [];
    try {
      if (!camera) throw new Error(tr('liveness.rv.err.cameraClosed'));
      photos.push((await camera.takePhoto()).path);
      if (isCancelled()) return;
      setIsCameraOn(false);
      const {uri} = await resizeForUpload(photos[0]!, 1280, 85);
      photos.push(uri);
      if (isCancelled()) return;
      const newGrant = acceptGrant(await apiClient.reAuthUpload(uri, electionId));
      if (isCancelled()) return;
      if (typeof newGrant === 'string') return fail('face', newGrant || tr('liveness.rv.err.noMatch'));
      setGrant(newGrant);
      setCheck('face', 'passed');
      continueSoon(() => void confirmLock(newGrant), BEFORE_LOCK_MS);
    } catch (failure) {
      if (isCancelled()) return;
      setIsCameraOn(false);
      fail('face', messageOf(failure, tr('liveness.rv.err.network')));
    } finally {
      if (!isCancelled()) isCapturing.current = false;
      new Set(photos).forEach(discardSnapshot);
    }
  };

  const openId = (validGrant: Grant) =>
    navigation.navigate('ReVerifyDocument', {electionId, reAuthToken: validGrant.token});

  const confirmLock = async (validGrant: Grant) => {
    const thisAttempt = attempt.current;
    setCheck('lock', 'checking');
    setError('');
    try {
      const hasLock = await ScreenLock.isAvailable();
      if (thisAttempt !== attempt.current) return;
      // While another app is in front, the browser refuses to ask for the screen lock, and the member would read that she
      // has cancelled it. The page's button asks for it when she returns.
      if (hasLock && AppState.currentState !== 'active') return setCheck('lock', 'pending');
      const isConfirmed = hasLock ? await ScreenLock.confirm() : null;
      if (thisAttempt !== attempt.current) return;
      if (isConfirmed === false) return fail('lock', tr('liveness.rv.err.lockCancelled'));
      setCheck('lock', isConfirmed ? 'passed' : 'skipped');
      continueSoon(() => openId(validGrant), BEFORE_ID_MS);
    } catch {
      if (thisAttempt === attempt.current) fail('lock', tr('liveness.rv.err.lockFailed'));
    }
  };

  return {
    states,
    error,
    minutes: grant?.minutes ?? 0,
    isCameraOn,
    startFace,
    cancelFace,
    takeFace,
    confirmLock: () => !restartIfExpired() && grant && void confirmLock(grant),
    openId: () => !restartIfExpired() && grant && openId(grant),
    tryAgain: (check: Check) => {
      setError('');
      setCheck(check, 'pending');
    },
  };
}

export type Recheck = ReturnType<typeof useRecheck>;
