import {enqueue, listMyJobs, type NewQueueJob, STORAGE_KEY, startQueue} from '../../src/core/queue/jobQueue';
import {useAuthStore} from '../../src/core/session/session';
import {currentOwner} from '../../src/core/session/WorkOwner';
import {AsyncStorage} from '../../src/platform/AsyncStorage';
import {writeFile} from '../../src/platform/Files';

const HOUR = 3_600_000;

const doorAttempt = (): NewQueueJob => ({
  kind: 'canvass.attempt',
  method: 'POST',
  path: '/canvass/lists/5a3b1e00-0000-4000-8000-000000000001/attempts',
  fields: {
    doorId: crypto.randomUUID(),
    outcome: 'SPOKE',
    at: new Date().toISOString(),
    fix: {latitude: -1.2674, longitude: 36.7486, accuracy: 18},
    note: 'Asked for a lift to the polling station.',
  },
  signed: false,
  label: 'Kangemi, house 14',
  meta: {listId: '5a3b1e00-0000-4000-8000-000000000001'},
});

const timed = async (work: () => Promise<unknown>) => {
  const begun = performance.now();
  await work();
  return performance.now() - begun;
};

const bench = {
  signIn: () => useAuthStore.getState().login({id: 'amina'}, 'access', 'refresh'),

  /** Saves this many waiting jobs on the phone, as after a long day without signal. */
  async leaveWaiting(count: number) {
    await enqueue(doorAttempt(), currentOwner());
    const [entry] = JSON.parse((await AsyncStorage.getItem(STORAGE_KEY))!);
    const waiting = Array.from({length: count}, (_, index) => ({
      ...entry,
      job: {...entry.job, ...doorAttempt(), id: `job_1_${index}`, status: 'failed', attempts: 3},
      idempotencyKey: crypto.randomUUID(),
      nextAt: Date.now() + HOUR,
    }));
    await AsyncStorage.setItem(STORAGE_KEY, JSON.stringify(waiting));
  },

  /** Returns the milliseconds until the queue has read the member's jobs. */
  start: () =>
    timed(async () => {
      void startQueue();
      while (!listMyJobs().length) await new Promise(resolve => setTimeout(resolve));
    }),

  add: () => timed(() => enqueue(doorAttempt(), currentOwner())),

  async addWithPhoto() {
    const uri = await writeFile('cache/form.jpg', new Blob([new Uint8Array(300_000)]));
    const files = [{field: 'photo', uri, name: 'form.jpg', type: 'image/jpeg'}];
    return timed(() => enqueue({...doorAttempt(), files}, currentOwner()));
  },
};

Object.assign(globalThis, {bench});
