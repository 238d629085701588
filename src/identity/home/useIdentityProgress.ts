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
import {isUsable, normaliseSession, submissionState} from '../verification/VerificationSession';
import {fetchProgress} from '../verification/verificationService';
import {type IdentityProgress, keptProgress, progressToKeep, readProgress} from './IdentityProgress';

const KEPT = 'identityProgress';
const DAY_MS = 86_400_000;
/** How long a step waits for the server before it uses the progress stored on the phone. */
const PATIENCE_MS = 3000;

/** Returns whether this progress is about the store's session, and the member can still continue that session. */
function holdsTheSession({latestSession}: IdentityProgress) {
  const {sessionId} = useKYCStore.getState();
  return latestSession !== null && latestSession.id === sessionId && isUsable(latestSession, now());
}

/**
 * Returns the progress of the member's identity check, and the session that her steps need. A step uses what
 * the server has said since the app started or, if it doesn't answer, within the last day: an older session
 * on the phone may have expired.
 */
export function useIdentityProgress() {
  const navigation = useNavigation();
  const inFront = useInFront();
  const [message, setMessage] = useState('');
  const [owner] = useState(currentOwner);
  const [starting, setStarting] = useState(false);
  /** The progress as last read, or of a session just begun; undefined before the first read. */
  const read = useRef<IdentityProgress>(undefined);
  /** Numbers each read and each change, to tell which is newer. `readAt` is the number of `read`. */
  const count = useRef(0);
  const readAt = useRef(0);
  const reading = useRef<Promise<void>>(undefined);
  /** True if something has changed since the running read began, so that its response is outdated. */
  const isOutdated = useRef(false);
  /** The error of the last read, if it failed. */
  const failure = useRef<unknown>(undefined);
  const findingSession = useRef<Promise<IdentityProgress | null>>(undefined);

  const remote = useCachedRemote(
    KEPT,
    async () => {
      failure.current = undefined;
      const begunAt = ++count.current;
      try {
        const answer = await readProgress();
        // Ignore this response: `read` is newer, and steps may have been done since.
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
  // Not `reload`: it would clear a message that the member may be reading.
  useRetryOnError(remote.error, load);
  const reload = useCallback(() => {
    // The message was about the progress before this read.
    setMessage('');
    const readUntilCurrent = async () => {
      do {
        isOutdated.current = false;
        await load();
      } while (isOutdated.current && reading.current === thisRead);
      if (reading.current === thisRead) reading.current = undefined;
    };
    const thisRead = readUntilCurrent();
    reading.current = thisRead;
    return thisRead;
  }, [load]);

  const setProgress = useCallback(
    (changes: Partial<IdentityProgress>, at = ++count.current) => {
      // An officer's own page stays mounted while her tablet checks a member. Keep the member's progress out of it.
      if (!isCurrentOwner(owner) || at < readAt.current) return;
      if (read.current) {
        readAt.current = at;
        read.current = {...read.current, ...changes};
        void cacheAnswer(KEPT, progressToKeep(read.current));
      }
      isOutdated.current = true;
      update(known => ({...known, ...changes}));
    },
    [owner, update],
  );

  // The result page, which lies over this one, learns first what becomes of the session.
  useEffect(
    () =>
      useKYCStore.subscribe(({verificationResult: latestSession}, before) => {
        if (!latestSession || latestSession === before.verificationResult) return;
        // The result says nothing about the steps, so a running request for them still counts.
        setProgress({latestSession}, readAt.current);
      }),
    [setProgress],
  );

  /** Reads only the steps again. No message is shown if that fails. */
  const refreshSteps = useCallback(async () => {
    const {sessionId} = useKYCStore.getState();
    if (!sessionId) return;
    const askedAt = ++count.current;
    const {completedSteps, idPhotos} = await fetchProgress(sessionId);
    if (useKYCStore.getState().sessionId === sessionId) setProgress({completedSteps, idPhotos}, askedAt);
  }, [setProgress]);

  async function startSession(): Promise<IdentityProgress | null> {
    const owner = currentOwner();
    const session = normaliseSession(await apiClient.createVerificationSession('ENHANCED'));
    if (!session) throw new Error(tr('kyc.home.err.noSession'));
    if (!isCurrentOwner(owner)) return null;
    const store = useKYCStore.getState();
    store.setSessionId(session.id);
    store.setStep(2);
    const begun = {latestSession: session, completedSteps: session.completedSteps, idPhotos: null};
    read.current = begun;
    setProgress(begun);
    if (submissionState(session) === 'notSent') return begun;
    // The session was already sent, for example from another phone.
    store.setVerificationResult(session);
    if (inFront()) navigation.navigate('KYCResult');
    return null;
  }

  /** Returns what the server said in an earlier run of the app, if it is recent and about this session. */
  function keptToday() {
    const {data, cachedAt} = remote;
    return data && cachedAt !== null && now() - cachedAt < DAY_MS && holdsTheSession(data) ? data : null;
  }

  async function findSession(): Promise<IdentityProgress | null> {
    const isRead = () =>
      read.current && (useKYCStore.getState().sessionId === null || holdsTheSession(read.current));
    if (!isRead()) {
      const kept = keptToday();
      const answer = reading.current ?? reload();
      await (kept ? withTimeout(PATIENCE_MS, answer, undefined) : answer);
      if (kept && !read.current && !isFinalRefusal(failure.current)) return kept;
    }
    if (!isRead()) throw failure.current;
    return useKYCStore.getState().sessionId ? read.current! : startSession();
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
