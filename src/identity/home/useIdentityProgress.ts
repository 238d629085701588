import {useNavigation} from '@react-navigation/native';
import {useCallback, useEffect, useRef, useState} from 'react';
import {messageOf} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {isFinalRefusal} from '../../core/api/finalRefusal';
import {useTryAgain} from '../../core/asking/useAskAgain';
import {useKept} from '../../core/asking/useKept';
import {now} from '../../core/clock';
import {isStillTheirs, whoseWork} from '../../core/session/WorkOwner';
import {keepAnswer} from '../../core/storage/keptAnswers';
import {useInFront} from '../../core/ways/useInFront';
import {within} from '../../core/within';
import {tr} from '../../i18n';
import {useKYCStore} from '../kycStore';
import '../texts/home';
import {isUsable, normaliseSession, submissionState} from '../verification/VerificationSession';
import {fetchProgress} from '../verification/verificationService';
import {type IdentityProgress, keptProgress, progressToKeep, readProgress} from './IdentityProgress';

const KEPT = 'identityProgress';
const DAY_MS = 86_400_000;
/** So long a step waits for the server before it goes by what was kept on the phone. */
const PATIENCE_MS = 3000;

/** Whether the store's session is one that the member can go on with, as far as this progress can tell. */
function holdsTheSession({latestSession}: IdentityProgress) {
  const {sessionId} = useKYCStore.getState();
  return latestSession !== null && latestSession.id === sessionId && isUsable(latestSession, now());
}

/**
 * The progress of the member's identity check, and the session that her steps need. A step begins with what the
 * server has told since the app started or, where it doesn't answer, with what it told within a day: the phone may
 * still hold the session of another day.
 */
export function useIdentityProgress() {
  const navigation = useNavigation();
  const inFront = useInFront();
  const [message, setMessage] = useState('');
  const [owner] = useState(whoseWork);
  const [starting, setStarting] = useState(false);
  /** As it was last read or begun; nothing before the first read. */
  const read = useRef<IdentityProgress>(undefined);
  /** Rises with each read that begins and each change; `readAt` is that of `read`. */
  const count = useRef(0);
  const readAt = useRef(0);
  const reading = useRef<Promise<void>>(undefined);
  /** Something has changed since the read that is under way began, so that its answer won't count. */
  const isOvertaken = useRef(false);
  /** Why the last read gave nothing. */
  const failure = useRef<unknown>(undefined);
  const underWay = useRef<Promise<IdentityProgress | null>>(undefined);

  const remote = useKept(
    KEPT,
    async () => {
      failure.current = undefined;
      const begunAt = ++count.current;
      try {
        const answer = await readProgress();
        // Overtaken: steps may have been done since.
        if (read.current && begunAt < readAt.current) return read.current;
        readAt.current = begunAt;
        read.current = answer;
        return answer;
      } catch (error) {
        failure.current = error;
        throw error;
      }
    },
    keptProgress,
    progressToKeep,
  );
  const {reload: load, update} = remote;
  // Not with `reload`: she may be reading a message.
  useTryAgain(remote.error, load);
  const reload = useCallback(() => {
    // It was about how things stood before.
    setMessage('');
    const readUntilItCounts = async () => {
      do {
        isOvertaken.current = false;
        await load();
      } while (isOvertaken.current && reading.current === mine);
      if (reading.current === mine) reading.current = undefined;
    };
    const mine = readUntilItCounts();
    reading.current = mine;
    return mine;
  }, [load]);

  const setProgress = useCallback(
    (changes: Partial<IdentityProgress>, at = ++count.current) => {
      // Above an officer's own page her tablet may check a member.
      if (!isStillTheirs(owner) || at < readAt.current) return;
      if (read.current) {
        readAt.current = at;
        read.current = {...read.current, ...changes};
        void keepAnswer(KEPT, progressToKeep(read.current));
      }
      isOvertaken.current = true;
      update(known => ({...known, ...changes}));
    },
    [owner, update],
  );

  // The page that sends the session lies over this one, and is the first to hear what becomes of it.
  useEffect(
    () =>
      useKYCStore.subscribe(({verificationResult: latestSession}, before) => {
        if (!latestSession || latestSession === before.verificationResult) return;
        // It says nothing of the steps: those that are being asked for still count.
        setProgress({latestSession}, readAt.current);
      }),
    [setProgress],
  );

  /** Reads only the steps anew, without a word when that fails. */
  const refreshSteps = useCallback(async () => {
    const {sessionId} = useKYCStore.getState();
    if (!sessionId) return;
    const askedAt = ++count.current;
    const {completedSteps, idPhotos} = await fetchProgress(sessionId);
    if (useKYCStore.getState().sessionId === sessionId) setProgress({completedSteps, idPhotos}, askedAt);
  }, [setProgress]);

  async function startSession(): Promise<IdentityProgress | null> {
    const owner = whoseWork();
    const session = normaliseSession(await apiClient.createVerificationSession('ENHANCED'));
    if (!session) throw new Error(tr('kyc.home.err.noSession'));
    if (!isStillTheirs(owner)) return null;
    const store = useKYCStore.getState();
    store.setSessionId(session.id);
    store.setStep(2);
    const begun = {latestSession: session, completedSteps: session.completedSteps, idPhotos: null};
    read.current = begun;
    setProgress(begun);
    if (submissionState(session) === 'notSent') return begun;
    // Sent already, from another phone for example.
    store.setVerificationResult(session);
    if (inFront()) navigation.navigate('KYCResult');
    return null;
  }

  /** What the server told in an earlier run of the app, if that still counts. */
  function keptToday() {
    const {data, keptAt} = remote;
    return data && keptAt !== null && now() - keptAt < DAY_MS && holdsTheSession(data) ? data : null;
  }

  async function findSession(): Promise<IdentityProgress | null> {
    const isRead = () =>
      read.current && (useKYCStore.getState().sessionId === null || holdsTheSession(read.current));
    if (!isRead()) {
      const kept = keptToday();
      const answer = reading.current ?? reload();
      await (kept ? within(PATIENCE_MS, answer, undefined) : answer);
      if (kept && !read.current && !isFinalRefusal(failure.current)) return kept;
    }
    if (!isRead()) throw failure.current;
    return useKYCStore.getState().sessionId ? read.current! : startSession();
  }

  /**
   * How things stand in the session that a step belongs to, which is begun if there is none; null when the step
   * can't begin.
   */
  function ensureSession() {
    const find = async () => {
      setStarting(true);
      setMessage('');
      try {
        return await findSession();
      } catch (error) {
        setMessage(messageOf(error, tr('kyc.home.err.createSession')));
        return null;
      } finally {
        setStarting(false);
        underWay.current = undefined;
      }
    };
    underWay.current ??= find();
    return underWay.current;
  }

  return {
    ...remote,
    reload,
    refreshSteps,
    setProgress,
    ensureSession,
    starting,
    message,
    setMessage,
  };
}
