import {createStore, get, promisifyRequest, set} from 'idb-keyval';
import {olderFile, olderNames, removeOlder} from './olderFiles';
import {forgetSnapshot, snapshotAt, snapshotFile} from './Snapshots';

/**
 * The app's own files. A file is handed around by its address, which begins with file:// as on a phone. Folders come
 * into being with their first file.
 */

/** Where photos and recordings go first. They last until the next start: what is needed longer is copied. */
const CACHE = 'cache';

/** Plain bytes: in private windows, and in older browsers, this is all that a page can store. */
interface KeptFile {
  content: ArrayBuffer;
  type: string;
}

/** By their paths. */
const files = createStore('quillmere-files', 'files');

const within = (folder: string) => IDBKeyRange.bound(`${folder}/`, `${folder}/\uffff`);

const addressOf = (path: string) => `file:///${path.split('/').map(encodeURIComponent).join('/')}`;

function pathOf(address: string) {
  if (!address.startsWith('file:///')) throw new TypeError('This is not the address of a file.');
  return address.slice('file:///'.length).split('/').map(decodeURIComponent).join('/');
}

/** Writes a file whole or not at all, over one that was there, and gives its address. */
export async function writeFile(path: string, content: Blob | string): Promise<string> {
  const blob = new Blob([content], {type: content instanceof Blob ? content.type : 'text/plain'});
  await set(path, {content: await blob.arrayBuffer(), type: blob.type} satisfies KeptFile, files);
  return addressOf(path);
}

/** Writes a file that nobody needs for long. The ending, such as "jpg", tells what is in it. */
export const writeCacheFile = (content: Blob, ending: string): Promise<string> =>
  writeFile(`${CACHE}/${Date.now()}-${crypto.randomUUID()}.${ending}`, content);

/** Deletes what earlier runs of the app have left in the cache: the phone may have ended one at any moment. */
export async function sweepCache(startedAt = performance.timeOrigin): Promise<void> {
  for (const name of await listFolder(CACHE)) {
    const writtenAt = Number.parseInt(name, 10) || 0;
    if (writtenAt < startedAt) await remove(`${CACHE}/${name}`);
  }
}

export async function readFile(address: string): Promise<File> {
  const snapshot = await snapshotFile(address);
  if (snapshot) return snapshot;
  const path = pathOf(address);
  const kept = await get<KeptFile>(path, files);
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
  await files('readwrite', kept => {
    kept.delete(path);
    kept.delete(within(path));
    return promisifyRequest(kept.transaction);
  });
  await removeOlder(path);
}

/** The names of what is in a folder; none when there is no such folder. */
export async function listFolder(path: string): Promise<string[]> {
  const paths = await files('readonly', kept => promisifyRequest(kept.getAllKeys(within(path))));
  const depth = path.split('/').length;
  const names = paths.map(found => String(found).split('/')[depth]!);
  return [...new Set([...names, ...(await olderNames(path))])];
}
