import {forgetSnapshot, snapshotFile} from './Snapshots';

/**
 * The app's own files, in the browser's private file system. A file is handed around by its address, which
 * begins with file:// as on a phone. Folders come into being with their first file.
 */

/** Where photos and recordings go first. They last until the next start: what is needed longer is copied. */
const CACHE = 'cache';

const addressOf = (path: string) => `file:///${path.split('/').map(encodeURIComponent).join('/')}`;

function pathOf(address: string) {
  if (!address.startsWith('file:///')) throw new TypeError('This is not the address of a file.');
  return address.slice('file:///'.length).split('/').map(decodeURIComponent).join('/');
}

async function folderAt(names: string[], create = false) {
  let folder = await navigator.storage.getDirectory();
  for (const name of names) folder = await folder.getDirectoryHandle(name, {create});
  return folder;
}

/** The folder that holds what lies at a path, and its name there. */
async function placeOf(path: string, create = false) {
  const names = path.split('/');
  const name = names.pop()!;
  return {folder: await folderAt(names, create), name};
}

const isMissing = (error: unknown) => error instanceof DOMException && error.name === 'NotFoundError';

function ignoreMissing(error: unknown) {
  if (!isMissing(error)) throw error;
}

/** Writes a file whole or not at all, over one that was there, and gives its address. */
export async function writeFile(path: string, content: Blob | string): Promise<string> {
  const {folder, name} = await placeOf(path, true);
  const file = await folder.getFileHandle(name, {create: true});
  const writing = await file.createWritable();
  try {
    await writing.write(content);
    await writing.close();
  } catch (error) {
    await writing.abort().catch(() => {});
    if (!(await file.getFile()).size) await folder.removeEntry(name);
    throw error;
  }
  return addressOf(path);
}

/** Writes a file that nobody needs for long. The ending, such as "jpg", tells what is in it. */
export const writeCacheFile = (content: Blob, ending: string): Promise<string> =>
  writeFile(`${CACHE}/${crypto.randomUUID()}.${ending}`, content);

/** Deletes what earlier runs of the app have left in the cache: the phone may have ended one at any moment. */
export async function sweepCache(startedAt = performance.timeOrigin): Promise<void> {
  for (const name of await listFolder(CACHE)) {
    const address = addressOf(`${CACHE}/${name}`);
    const {lastModified} = await readFile(address);
    if (lastModified < startedAt) await deleteFile(address);
  }
}

export async function readFile(address: string): Promise<File> {
  const snapshot = await snapshotFile(address);
  if (snapshot) return snapshot;
  const {folder, name} = await placeOf(pathOf(address));
  return (await folder.getFileHandle(name)).getFile();
}

export async function copyFile(address: string, path: string): Promise<string> {
  return writeFile(path, await readFile(address));
}

export async function fileExists(address: string): Promise<boolean> {
  try {
    await readFile(address);
    return true;
  } catch (error) {
    ignoreMissing(error);
    return false;
  }
}

export async function deleteFile(address: string): Promise<void> {
  if (!forgetSnapshot(address)) await remove(pathOf(address));
}

/** Deletes a folder with all that is in it. */
export async function deleteFolder(path: string): Promise<void> {
  await remove(path);
}

async function remove(path: string) {
  try {
    const {folder, name} = await placeOf(path);
    await folder.removeEntry(name, {recursive: true});
  } catch (error) {
    ignoreMissing(error);
  }
}

/** The names of what is in a folder; none when there is no such folder. */
export async function listFolder(path: string): Promise<string[]> {
  const names: string[] = [];
  try {
    for await (const name of (await folderAt(path.split('/'))).keys()) names.push(name);
  } catch (error) {
    ignoreMissing(error);
  }
  return names;
}
