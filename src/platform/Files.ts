import {promisifyRequest} from 'idb-keyval';
import {olderFile, olderNames, removeOlder} from './olderFiles';
import {openStore, readValue} from './openStore';
import {forgetSnapshot, snapshotAt, snapshotFile} from './Snapshots';

/**
 * The app's own files. Each is known by its address, which begins with file:// as on a phone. Folders appear with their
 * first file.
 */

/** Holds plain bytes, because private windows and older browsers can't store a Blob. */
interface FileData {
  content: ArrayBuffer;
  type: string;
}

/** The folder for new photos and recordings. They are only in memory, because most are sent and deleted at once. */
const CACHE = 'cache';

/** Files that are only in memory, by path: those in `CACHE`, and those that the phone has no room for. */
const inMemory = new Map<string, FileData>();

/** The stored files, by path. */
const files = openStore('quillmere-files', 'files');

const pathsIn = (folder: string) => IDBKeyRange.bound(`${folder}/`, `${folder}/\uffff`);

const addressOf = (path: string) => `file:///${path.split('/').map(encodeURIComponent).join('/')}`;

function pathOf(address: string) {
  if (!address.startsWith('file:///')) throw new TypeError('This is not the address of a file.');
  return address.slice('file:///'.length).split('/').map(decodeURIComponent).join('/');
}

const toFileData = async (content: Blob | string): Promise<FileData> => {
  const blob = new Blob([content], {type: content instanceof Blob ? content.type : 'text/plain'});
  return {content: await blob.arrayBuffer(), type: blob.type};
};

/**
 * Writes a file and returns its address. If this fails, an older file at the same path stays as it was. A file that the
 * phone has no room for lasts only as long as the app runs; `isStoredOnPhone` tells.
 */
export async function writeFile(path: string, content: Blob | string): Promise<string> {
  const file = await toFileData(content);
  inMemory.set(path, file);
  await files('readwrite', async store => {
    store.put(file, path);
    await promisifyRequest(store.transaction);
    // On slow storage, this line runs long after `openStore` has given up. A newer file may have the same path by then.
    if (inMemory.get(path) === file) inMemory.delete(path);
  }).catch(() => {});
  return addressOf(path);
}

/** Keeps a file in memory and returns its address. `ending` is the file name's, such as "jpg". */
export async function writeCacheFile(content: Blob, ending: string): Promise<string> {
  const path = `${CACHE}/${crypto.randomUUID()}.${ending}`;
  inMemory.set(path, await toFileData(content));
  return addressOf(path);
}

const COPIED_WITHIN_MS = 10_000;

/**
 * Deletes the files that are now in `CACHE`, but only after a while: a report that is being saved may still copy them.
 */
export function clearCache(): void {
  const cached = [...inMemory.keys()].filter(path => path.startsWith(`${CACHE}/`));
  setTimeout(() => {
    for (const path of cached) inMemory.delete(path);
  }, COPIED_WITHIN_MS);
}

/** True when a file is stored on the phone and outlives the app. */
export const isStoredOnPhone = (address: string): boolean => !inMemory.has(pathOf(address));

/** Deletes the cached files that earlier versions of the app stored on the phone. */
export const deleteStoredCache = (): Promise<void> => removeStored(CACHE);

export async function readFile(address: string): Promise<File> {
  const snapshot = await snapshotFile(address);
  if (snapshot) return snapshot;
  const path = pathOf(address);
  const file = inMemory.get(path) ?? (await readValue<FileData>(path, files));
  if (file) return new File([file.content], path.split('/').at(-1)!, {type: file.type});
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
  const key = await files('readonly', store => promisifyRequest(store.getKey(path)));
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
  for (const other of inMemory.keys()) {
    if (other === path || other.startsWith(`${path}/`)) inMemory.delete(other);
  }
  // Files in `CACHE` are only in memory, so the slow question to the phone's storage isn't needed.
  if (!path.startsWith(`${CACHE}/`)) await removeStored(path);
}

async function removeStored(path: string) {
  await files('readwrite', store => {
    store.delete(path);
    store.delete(pathsIn(path));
    return promisifyRequest(store.transaction);
  });
  await removeOlder(path);
}

/** The names of what is in a folder; none if there is no such folder. */
export async function listFolder(path: string): Promise<string[]> {
  const stored = await files('readonly', store => promisifyRequest(store.getAllKeys(pathsIn(path))));
  const paths = [...stored, ...[...inMemory.keys()].filter(known => known.startsWith(`${path}/`))];
  const depth = path.split('/').length;
  const names = paths.map(found => String(found).split('/')[depth]!);
  return [...new Set([...names, ...(await olderNames(path))])];
}
