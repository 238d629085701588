import {fewAtOnce} from '../fewAtOnce';
import {checksumOf} from './checksum';
import {worker} from './serviceWorker';

/** The files that the build made, by address. Those with `onFirstUse` are loaded only when they're needed. */
export type BuiltFiles = Record<string, [checksum: string, kilobytes: number, onFirstUse?: 1]>;
declare const __BUILT_FILES__: BuiltFiles;

interface BuiltFile {
  address: string;
  checksum: string;
  kilobytes: number;
  onFirstUse: boolean;
}
const files = new Map<string, BuiltFile>(
  Object.entries(__BUILT_FILES__).map(([address, [checksum, kilobytes, onFirstUse]]) => [
    address,
    {address, checksum, kilobytes, onFirstUse: Boolean(onFirstUse)},
  ]),
);

/**
 * On a weak connection, a larger file would hold up the answers of the servers for seconds. Keep this above the size of
 * the first page's scripts: Firefox would load those twice if they were requested here without credentials.
 */
const LARGE_KB = 400;

/** The caches of earlier versions, which didn't check their files. */
const OLD_CACHE = /^(workbox-precache|engines$)/;

const openCache = () => caches.open('quillmere-app');
/** The checksum is part of the key, so that files of two versions can be kept until the older version is deleted. */
const keyOf = ({address, checksum}: BuiltFile) => `${address}?${checksum}`;
const isAsBuilt = async (answer: Response, {checksum}: BuiltFile) =>
  (await checksumOf(await answer.clone().arrayBuffer())) === checksum;

/** The file of this version at an address, if there is one. */
export const fileAt = (path: string) => files.get(path === '/' ? '/index.html' : path);

/**
 * Loads a file, but accepts it only as the build made it: a host may answer with another version's file or with a page.
 */
async function load(file: BuiltFile, onBytes: (bytes: number) => void = () => {}): Promise<Response> {
  // The browser's own cache may hold a wrong answer for up to a year. The second attempt goes past that cache.
  for (const cache of ['default', 'reload'] as const) {
    let received = 0;
    const countBytes = (bytes: number) => {
      received += bytes;
      onBytes(bytes);
    };
    // As in `fetchLargeFile`, large files are first requested without credentials.
    const isLarge = file.onFirstUse || file.kilobytes > LARGE_KB;
    const credentials = isLarge && cache === 'default' ? 'omit' : 'same-origin';
    const answer = await fetch(file.address, {cache, priority: 'low', credentials})
      .then(async got => new Response(await bodyOf(got, countBytes), got))
      .catch(() => null);
    if (answer?.ok && (await isAsBuilt(answer, file))) return answer;
    onBytes(-received);
  }
  throw new Error(`${file.address} didn't come as the build made it.`);
}

async function bodyOf({body}: Response, onBytes: (bytes: number) => void): Promise<Blob | null> {
  if (!body) return null;
  const pieces: BlobPart[] = [];
  const reader = body.getReader();
  for (let {value} = await reader.read(); value; {value} = await reader.read()) {
    pieces.push(value);
    onBytes(value.length);
  }
  return new Blob(pieces);
}

let mayReplace = false;
/** From now on, the files of the previous version are deleted if the phone has no room for both. */
export function makeRoom() {
  mayReplace = true;
}

/**
 * True when the previous version is one that didn't check its files. Such a version never asks for `makeRoom`, and
 * would stay on a full phone for ever.
 */
const hasOldCaches = async () => (await caches.keys()).some(name => OLD_CACHE.test(name));

async function addToCache(file: BuiltFile, answer: Response) {
  const cache = await openCache();
  await cache.put(keyOf(file), answer.clone()).catch(async error => {
    if (!(mayReplace || (await hasOldCaches()))) throw error;
    await deleteOtherVersions();
    await cache.put(keyOf(file), answer);
  });
}

/** Returns whether a file is in the cache. If an earlier version has it in another cache, it's copied from there. */
async function isCached(file: BuiltFile): Promise<boolean> {
  const cache = await openCache();
  const kept = await cache.match(keyOf(file));
  if (kept && (await isAsBuilt(kept, file))) return true;
  await cache.delete(keyOf(file));
  const old = await caches.match(file.address);
  if (!old || !(await isAsBuilt(old, file))) return false;
  await addToCache(file, old);
  return true;
}

/** Caches this whole version and loads only missing files. Fails if a single file can't be loaded as it was built. */
export async function cacheThisVersion(onProgress: (share: number) => void) {
  const missing: BuiltFile[] = [];
  await fewAtOnce([...files.values()], async file => {
    if (!(await isCached(file)) && !file.onFirstUse) missing.push(file);
  });
  const size = missing.reduce((sum, {kilobytes}) => sum + kilobytes * 1024, 0);
  let loaded = 0;
  let isFull = false;
  try {
    await fewAtOnce(missing, async file => {
      if (isFull) return;
      const answer = await load(file, bytes => {
        loaded += bytes;
        onProgress(loaded / size);
      });
      await addToCache(file, answer).catch(() => {
        isFull = true;
      });
    });
  } finally {
    // Half a version is useless, and would take the last room from the session and from unsent work.
    if (isFull) await deleteFiles(worker.registration.active ? missing : [...files.values()]);
  }
  if (isFull) throw new Error('The phone has no room for this version.');
  onProgress(1);
}

async function deleteFiles(unneeded: BuiltFile[]) {
  const cache = await openCache();
  for (const file of unneeded) await cache.delete(keyOf(file));
}

/** If the browser's cache hasn't answered after this long, it may never do so. */
const SILENT_AFTER_MS = 3000;

const orTimeout = <Answer>(work: Promise<Answer>) =>
  Promise.race([work, new Promise<undefined>(resolve => setTimeout(resolve, SILENT_AFTER_MS))]);

/** Returns a file from the cache, or loads it and keeps it from then on. */
export async function serveFile(file: BuiltFile): Promise<Response> {
  // Some browsers can no longer open their cache. Then the host's file is used.
  const cached = openCache()
    .then(cache => cache.match(keyOf(file)))
    .catch(() => undefined);
  const cachedInTime = await orTimeout(cached);
  if (cachedInTime) return cachedInTime;
  const loaded = load(file).then(async answer => {
    // Even if a full phone can't keep the file, the page can still use it.
    await orTimeout(addToCache(file, answer.clone()).catch(() => {}));
    return answer;
  });
  // Use the file that comes first: the cache may only be slow, and the host may not answer.
  return Promise.any([cached.then(late => late ?? loaded), loaded]);
}

/**
 * Deletes a cache's files one by one. If the whole cache were deleted, they'd still take up room for as long as the
 * previous version has it open.
 */
async function deleteFrom(cache: Cache, isNeeded: (url: string) => boolean = () => false) {
  for (const kept of await cache.keys()) if (!isNeeded(kept.url)) await cache.delete(kept);
}

export async function deleteOtherVersions() {
  const needed = new Set([...files.values()].map(file => new URL(keyOf(file), location.origin).href));
  await deleteFrom(await openCache(), url => needed.has(url));
  for (const name of await caches.keys()) {
    if (!OLD_CACHE.test(name)) continue;
    await deleteFrom(await caches.open(name));
    await caches.delete(name);
  }
}
