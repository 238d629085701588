import {messageOf} from '../../core/api/ApiError';
import {isFinalRefusal} from '../../core/api/finalRefusal';
import {atSignOut} from '../../core/session/createStoreUntil';
import {sessionNumber} from '../../core/session/session';
import {onBackOnline} from '../../platform/Network';
import type {UploadKind} from '../identityRecords';

export interface UploadJob {
  id: string;
  /** What is uploaded, and for which verification session. */
  key: string;
  /** What the member reads about the upload, in her language. */
  label: string;
  status: 'queued' | 'running' | 'done' | 'failed';
  attempts: number;
  maxAttempts: number;
  queuedAt: number;
  startedAt?: number;
  finishedAt?: number;
  error?: string;
  /** True if the server has refused the upload, so that a retry is of no use. */
  refused?: boolean;
  /** A failed upload isn't tried again before this time. */
  notBefore?: number;
}

/**
 * Sends the upload; a failure is retried. The signal aborts when the member signs out or begins another
 * verification. Call `signal.throwIfAborted()` after every wait: a photo that was still being shrunk, for
 * example, must not be sent in the next member's name.
 */
export type Upload = (signal: AbortSignal) => Promise<unknown>;

interface Entry {
  job: UploadJob;
  upload: Upload;
  dropped: AbortController;
}

export interface UploadWaitResult {
  ok: boolean;
  failed: UploadJob[];
  timedOut: boolean;
}

type Listener = (jobs: UploadJob[]) => void;

const MAX_AT_ONCE = 2;
const RETRY_DELAYS_MS = [1500, 4000, 10_000];

export const uploadKey = (kind: UploadKind, sessionId: string) => `${kind}:${sessionId}`;
export const isOfSession = ({key}: UploadJob, sessionId: string) => key.endsWith(`:${sessionId}`);
const isBusy = ({status}: UploadJob) => status === 'queued' || status === 'running';

/** True for a step's record. It only describes the step; the photos and the recording prove it. */
export const isStepRecord = ({key}: UploadJob) => key.includes('-step:');
/** Whether a session can't be sent for review because of this upload. */
export const blocksReview = (job: UploadJob) =>
  isBusy(job) || (job.status === 'failed' && !(job.refused && isStepRecord(job)));

/** Sends identity photos and results in the background, while the member goes on with the next step. */
class Queue {
  private entries: Entry[] = [];
  private listeners = new Set<Listener>();
  private queuedSoFar = 0;

  constructor() {
    // A sign-out also drops the uploads that are being sent.
    atSignOut(() => this.drop(() => true));
    onBackOnline(() => this.retryFailed(({refused}) => !refused));
  }

  /** Adds an upload to the queue, in place of one with the same key that is waiting or has failed. */
  enqueue(key: string, label: string, upload: Upload, maxAttempts = 3): string {
    this.queuedSoFar += 1;
    const id = `${key}#${this.queuedSoFar}`;
    const isReplaced = ({job}: Entry) =>
      job.key === key && (job.status === 'queued' || job.status === 'failed');
    this.entries = this.entries.filter(entry => !isReplaced(entry));
    this.entries.push({
      job: {id, key, label, status: 'queued', attempts: 0, maxAttempts, queuedAt: Date.now()},
      upload,
      dropped: new AbortController(),
    });
    this.handleChange();
    return id;
  }

  /** Removes uploads from the queue, also those that are being sent. */
  drop(matches: (job: UploadJob) => boolean) {
    const dropped = this.entries.filter(({job}) => matches(job));
    if (!dropped.length) return;
    this.entries = this.entries.filter(entry => !dropped.includes(entry));
    for (const entry of dropped) entry.dropped.abort();
    this.handleChange();
  }

  list = (): UploadJob[] => this.entries.map(({job}) => ({...job}));

  /** Calls `listener` now and after every change. */
  subscribe(listener: Listener): () => void {
    this.listeners.add(listener);
    this.notify(listener);
    return () => {
      this.listeners.delete(listener);
    };
  }

  retryFailed(matches: (job: UploadJob) => boolean = () => true) {
    for (const {job} of this.entries) {
      if (job.status !== 'failed' || !matches(job)) continue;
      const cleared = {attempts: 0, error: undefined, refused: undefined, notBefore: undefined};
      Object.assign(job, {status: 'queued', ...cleared});
    }
    this.handleChange();
  }

  clearDone() {
    this.entries = this.entries.filter(({job}) => job.status !== 'done');
    this.handleChange();
  }

  /** Waits until no upload of this verification session is under way any more, or the time has run out. */
  async waitForAll(sessionId: string, timeoutMs = 120_000): Promise<UploadWaitResult> {
    const session = sessionNumber();
    const endsAt = Date.now() + timeoutMs;
    const jobs = () => this.list().filter(job => isOfSession(job, sessionId) && blocksReview(job));
    while (jobs().some(isBusy) && Date.now() <= endsAt) await this.nextChange();
    const timedOut = jobs().some(isBusy);
    const failed = jobs().filter(({status}) => status === 'failed');
    // A sign-out ends the uploads, which doesn't mean that they arrived.
    return {ok: !timedOut && !failed.length && session === sessionNumber(), failed, timedOut};
  }

  /** Resolves at the next change, but after a second at the latest. */
  private nextChange(): Promise<void> {
    return new Promise(resolve => {
      const wake = () => {
        clearTimeout(timer);
        this.listeners.delete(wake);
        resolve();
      };
      const timer = setTimeout(wake, 1000);
      this.listeners.add(wake);
    });
  }

  private handleChange() {
    this.startNext();
    for (const listener of this.listeners) this.notify(listener);
  }

  private notify(listener: Listener) {
    try {
      listener(this.list());
    } catch (error) {
      console.warn('[UploadQueue] A listener failed:', error);
    }
  }

  private startNext() {
    const running = this.entries.filter(({job}) => job.status === 'running');
    if (running.length >= MAX_AT_ONCE) return;
    const next = this.entries.find(
      ({job}) =>
        job.status === 'queued' && !job.notBefore && !running.some(other => other.job.key === job.key),
    );
    if (!next) return;
    void this.run(next);
    this.startNext();
  }

  private async run(entry: Entry) {
    const {job, upload, dropped} = entry;
    Object.assign(job, {status: 'running', attempts: job.attempts + 1, startedAt: Date.now()});
    try {
      await upload(dropped.signal);
      Object.assign(job, {status: 'done', finishedAt: Date.now(), error: undefined});
    } catch (error) {
      this.handleFailure(entry, error);
    }
    this.handleChange();
  }

  private handleFailure(entry: Entry, error: unknown) {
    const {job} = entry;
    job.error = messageOf(error, 'The upload did not finish.');
    job.refused = isFinalRefusal(error);
    const newer = this.entries.slice(this.entries.indexOf(entry) + 1);
    if (newer.some(other => other.job.key === job.key)) {
      this.entries = this.entries.filter(other => other !== entry);
    } else if (job.attempts < job.maxAttempts && !job.refused) {
      const delayMs = RETRY_DELAYS_MS[Math.min(job.attempts, RETRY_DELAYS_MS.length) - 1]!;
      Object.assign(job, {status: 'queued', notBefore: Date.now() + delayMs});
      setTimeout(() => {
        job.notBefore = undefined;
        this.handleChange();
      }, delayMs);
    } else Object.assign(job, {status: 'failed', finishedAt: Date.now()});
  }
}

export const uploadQueue = new Queue();
