import {useNavigation} from '@react-navigation/native';
import {useCallback, useEffect, useRef, useState} from 'react';
import {messageOf} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {isFinalRefusal} from '../../core/api/finalRefusal';
import {now} from '../../core/clock';
import {useInFront} from '../../core/navigation/useInFront';
import {useCachedRemote} from '../../core/requests/useCachedRemote';
import {useRetryOnError} from '../../core/requests/useRetryWhile';
import {currentOwner, isCurrentOwner} from '../../core/session/WorkOwner';
import {cacheAnswer} from '../../core/storage/cachedAnswers';
import {withTimeout} from '../../core/withTimeout';
import {tr} from '../../i18n';
import {useKYCStore} from '../kycStore';
import '../texts/home';
import {canBeContinued, normaliseSession, submissionState} from '../verification/VerificationSession';
import {fetchProgress} from '../verification/verificationService';
import {type IdentityProgress, loadProgress, progressToCache, readProgress} from './IdentityProgress';

const CACHE_NAME = 'identityProgress';
const DAY_MS = 86_400_000;
/** How long a step waits for the server before it uses the progress stored on the phone. */
const WAIT_FOR_SERVER_MS = 3000;

/** Returns whether this progress is about the session in the store, and the member can still continue that session. */
function isOfCurrentSession({latestSession}: IdentityProgress) {
  const {sessionId} = useKYCStore.getState();
  return latestSession !== null && latestSession.id === sessionId && canBeContinued(latestSession, now());
}

/**
 * Returns the progress of the member's identity check, and finds or begins the session that a step needs. If the server
 * doesn't respond, a step uses the progress cached within the last day: an older session may have expired.
 */
export function useIdentityProgress() {
  const navigation = useNavigation();
  const inFront = useInFront();
  const [message, setMessage] = useState('');
  const [owner] = useState(currentOwner);
  const [starting, setStarting] = useState(false);
  /** The progress as last read, or of a session just begun; undefined before the first read. */
  const latestProgress = useRef<IdentityProgress>(undefined);
  /**
   * Every request and every change gets the next number. A response is outdated if its number is lower than that of
   * `latestProgress`.
   */
  const lastNumber = useRef(0);
  const latestProgressNumber = useRef(0);
  const runningRead = useRef<Promise<void>>(undefined);
  /** True if something has changed since the running read began, so that its response is outdated. */
  const isOutdated = useRef(false);
  /** The error of the last read, if it failed. */
  const failure = useRef<unknown>(undefined);
  const findingSession = useRef<Promise<IdentityProgress | null>>(undefined);

  const remote = useCachedRemote(
    CACHE_NAME,
    async () => {
      failure.current = undefined;
      const number = ++lastNumber.current;
      try {
        const answer = await loadProgress();
        // Ignore this response: `latestProgress` is newer, and may have steps that were done after this request.
        if (latestProgress.current && number < latestProgressNumber.current) return latestProgress.current;
        latestProgressNumber.current = number;
        latestProgress.current = answer;
        return answer;
      } catch (error) {
        failure.current = error;
        throw error;
      }
    },
    readProgress,
    progressToCache,
  );
  const {reload: load, update} = remote;
  // Retry with `load`: `reload` would clear a message that the member may be reading.
  useRetryOnError(remote.error, load);
  const reload = useCallback(() => {
    // The message was about the progress before this read.
    setMessage('');
    const readUntilCurrent = async () => {
      do {
        isOutdated.current = false;
        await load();
      } while (isOutdated.current && runningRead.current === thisRead);
      if (runningRead.current === thisRead) runningRead.current = undefined;
    };
    const thisRead = readUntilCurrent();
    runningRead.current = thisRead;
    return thisRead;
  }, [load]);

  const setProgress = useCallback(
    (changes: Partial<IdentityProgress>, number = ++lastNumber.current) => {
      // An officer's own page stays mounted while her tablet checks a member. Keep the member's progress out of it.
      if (!isCurrentOwner(owner) || number < latestProgressNumber.current) return;
      if (latestProgress.current) {
        latestProgressNumber.current = number;
        latestProgress.current = {...latestProgress.current, ...changes};
        void cacheAnswer(CACHE_NAME, progressToCache(latestProgress.current));
      }
      isOutdated.current = true;
      update(known => ({...known, ...changes}));
    },
    [owner, update],
  );

  // The result page opens over this one, and is the first to learn that the session was sent or decided.
  useEffect(
    () =>
      useKYCStore.subscribe(({verificationResult: latestSession}, before) => {
        if (!latestSession || latestSession === before.verificationResult) return;
        // The result says nothing about the steps, so a running request for them still counts.
        setProgress({latestSession}, latestProgressNumber.current);
      }),
    [setProgress],
  );

  /** Reads only the steps again. No message is shown if that fails. */
  const refreshSteps = useCallback(async () => {
    const {sessionId} = useKYCStore.getState();
    if (!sessionId) return;
    const number = ++lastNumber.current;
    const {completedSteps, idPhotos} = await fetchProgress(sessionId);
    if (useKYCStore.getState().sessionId === sessionId) setProgress({completedSteps, idPhotos}, number);
  }, [setProgress]);

  async function startSession(): Promise<IdentityProgress | null> {
    const owner = currentOwner();
    const session = normaliseSession(await apiClient.createVerificationSession('ENHANCED'));
    if (!session) throw new Error(tr('kyc.home.err.noSession'));
    if (!isCurrentOwner(owner)) return null;
    const store = useKYCStore.getState();
    store.setSessionId(session.id);
    store.setStep(2);
    const newProgress = {latestSession: session, completedSteps: session.completedSteps, idPhotos: null};
    latestProgress.current = newProgress;
    setProgress(newProgress);
    if (submissionState(session) === 'notSent') return newProgress;
    // The session was already sent, for example from another phone.
    store.setVerificationResult(session);
    if (inFront()) navigation.navigate('KYCResult');
    return null;
  }

  /** Returns what the server said in an earlier run of the app, if it is recent and about this session. */
  function cachedToday() {
    const {data, cachedAt} = remote;
    return data && cachedAt !== null && now() - cachedAt < DAY_MS && isOfCurrentSession(data) ? data : null;
  }

  async function findSession(): Promise<IdentityProgress | null> {
    const isRead = () =>
      latestProgress.current &&
      (useKYCStore.getState().sessionId === null || isOfCurrentSession(latestProgress.current));
    if (!isRead()) {
      const cached = cachedToday();
      const answer = runningRead.current ?? reload();
      await (cached ? withTimeout(WAIT_FOR_SERVER_MS, answer, undefined) : answer);
      if (cached && !latestProgress.current && !isFinalRefusal(failure.current)) return cached;
    }
    if (!isRead()) throw failure.current;
    return useKYCStore.getState().sessionId ? latestProgress.current! : startSession();
  }

  /**
   * Returns the progress in the session that a step needs, and begins a session if there is none. Null if the
   * step can't begin.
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
        findingSession.current = undefined;
      }
    };
    findingSession.current ??= find();
    return findingSession.current;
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
