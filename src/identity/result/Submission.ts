import {createStore} from 'zustand/vanilla';
import {ApiError, isUnanswered, messageOf} from '../../core/api/ApiError';
import {now} from '../../core/clock';
import type {AnyRecord} from '../../core/readers';
import {useAuthStore} from '../../core/session/session';
import {currentOwner, isCurrentOwner} from '../../core/session/WorkOwner';
import {tr} from '../../i18n';
import {isRegisteredWithMrz} from '../identitySteps';
import {useKYCStore} from '../kycStore';
import {effectiveIdPhotos, type MissingItem, missingEvidence} from '../review/missingEvidence';
import '../texts/result';
import {uploadsOf} from '../uploads/summariseUploads';
import {isStepRecord, uploadQueue} from '../uploads/uploadQueue';
import {type PhaseTimer, phaseTimer} from '../verification/phaseTimer';
import {
  canBeContinued,
  type IdPhotos,
  submissionState,
  type VerificationSession,
} from '../verification/VerificationSession';
import {
  fetchLatestSession,
  fetchProgress,
  fetchSession,
  isIdPhotosMissingError,
  recordStep,
  sendForReview,
  type VerificationProgress,
} from '../verification/verificationService';

export type ResultPhase =
  | {kind: 'loading'}
  | {kind: 'noSession'}
  /** Ready to send, or the send was stopped. */
  | {kind: 'review'}
  /** The send waits for running uploads. */
  | {kind: 'waiting'; since: number}
  | {kind: 'uploadsFailed'; timedOut: boolean}
  /** The send asks the server whether anything is missing. */
  | {kind: 'confirming'}
  | {kind: 'missing'; missing: MissingItem[]}
  /** The checks are running; `resumed` is true if this page didn't send the session itself. */
  | {kind: 'submitting'; since: number; resumed: boolean}
  | {kind: 'result'};

export interface SubmissionView {
  phase: ResultPhase;
  session: VerificationSession | null;
  idPhotos: IdPhotos | null;
  /** When the server refused the photos of the member's card; null if it didn't. */
  photosMissingSince: number | null;
  livenessCheck: AnyRecord | null;
  /** When the server was asked for the liveness check's result. */
  checkAskedAt: number;
  readFailed: boolean;
  error: string;
}

/**
 * Returns the session as it was stored, to be shown until the server responds. Null if it hasn't been sent yet: the
 * page would list photos as missing that may have arrived later.
 */
function storedSession() {
  const {sessionId, verificationResult} = useKYCStore.getState();
  if (submissionState(verificationResult) === 'notSent') return null;
  return sessionId === null || verificationResult?.id === sessionId ? verificationResult : null;
}

const refreshProfile = () => void useAuthStore.getState().refreshProfile();

/**
 * Sends one verification session for review, and follows the server's checks until their result, while the page is
 * open. If the member closes the page before the send, nothing is sent later. The checks go on without the page: it
 * shows their result when it is opened again.
 */
export class Submission {
  readonly store = createStore<SubmissionView>(() => ({
    phase: {kind: 'loading'},
    session: storedSession(),
    idPhotos: null,
    photosMissingSince: null,
    livenessCheck: null,
    checkAskedAt: 0,
    readFailed: false,
    error: '',
  }));
  private readonly owner = currentOwner();
  private isOpen = true;
  /** The send under way. `stop` forgets it, so that responses to it are ignored. */
  private sending: object | null = null;
  private timer: PhaseTimer | null = null;
  private loadsBegun = 0;
  /** Loads are numbered. Responses to this load and all earlier ones are ignored. */
  private newestLoad = 0;

  constructor() {
    // The identity home below this page, the tab's badge and the app's home show the session's status too.
    this.store.subscribe(({session}, before) => {
      if (!session || session.status === before.session?.status) return;
      useKYCStore.getState().setVerificationResult(session);
      if (submissionState(session) !== 'notSent') refreshProfile();
    });
  }

  private get view() {
    return this.store.getState();
  }
  private set = (changes: Partial<SubmissionView>) => this.store.setState(changes);

  /** True while the page is open and the same member is signed in. Otherwise, responses are ignored. */
  private get isWanted() {
    return this.isOpen && isCurrentOwner(this.owner);
  }

  open() {
    this.isOpen = true;
  }
  close() {
    this.isOpen = false;
  }

  /** Reads what the server has, and shows the session's phase unless a running send decides it. */
  async load() {
    this.loadsBegun += 1;
    const load = this.loadsBegun;
    const isNewest = () => this.isWanted && load > this.newestLoad;
    try {
      const id = await this.findSession();
      const read = id ? await this.read(id) : null;
      if (!isNewest()) return;
      this.newestLoad = load;
      if (read) this.showSession(read.session, read.progress, read.askedAt);
      if (this.sending) return;
      this.set({phase: read ? this.phaseFor(read.session) : {kind: 'noSession'}});
    } catch (error) {
      if (isNewest()) this.handleFailedRead(error);
    }
  }

  private async findSession(): Promise<string | null> {
    const {sessionId, verificationResult, setSessionId} = useKYCStore.getState();
    const known = sessionId ?? verificationResult?.id;
    if (known) return known;
    const latest = await fetchLatestSession();
    if (!latest || !this.isWanted) return null;
    if (submissionState(latest) !== 'notSent') return latest.id;
    if (!canBeContinued(latest, now())) return null;
    if (useKYCStore.getState().sessionId === null) setSessionId(latest.id);
    return latest.id;
  }

  private async read(id: string) {
    const askedAt = Date.now();
    const [session, progress] = await Promise.all([fetchSession(id), fetchProgress(id).catch(() => null)]);
    return {session, progress, askedAt};
  }

  private showSession(
    session: VerificationSession,
    progress: VerificationProgress | null,
    checkAskedAt: number,
  ) {
    this.set({session, readFailed: false});
    if (!progress) {
      // Without the progress, the page shows the session's verdict on the recording, which was requested at this time.
      if (!this.view.livenessCheck) this.set({checkAskedAt});
      return;
    }
    const {idPhotos, livenessCheck} = progress;
    this.set({
      idPhotos,
      livenessCheck,
      checkAskedAt,
      ...(idPhotos?.usable && {photosMissingSince: null}),
    });
  }

  private phaseFor(session: VerificationSession): ResultPhase {
    const {phase} = this.view;
    switch (submissionState(session)) {
      case 'processing':
        return phase.kind === 'submitting' ? phase : {kind: 'submitting', since: Date.now(), resumed: true};
      case 'notSent':
        return ['loading', 'result', 'noSession', 'submitting'].includes(phase.kind)
          ? {kind: 'review'}
          : phase;
      default:
        return {kind: 'result'};
    }
  }

  private handleFailedRead(error: unknown) {
    if (error instanceof ApiError && error.status === 404) {
      const {setSessionId, setVerificationResult} = useKYCStore.getState();
      setSessionId(null);
      setVerificationResult(null);
      if (!this.sending) this.set({phase: {kind: 'noSession'}, session: null});
      return;
    }
    const {phase, session} = this.view;
    this.set({readFailed: true});
    if (phase.kind !== 'loading') return;
    this.set({phase: {kind: submissionState(session) === 'notSent' ? 'review' : 'result'}});
  }

  /** Stops a send before the server's checks have begun. */
  stop() {
    this.sending = null;
    this.set({phase: {kind: 'review'}, error: ''});
  }

  async send() {
    if (this.sending) return;
    const {sessionId: storedId, verificationResult} = useKYCStore.getState();
    const sessionId = storedId ?? this.view.session?.id ?? verificationResult?.id;
    if (!sessionId) return this.set({phase: {kind: 'noSession'}});
    const thisSend = {};
    this.sending = thisSend;
    const isCurrent = () => this.isWanted && this.sending === thisSend;
    // Don't count the time between two tries.
    this.timer ??= phaseTimer();
    this.timer.idle();
    this.set({error: ''});
    try {
      if (await this.isComplete(sessionId, isCurrent)) await this.submit(sessionId, isCurrent);
    } catch (error) {
      if (isCurrent()) {
        this.set({phase: {kind: 'review'}, error: messageOf(error, tr('kyc.res.err.generic'))});
      }
    } finally {
      if (this.sending === thisSend) this.sending = null;
    }
  }

  /** Retries failed uploads, waits for all of them, and checks whether the server lacks anything. */
  private async isComplete(sessionId: string, isCurrent: () => boolean) {
    this.set({phase: {kind: 'waiting', since: Date.now()}});
    uploadQueue.retryFailed(job => !job.refused || isStepRecord(job));
    const {ok, timedOut} = await uploadQueue.waitForAll(sessionId);
    if (!isCurrent()) return false;
    this.timer?.lap('uploadsWaitMs');
    if (!ok) {
      this.set({phase: {kind: 'uploadsFailed', timedOut}});
      return false;
    }

    this.set({phase: {kind: 'confirming'}});
    const {session, progress, askedAt} = await this.read(sessionId);
    if (!isCurrent()) return false;
    this.timer?.lap('confirmMs');
    // Ignore loads that began earlier: their responses may lack uploads that have arrived by now.
    this.newestLoad = this.loadsBegun;
    this.showSession(session, progress, askedAt);
    // The session was already sent, by a polling station or another phone.
    if (submissionState(session) !== 'notSent') {
      this.set({phase: this.phaseFor(session)});
      return false;
    }
    const {idPhotos, photosMissingSince} = this.view;
    const missing = missingEvidence(
      session,
      isRegisteredWithMrz(useAuthStore.getState().user),
      effectiveIdPhotos(idPhotos, photosMissingSince, uploadQueue.list()),
    );
    if (missing.length > 0) this.set({phase: {kind: 'missing', missing}});
    return missing.length === 0;
  }

  private async submit(sessionId: string, isCurrent: () => boolean) {
    const uploads = uploadsOf(uploadQueue.list(), sessionId);
    const record = {
      timings: this.timer?.done(),
      uploads: {count: uploads.length, retried: uploads.filter(({attempts}) => attempts > 1).length},
      sentFrom: 'android',
    };
    // The record only describes the send, which works without it.
    await recordStep(sessionId, 'review_submit', record).catch(() => {});
    if (!isCurrent()) return;
    this.set({phase: {kind: 'submitting', since: Date.now(), resumed: false}});
    try {
      const session = await sendForReview(sessionId);
      if (isCurrent()) await this.finish(session);
    } catch (error) {
      if (isCurrent()) await this.checkAfterFailure(sessionId, error, isCurrent);
    }
  }

  private async finish(answer: VerificationSession | null) {
    // Ignore loads that began earlier: their responses don't have the result yet.
    this.newestLoad = this.loadsBegun;
    // The response may leave out the steps. Keep the known ones.
    const completedSteps = {...this.view.session?.completedSteps, ...answer?.completedSteps};
    const session = answer && {...answer, completedSteps};
    if (session) this.set({session});
    uploadQueue.clearDone();
    useKYCStore.getState().setVerificationResult(session);
    this.timer = null;
    this.set({phase: {kind: 'result'}});
    refreshProfile();
    await this.refreshSteps().catch(() => {});
  }

  /** After a failed send, asks the server before showing an error: it may have begun the checks anyway. */
  private async checkAfterFailure(sessionId: string, error: unknown, isCurrent: () => boolean) {
    if (isIdPhotosMissingError(error)) {
      return this.set({photosMissingSince: Date.now(), phase: {kind: 'review'}});
    }
    const latest = await fetchSession(sessionId).catch(() => null);
    if (!isCurrent()) return;
    if (latest) {
      this.newestLoad = this.loadsBegun;
      this.set({session: latest});
    }
    // If that request failed too, use the last known session: checks that were running then still are.
    const {session} = this.view;
    const submission = submissionState(session);
    if (submission === 'processing') {
      return this.set({phase: {kind: 'submitting', since: Date.now(), resumed: true}});
    }
    if (submission === 'checked' || submission === 'decided') return this.finish(session);
    const isTimeout = error instanceof ApiError && error.code === 'timeout';
    const isUnknown = latest === null && isUnanswered(error);
    const message = isUnknown ? tr('common.noAnswer') : messageOf(error, tr('kyc.res.err.notSent'));
    this.set({phase: {kind: 'review'}, error: isTimeout ? tr('kyc.res.err.timeout') : message});
  }

  /** Reads the session while the checks run. Shows the checks that have ended, and the result once all have. */
  async follow() {
    const {phase, session} = this.view;
    if (phase.kind !== 'submitting' || !session) return;
    const latest = await fetchSession(session.id);
    if (!this.isWanted || this.view.phase.kind !== 'submitting') return;
    const submission = submissionState(latest);
    // The request that starts the checks may not have reached the server yet.
    if (submission === 'notSent' && !phase.resumed) return;
    this.set({session: latest});
    if (submission === 'processing') return;
    // The response to the send may be lost, so stop waiting for it.
    this.sending = null;
    if (submission === 'notSent') this.set({phase: {kind: 'review'}});
    else await this.finish(latest);
  }

  /** Reads the newest checks of the steps. */
  async refreshSteps() {
    const {session} = this.view;
    if (!session) return;
    const progress = await fetchProgress(session.id);
    const shown = this.view.session;
    if (!this.isWanted || shown?.id !== session.id) return;
    this.showSession({...shown, completedSteps: progress.completedSteps}, progress, progress.askedAt);
  }
}
