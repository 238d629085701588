import {expect, test} from 'vitest';
import {AsyncStorage} from '../../platform/AsyncStorage';
import {patchJob, type QueueEntries, type QueueEntry} from './QueueJob';
import {STORAGE_KEY} from './queueStorage';

const code = new URL(import.meta.url).pathname.replace('.test.ts', '.ts');
/** Loads another copy of the module, with a memory of its own, as each window has. */
const openWindow = (name: string): Promise<typeof import('./queueStorage')> =>
  import(/* @vite-ignore */ `${code}?window=${name}`);

const added = (list: QueueEntries, turn: number) => [
  ...list,
  {job: {id: `job_${turn}`, attempts: 0}} as unknown as QueueEntry,
];
const sent = (list: QueueEntries, turn: number) =>
  list.map((entry, index) => (index === turn % list.length ? patchJob(entry, {attempts: turn}) : entry));
const cleared = (list: QueueEntries) => list.slice(1);

test('windows that write in turn see each other’s jobs, in a short list and in a long one', async () => {
  const windows = await Promise.all(['a', 'b'].map(openWindow));
  const held: QueueEntries[] = [[], []];
  let expected: QueueEntries = [];
  for (let turn = 0; turn < 300; turn++) {
    const which = turn % 7 < 4 ? 0 : 1;
    const before = await windows[which]!.readEntries(held[which]!);
    expect(before).toEqual(expected);
    const change = turn % 3 === 2 ? sent : turn < 150 ? added : cleared;
    expected = change(before, turn);
    expect(await windows[which]!.writeEntries(expected)).toBe(true);
    held[which] = expected;
  }
  const nextRun = await openWindow('c');
  expect(await nextRun.readEntries([])).toEqual(expected);
});

test('jobs stored by an older version, which kept no list of changes, are still there after the update', async () => {
  const olderJobs = added([], 1);
  await AsyncStorage.removeItem(`${STORAGE_KEY}.changes`);
  await AsyncStorage.setItem(STORAGE_KEY, JSON.stringify(olderJobs));
  expect(await (await openWindow('updated')).readEntries([])).toEqual(olderJobs);
});

test.each([
  ['all of the app’s data', () => true],
  ['only the latest changes', (key: string) => key.endsWith('.changes')],
])('jobs that a window holds are stored again after the browser has deleted %s', async (what, isDeleted) => {
  const open = await openWindow(what);
  let jobs = await open.readEntries([]);
  // In a long list, the latest jobs are stored only as changes.
  for (let turn = 1; turn <= 60; turn++) {
    jobs = added(jobs, 1000 + jobs.length);
    await open.writeEntries(jobs);
  }
  for (const key of await AsyncStorage.getAllKeys()) if (isDeleted(key)) await AsyncStorage.removeItem(key);
  const held = await open.readEntries(jobs);
  expect(held).toEqual(jobs);
  await open.writeEntries(held);
  expect(await (await openWindow(`start after ${what}`)).readEntries([])).toEqual(jobs);
});
