import {useFocusEffect, useNavigation} from '@react-navigation/native';
import {type RefObject, useCallback, useEffect, useRef, useState} from 'react';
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
import {type Grant, hasEnded, readGrant} from './grant';
import '../texts/recheck';

const NOTHING_CHECKED: CheckStates = {face: 'pending', lock: 'pending', id: 'pending'};
const BEFORE_LOCK_MS = 500;
const BEFORE_ID_MS = 400;

/**
 * Runs the face check and the screen lock, then opens the ID card check. Runs are numbered, so that a cancelled one
 * goes no further.
 */
export function useRecheck(electionId: string, cameraRef: RefObject<CameraHandle | null>) {
  const navigation = useNavigation();
  const inFront = useInFront();
  const {access, ask} = useCameraAccess('front');
  const [states, setStates] = useState(NOTHING_CHECKED);
  const [error, setError] = useState('');
  const [grant, setGrant] = useState<Grant | null>(null);
  const [isCameraOn, setIsCameraOn] = useState(false);
  const run = useRef(0);
  const isCapturing = useRef(false);

  const set = (check: Check, state: CheckState) => setStates(shown => ({...shown, [check]: state}));
  const fail = (check: Check, message: string) => {
    setError(message);
    set(check, 'failed');
  };
  useEffect(() => {
    const letGo = faceEngine.want();
    return () => {
      letGo();
      run.current += 1;
    };
  }, []);

  const startAnewIfEnded = useCallback(() => {
    if (!grant || !hasEnded(grant)) return false;
    run.current += 1;
    setGrant(null);
    setStates(NOTHING_CHECKED);
    setError(tr(areMarksKept(electionId) ? 'liveness.rv.again' : 'liveness.rv.expired'));
    return true;
  }, [grant, electionId]);
  useFocusEffect(useCallback(() => void startAnewIfEnded(), [startAnewIfEnded]));

  /** Goes on by itself after a moment. If the member has left the page by then, she goes on with the button. */
  const soon = (next: () => void, delay: number) => {
    const thisRun = run.current;
    setTimeout(() => thisRun === run.current && inFront() && next(), delay);
  };

  const startFace = async () => {
    if (access === 'missing') return setError(tr('liveness.rv.err.noCamera'));
    if (access !== 'allowed' && !(await allowCamera(ask))) {
      return setError(tr('liveness.rv.err.allowCamera'));
    }
    run.current += 1;
    isCapturing.current = false;
    setError('');
    setIsCameraOn(true);
  };

  const cancelFace = () => {
    run.current += 1;
    setIsCameraOn(false);
    set('face', 'pending');
  };

  // A camera that was allowed only once is asked for again when it opens, and may then be refused.
  const isRefused = isCameraOn && (access === 'askable' || access === 'blocked');
  useEffect(() => {
    if (!isRefused) return;
    cancelFace();
    setError(tr('liveness.rv.err.allowCamera'));
  }, [isRefused]);

  const takeFace = async () => {
    if (isCapturing.current) return;
    isCapturing.current = true;
    const thisRun = run.current;
    const isCancelled = () => thisRun !== run.current;
    const camera = cameraRef.current;
    set('face', 'checking');
    const photos: string[] = [];
    try {
      if (!camera) throw new Error(tr('liveness.rv.err.cameraClosed'));
      photos.push((await camera.takePhoto()).path);
      if (isCancelled()) return;
      setIsCameraOn(false);
      const {uri} = await resizeForUpload(photos[0]!, 1280, 85);
      photos.push(uri);
      if (isCancelled()) return;
      const given = readGrant(await apiClient.reAuthUpload(uri, electionId));
      if (isCancelled()) return;
      if (typeof given === 'string') return fail('face', given || tr('liveness.rv.err.noMatch'));
      setGrant(given);
      set('face', 'passed');
      soon(() => void confirmLock(given), BEFORE_LOCK_MS);
    } catch (failure) {
      if (isCancelled()) return;
      setIsCameraOn(false);
      fail('face', messageOf(failure, tr('liveness.rv.err.network')));
    } finally {
      if (!isCancelled()) isCapturing.current = false;
      new Set(photos).forEach(discardSnapshot);
    }
  };

  const openId = (given: Grant) =>
    navigation.navigate('ReVerifyDocument', {electionId, reAuthToken: given.token});

  const confirmLock = async (given: Grant) => {
    const thisRun = run.current;
    set('lock', 'checking');
    setError('');
    try {
      const hasLock = await ScreenLock.isAvailable();
      if (thisRun !== run.current) return;
      const isConfirmed = hasLock ? await ScreenLock.confirm() : null;
      if (thisRun !== run.current) return;
      if (isConfirmed === false) return fail('lock', tr('liveness.rv.err.lockCancelled'));
      set('lock', isConfirmed ? 'passed' : 'skipped');
      soon(() => openId(given), BEFORE_ID_MS);
    } catch {
      if (thisRun === run.current) fail('lock', tr('liveness.rv.err.lockFailed'));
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
    confirmLock: () => !startAnewIfEnded() && grant && void confirmLock(grant),
    openId: () => !startAnewIfEnded() && grant && openId(grant),
    tryAgain: (check: Check) => {
      setError('');
      set(check, 'pending');
    },
  };
}

export type Recheck = ReturnType<typeof useRecheck>;
