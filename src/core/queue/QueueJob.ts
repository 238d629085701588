/** A file that a job takes along. The queue moves it to a place of its own. */
export interface QueueFile {
  /** The name of the form's part. */
  field: string;
  uri: string;
  name: string;
  type: string;
}

/** What a caller hands to the queue: one POST that must arrive, however long it takes. */
export interface NewQueueJob {
  /** The caller's own word, by which it finds its jobs again. */
  kind: string;
  method: 'POST';
  path: string;
  fields?: Record<string, unknown>;
  files?: QueueFile[];
  signed: boolean;
  /** Tells the member what this is. */
  label: string;
  meta: Record<string, unknown>;
  /** Those with the same word here arrive in the order in which they were saved, such as the photos of a conversation. */
  sequence?: string;
  after?: Omit<AfterJob, 'jobId'> & {
    /** Left out, it is the one saved together with this job, before it. */
    jobId?: string;
  };
}

/** The job waits for another and takes what that one's answer holds at `idPath`, such as "file.id". */
interface AfterJob {
  jobId: string;
  idPath: string;
  /** What it replaces in the job's path. */
  placeholder?: string;
  /** Where it goes in the job's fields, such as "fileIds.0" for `fileIds: ['']`. */
  fieldPath?: string;
}

export type QueueJobStatus = 'saved' | 'sending' | 'received' | 'failed';

export interface QueueJob extends Omit<NewQueueJob, 'after'> {
  after?: AfterJob;
  fields: Record<string, unknown>;
  files: QueueFile[];
  id: string;
  status: QueueJobStatus;
  attempts: number;
  createdAt: string;
  lastAttemptAt: string | null;
  /** The server's answer, once the job is received. */
  response: unknown;
  error: string | null;
  /** It will never be sent again; its status is "failed". */
  rejected: boolean;
}

/** A job with what only the queue needs to know of it. */
export interface QueueEntry {
  job: QueueJob;
  /** Whose work it is: it goes out only while this member is signed in. */
  userId: string | null;
  /** One key for every send of the job's life, so that an answer lost on the way makes no second record. */
  idempotencyKey: string;
  nextAt: number;
  receivedAt: number | null;
  /** The folder with the copied files. */
  dir: string | null;
  /** The size of these files. */
  bytes?: number;
  signRefusals?: number;
  /** How often the one ahead in its sequence had been tried when this one could have gone. */
  triesAhead?: number;
  /** The answer of the job that this one waited for is in its path, or has refused it. */
  afterDone?: boolean;
}

export type QueueEntries = readonly QueueEntry[];

/** Changes to it change nothing in the queue. */
export const copyOf = (job: QueueJob): QueueJob => ({
  ...job,
  fields: {...job.fields},
  files: job.files.map(file => ({...file})),
});

export const withJob = (entry: QueueEntry, changes: Partial<QueueJob>): QueueEntry => ({
  ...entry,
  job: {...entry.job, ...changes},
});

export const refuse = (entry: QueueEntry, error: string): QueueEntry =>
  withJob(entry, {status: 'failed', rejected: true, error});

export const waitsForParent = ({job, afterDone}: QueueEntry) => Boolean(job.after) && !afterDone;

/** It has still to be sent. */
export const isUnsent = ({job}: QueueEntry) =>
  !job.rejected && (job.status === 'saved' || job.status === 'failed');
