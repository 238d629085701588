/** A file of a job. The queue makes a copy and deletes the original. */
export interface QueueFile {
  /** The name of the form field. */
  field: string;
  uri: string;
  name: string;
  type: string;
}

/** What a caller hands to the queue: one POST that must arrive, however long it takes. */
export interface NewQueueJob {
  /** Chosen by the caller, to find these jobs again. */
  kind: string;
  method: 'POST';
  path: string;
  fields?: Record<string, unknown>;
  files?: QueueFile[];
  signed: boolean;
  /** Names the job for the member. */
  label: string;
  meta: Record<string, unknown>;
  /**
   * Jobs with the same `sequence` arrive in the order in which they were saved, such as the messages of a conversation.
   */
  sequence?: string;
  after?: Omit<AfterJob, 'jobId'> & {
    /** By default the job before this one in the same `enqueueTogether`. */
    jobId?: string;
  };
}

/** The job waits for another job, and takes the value at `idPath`, such as "file.id", from that job's response. */
interface AfterJob {
  jobId: string;
  idPath: string;
  /** The text in the waiting job's path that the value replaces. */
  placeholder?: string;
  /** Where the value goes in the waiting job's fields, such as "fileIds.0" for `fileIds: ['']`. */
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
  /** True if the job will never be sent again. Its status is then "failed". */
  rejected: boolean;
}

/** A job, with what only the queue needs to know about it. */
export interface QueueEntry {
  job: QueueJob;
  /** The member who made the job. It is sent only while she is signed in. */
  userId: string | null;
  /** The same for every try, so that a retry after a lost response makes no second record. */
  idempotencyKey: string;
  nextAt: number;
  receivedAt: number | null;
  /** The folder with the copied files. */
  dir: string | null;
  /** The total size of the copied files. */
  bytes?: number;
  signRefusals?: number;
  /** How often the job ahead in the sequence had been tried when this one became ready. */
  triesAhead?: number;
  /** True once the job no longer waits for the one in `after`: it has taken the value from the response, or was refused. */
  afterDone?: boolean;
}

export type QueueEntries = readonly QueueEntry[];

/** Returns a copy for callers, whose changes must not reach the queue. */
export const copyOf = (job: QueueJob): QueueJob => ({
  ...job,
  fields: {...job.fields},
  files: job.files.map(file => ({...file})),
});

export const patchJob = (entry: QueueEntry, changes: Partial<QueueJob>): QueueEntry => ({
  ...entry,
  job: {...entry.job, ...changes},
});

export const refuse = (entry: QueueEntry, error: string): QueueEntry =>
  patchJob(entry, {status: 'failed', rejected: true, error});

export const waitsForParent = ({job, afterDone}: QueueEntry) => Boolean(job.after) && !afterDone;

/** True while the job waits to be sent. */
export const isUnsent = ({job}: QueueEntry) =>
  !job.rejected && (job.status === 'saved' || job.status === 'failed');
