import {enqueue, listJobs, type NewQueueJob, retryNow} from '../src/core/queue/jobQueue';
import {hasReadStorage} from '../src/core/queue/queueStorage';
import {useAuthStore} from '../src/core/session/session';
import {currentOwner} from '../src/core/session/WorkOwner';
import {writeCacheFile} from '../src/platform/Files';
import type {SoakJob} from './SoakJob';

export interface Credentials {
  id: string;
  phone: string;
  pin: string;
}

const pause = (atMostMs: number) => new Promise(resolve => setTimeout(resolve, Math.random() * atMostMs));

async function signIn({phone, pin}: Credentials): Promise<void> {
  for (;;) {
    try {
      const answer = await fetch('/api/auth/login-pin', {method: 'POST', body: JSON.stringify({phone, pin})});
      const {user, accessToken, refreshToken} = (await answer.json()).data;
      return useAuthStore.getState().login(user, accessToken, refreshToken);
    } catch {
      await pause(200);
    }
  }
}

/** Tells `soak.ts` that the app has taken this job over, so that the job is never handed over again. */
declare const confirmed: (name: string) => Promise<void>;

/** Hands a job to the queue as a screen does, photos first. */
async function handOver({name, parent, files, signed, sequence, refused}: SoakJob) {
  const parentJob = listJobs().find(job => job.label === parent);
  // The queue has lost the parent. Without it, this job can't be sent, and `soak.ts` counts both as lost.
  if (parent && !parentJob) return;
  const parentId = parentJob?.id;
  const photos = files.map(async (size, index) => ({
    field: `photo${index}`,
    uri: await writeCacheFile(new Blob([new Uint8Array(size)]), 'jpg'),
    name: `${index}.jpg`,
    type: 'image/jpeg',
  }));
  // Read the owner before the photos are written: another member may sign in meanwhile.
  const owner = currentOwner();
  const written = await Promise.all(photos);
  const job: NewQueueJob = {
    kind: 'soak',
    method: 'POST',
    path: parentId ? '/queued-jobs/PARENT/parts' : signed ? '/queued-jobs/signed' : '/queued-jobs',
    fields: {name, refuse: refused},
    files: written,
    signed,
    sequence,
    label: name,
    meta: {},
    after: parentId ? {jobId: parentId, idPath: 'job.id', placeholder: 'PARENT'} : undefined,
  };
  await enqueue(job, owner);
}

/** The functions that `soak.ts` calls in the page. */
const phone = {
  /** Signs the member in and hands over those of her jobs that the app doesn't have yet. */
  async use(member: Credentials, work: SoakJob[]) {
    if (useAuthStore.getState().user?.id !== member.id) await signIn(member);
    void retryNow();
    while (!hasReadStorage()) await pause(10);
    const isInQueue = (job: SoakJob) => listJobs().some(({label}) => label === job.name);
    for (const job of work) {
      if (useAuthStore.getState().user?.id !== member.id) return;
      // An earlier page may have been killed after it had added this job, but before it could confirm that.
      if (!isInQueue(job)) await handOver(job);
      await confirmed(job.name);
      await pause(20);
    }
    await retryNow();
  },
  sendNow: retryNow,
  jobs: () =>
    listJobs().map(({label, status, rejected, attempts, error}) => ({
      label,
      status,
      rejected,
      attempts,
      error,
    })),
};

export type Phone = typeof phone;
Object.assign(globalThis, {phone});
