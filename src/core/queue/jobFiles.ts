import {copyFile, fileExists, listFolder, readFile, deleteFolder as remove} from '../../platform/Files';
import type {QueueFile} from './QueueJob';

const FOLDER = 'qm-queue';

/** Nothing of the job is kept: the member must do it again, and is told so. */
export class CouldNotSave extends Error {
  message = 'Could not save this on the phone. Please try again.';
}

export const safeName = (name: string, index: number) =>
  `${index}-${(name || 'file').replace(/[^A-Za-z0-9._-]/g, '_').slice(-80)}`;

/** Copies a job's files to where only the queue deletes them: the camera's own may be gone tomorrow. */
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

/** Gives whether the folder is gone. */
export async function deleteFolder(dir: string | null): Promise<boolean> {
  if (!dir) return true;
  return remove(dir).then(
    () => true,
    () => false,
  );
}

/** A check that fails proves nothing, so the files count as there. */
export async function filesPresent(files: QueueFile[]): Promise<boolean> {
  const present = await Promise.all(files.map(({uri}) => fileExists(uri).catch(() => true)));
  return present.every(Boolean);
}

/** Deletes the copies of jobs that never came to be, because the app ended while it copied. */
export async function deleteLeftovers(jobIds: Set<string>, olderThan: number) {
  const folders = await listFolder(FOLDER).catch((): string[] => []);
  for (const name of folders) {
    const madeAt = Number(name.split('_')[1]);
    if (!jobIds.has(name) && madeAt < olderThan) await deleteFolder(`${FOLDER}/${name}`);
  }
}
