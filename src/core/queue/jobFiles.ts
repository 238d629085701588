import {copyFile, fileExists, listFolder, readFile, deleteFolder as remove} from '../../platform/Files';
import type {QueueFile} from './QueueJob';

const FOLDER = 'qm-queue';

/** Thrown if a job couldn't be saved: the member is told that she must do it again. */
export class CouldNotSave extends Error {
  message = 'Could not save this on the phone. Please try again.';
}

export const safeName = (name: string, index: number) =>
  `${index}-${(name || 'file').replace(/[^A-Za-z0-9._-]/g, '_').slice(-80)}`;

/** Copies a job's files to a folder of the queue: the originals, such as the camera's, may be gone before they are sent. */
export async function copyFiles(jobId: string, files: QueueFile[]) {
  if (!files.length) return {files, dir: null, bytes: 0};
  const dir = `${FOLDER}/${jobId}`;
  try {
    const copies: QueueFile[] = [];
    let bytes = 0;
    for (const [index, file] of files.entries()) {
      const uri = await copyFile(file.uri, `${dir}/${safeName(file.name, index)}`);
      copies.push({...file, uri});
      bytes += (await readFile(uri)).size;
    }
    return {files: copies, dir, bytes};
  } catch {
    await deleteFolder(dir);
    throw new CouldNotSave();
  }
}

/** Returns whether the folder is gone. */
export async function deleteFolder(dir: string | null): Promise<boolean> {
  if (!dir) return true;
  return remove(dir).then(
    () => true,
    () => false,
  );
}

/** Returns whether a job's files are still on the phone. If the check itself fails, they count as present. */
export async function filesPresent(files: QueueFile[]): Promise<boolean> {
  const present = await Promise.all(files.map(({uri}) => fileExists(uri).catch(() => true)));
  return present.every(Boolean);
}

/** Deletes copied files without a job: the app was closed while it copied them. */
export async function deleteLeftovers(jobIds: Set<string>, olderThan: number) {
  const folders = await listFolder(FOLDER).catch((): string[] => []);
  for (const name of folders) {
    const madeAt = Number(name.split('_')[1]);
    if (!jobIds.has(name) && madeAt < olderThan) await deleteFolder(`${FOLDER}/${name}`);
  }
}
