import {deleteFile} from '../../platform/Files';
import {now, nowIso} from '../clock';
import {signedInMemberId} from '../session/signedInMemberId';
import type {WorkOwner} from '../session/WorkOwner';
import {uuid} from '../uuid';
import {settleDependents} from './dependents';
import {CouldNotSave, copyFiles, deleteFolder, deleteLeftovers} from './jobFiles';
import {copyOf, type NewQueueJob, type QueueEntries, type QueueEntry, type QueueJob} from './QueueJob';
import {hasReadStorage} from './queueStorage';
import {watchRetryTriggers} from './retryTriggers';
import {addListener, allEntries, changeQueue, type JobListener} from './storedQueue';
import {runWorker, tryNow, wakeAll} from './worker';

export type {NewQueueJob, QueueFile, QueueJob, QueueJobStatus} from './QueueJob';
export {STORAGE_KEY} from './queueStorage';

export const KEEP_RECEIVED_MS = 86_400_000;
const ID_LETTERS = '0123456789abcdefghijklmnopqrstuvwxyz';

let startUp: Promise<void> | null = null;

const newId = () => {
  const random = crypto.getRandomValues(new Uint8Array(6));
  return `job_${now()}_${Array.from(random, byte => ID_LETTERS[byte % ID_LETTERS.length]).join('')}`;
};

interface EnqueueOptions {
  /** Fails if the job could only be held in memory: closing the app would lose it. */
  mustStore?: boolean;
}

/**
 * Saves a request that must arrive, through bad connections and restarts, and returns its id. On a full phone the job
 * is held in memory and sent from there, and `StayOpenNote` says that the app must stay open. A job is only ever sent
 * under its owner's name. Screens call `useEnqueue`, which knows the owner.
 */
export async function enqueue(job: NewQueueJob, owner: WorkOwner, options?: EnqueueOptions): Promise<string> {
  const [id] = await enqueueTogether([job], owner, options);
  return id!;
}

/** Saves all of these jobs or none: the phone may close the app in between, and must not separate what belongs together. */
export async function enqueueTogether(
  jobs: NewQueueJob[],
  owner: WorkOwner,
  {mustStore = false}: EnqueueOptions = {},
): Promise<string[]> {
  const added: QueueEntry[] = [];
  try {
    for (const job of jobs) added.push(await newEntry(job, owner, added.at(-1)?.job.id));
    const isStored = await changeQueue(entries => [...entries, ...added], {mustStore});
    if (mustStore && !isStored) throw new CouldNotSave();
  } catch (error) {
    for (const {dir} of added) await deleteFolder(dir);
    throw error;
  }
  for (const {uri} of jobs.flatMap(({files = []}) => files)) void deleteFile(uri).catch(() => {});
  void ensureStarted().then(() => tryNow('saved'));
  return added.map(({job}) => job.id);
}

async function newEntry(
  {fields = {}, files = [], after, ...job}: NewQueueJob,
  owner: WorkOwner,
  previousId: string | undefined,
): Promise<QueueEntry> {
  const id = newId();
  const {dir, bytes, files: copies} = await copyFiles(id, files);
  return {
    job: {
      ...job,
      ...(after && {after: {...after, jobId: after.jobId ?? previousId!}}),
      fields: {...fields},
      files: copies,
      id,
      status: 'saved',
      attempts: 0,
      createdAt: nowIso(),
      lastAttemptAt: null,
      response: null,
      error: null,
      rejected: false,
    },
    userId: owner.memberId,
    idempotencyKey: uuid(),
    nextAt: 0,
    receivedAt: null,
    dir,
    bytes,
  };
}

/** Returns copies of these jobs, newest first. */
export function listJobsIn(entries: QueueEntries, kind?: string): QueueJob[] {
  return entries
    .map(entry => entry.job)
    .filter(job => kind === undefined || job.kind === kind)
    .map(copyOf)
    .reverse();
}

export const listJobs = (kind?: string) => listJobsIn(allEntries(), kind);

export const listJobsOf = (memberId: string | null, entries: QueueEntries, kind?: string) =>
  memberId
    ? listJobsIn(
        entries.filter(({userId}) => userId === memberId),
        kind,
      )
    : [];

/** Returns those jobs of the signed-in member that have been read so far; `useMyJobs` also says when all have been. */
export const listMyJobs = (kind?: string) => listJobsOf(signedInMemberId(), allEntries(), kind);

export function getJob(id: string): QueueJob | null {
  const entry = allEntries().find(({job}) => job.id === id);
  return entry ? copyOf(entry.job) : null;
}

/** Calls the listener for every job that changes, and starts the queue. */
export function onChange(listener: JobListener): () => void {
  const stopListening = addListener(listener);
  void startQueue();
  return stopListening;
}

/** Reads the saved jobs and sends those that are due. Resolves when there is nothing more to send now; never rejects. */
export async function startQueue(): Promise<void> {
  await ensureStarted();
  await runWorker();
}

function ensureStarted() {
  startUp ??= start().catch(() => {});
  return startUp;
}

async function start() {
  await changeQueue(entries => entries);
  watchRetryTriggers();
  await deleteOldReceivedJobs();
}

/** Makes all unsent jobs due at once, and resolves when the queue has tried to send them. */
export async function retryNow(): Promise<void> {
  await ensureStarted();
  await wakeAll();
}

/**
 * Deletes a job with its files, and returns whether that worked. It fails while the job is being sent, and if the phone
 * can't store the deletion.
 */
export async function discardJob(id: string): Promise<boolean> {
  let discarded: QueueEntry | undefined;
  const isStored = await changeQueue(
    entries => {
      discarded = entries.find(({job}) => job.id === id && job.status !== 'sending');
      return discarded ? entries.filter(entry => entry !== discarded) : entries;
    },
    {mustStore: true},
  );
  if (!discarded || !isStored) return false;
  await deleteFolder(discarded.dir);
  return true;
}

/**
 * Deletes the jobs that were received over a day ago, with their files. This happens only when the app starts: until
 * then, the member can see what has arrived.
 */
export async function deleteOldReceivedJobs(): Promise<void> {
  const dayAgo = now() - KEEP_RECEIVED_MS;
  const isOld = ({job, receivedAt}: QueueEntry) =>
    job.status === 'received' && (receivedAt ?? Date.parse(job.createdAt)) < dayAgo;
  const old = allEntries().filter(isOld);
  const kept = new Set<string>();
  for (const {job, dir} of old) if (!(await deleteFolder(dir))) kept.add(job.id);
  // Jobs that wait for one of the old jobs first take what they need from its response.
  await changeQueue(entries =>
    settleDependents(entries).filter(entry => !isOld(entry) || kept.has(entry.job.id)),
  );
  if (hasReadStorage()) await deleteLeftovers(new Set(allEntries().map(({job}) => job.id)), dayAgo);
}
