import {get, promisifyRequest} from 'idb-keyval';
import {olderFile, olderNames, removeOlder} from './olderFiles';
import {openStore} from './openStore';
import {forgetSnapshot, snapshotAt, snapshotFile} from './Snapshots';

/**
 * The app's own files. A file is handed around by its address, which begins with file:// as on a phone. Folders come
 * into being with their first file.
 */

/** Plain bytes: in private windows, and in older browsers, this is all that a page can store. */
interface KeptFile {
  content: ArrayBuffer;
  type: string;
}

/** Where photos and recordings go first: into memory alone, for most are sent and deleted at once. */
const CACHE = 'cache';

/** By their paths: what nobody needs for long, and what the phone has no room for. */
const inMemory = new Map<string, KeptFile>();

/** By their paths. */
const files = openStore('quillmere-files', 'files');

const within = (folder: string) => IDBKeyRange.bound(`${folder}/`, `${folder}/\uffff`);

const addressOf = (path: string) => `file:///${path.split('/').map(encodeURIComponent).join('/')}`;

function pathOf(address: string) {
  if (!address.startsWith('file:///')) throw new TypeError('This is not the address of a file.');
  return address.slice('file:///'.length).split('/').map(decodeURIComponent).join('/');
}

const asKept = async (content: Blob | string): Promise<KeptFile> => {
  const blob = new Blob([content], {type: content instanceof Blob ? content.type : 'text/plain'});
  return {content: await blob.arrayBuffer(), type: blob.type};
};

/**
 * Writes a file whole or not at all, over one that was there, and gives its address. What the phone has no room for
 * lasts as long as the app runs; `isOnPhone` tells.
 */
export async function writeFile(path: string, content: Blob | string): Promise<string> {
  const file = await asKept(content);
  inMemory.set(path, file);
  await files('readwrite', async kept => {
    kept.put(file, path);
    await promisifyRequest(kept.transaction);
    // Perhaps long after it was waited for.
    if (inMemory.get(path) === file) inMemory.delete(path);
  }).catch(() => {});
  return addressOf(path);
}

/** Keeps a file in memory. The ending, such as "jpg", tells what is in it. */
export async function writeCacheFile(content: Blob, ending: string): Promise<string> {
  const path = `${CACHE}/${crypto.randomUUID()}.${ending}`;
  inMemory.set(path, await asKept(content));
  return addressOf(path);
}

const TAKEN_OVER_WITHIN_MS = 10_000;

/** Deletes what is in memory alone by now, once a report that was just being saved has its own copy. */
export function clearCache(): void {
  const left = [...inMemory.keys()].filter(path => path.startsWith(`${CACHE}/`));
  setTimeout(() => {
    for (const path of left) inMemory.delete(path);
  }, TAKEN_OVER_WITHIN_MS);
}

/** Whether a file outlives the app. */
export const isOnPhone = (address: string): boolean => !inMemory.has(pathOf(address));

/** Deletes what earlier versions of the app, which wrote such files to the phone, have left there. */
export const sweepCache = (): Promise<void> => removeStored(CACHE);

export async function readFile(address: string): Promise<File> {
  const snapshot = await snapshotFile(address);
  if (snapshot) return snapshot;
  const path = pathOf(address);
  const kept = inMemory.get(path) ?? (await get<KeptFile>(path, files));
  if (kept) return new File([kept.content], path.split('/').at(-1)!, {type: kept.type});
  const older = await olderFile(path);
  if (older) return older;
  throw new DOMException('There is no such file.', 'NotFoundError');
}

export async function copyFile(address: string, path: string): Promise<string> {
  return writeFile(path, await readFile(address));
}

export async function fileExists(address: string): Promise<boolean> {
  if (snapshotAt(address)) return true;
  const path = pathOf(address);
  if (inMemory.has(path)) return true;
  const key = await files('readonly', kept => promisifyRequest(kept.getKey(path)));
  return key !== undefined || (await olderFile(path)) !== null;
}

export async function deleteFile(address: string): Promise<void> {
  if (!forgetSnapshot(address)) await remove(pathOf(address));
}

/** Deletes a folder with all that is in it. */
export async function deleteFolder(path: string): Promise<void> {
  await remove(path);
}

async function remove(path: string) {
  for (const held of inMemory.keys()) {
    if (held === path || held.startsWith(`${path}/`)) inMemory.delete(held);
  }
  // So that a photo which was never stored goes without asking the phone.
  if (!path.startsWith(`${CACHE}/`)) await removeStored(path);
}

async function removeStored(path: string) {
  await files('readwrite', kept => {
    kept.delete(path);
    kept.delete(within(path));
    return promisifyRequest(kept.transaction);
  });
  await removeOlder(path);
}

/** The names of what is in a folder; none when there is no such folder. */
export async function listFolder(path: string): Promise<string[]> {
  const stored = await files('readonly', kept => promisifyRequest(kept.getAllKeys(within(path))));
  const paths = [...stored, ...[...inMemory.keys()].filter(held => held.startsWith(`${path}/`))];
  const depth = path.split('/').length;
  const names = paths.map(found => String(found).split('/')[depth]!);
  return [...new Set([...names, ...(await olderNames(path))])];
}
