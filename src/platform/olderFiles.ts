/**
 * Earlier versions of the app kept its files in the browser's private file system, where many browsers don't let a page
 * write. This file finds and deletes what they have left there, such as photos that aren't sent yet.
 */

async function folderAt(names: string[]) {
  let folder = await navigator.storage.getDirectory();
  for (const name of names) folder = await folder.getDirectoryHandle(name);
  return folder;
}

/** Returns what `find` finds, or null if there is nothing. Browsers without `createWritable` never had such files. */
async function findOrNull<Found>(find: () => Promise<Found>): Promise<Found | null> {
  if (!('createWritable' in (globalThis.FileSystemFileHandle?.prototype ?? {}))) return null;
  try {
    return await find();
  } catch (error) {
    // Private windows throw a SecurityError.
    if (error instanceof DOMException && ['NotFoundError', 'SecurityError'].includes(error.name)) return null;
    throw error;
  }
}

const splitPath = (path: string) => {
  const names = path.split('/');
  return {name: names.pop()!, names};
};

export const olderFile = (path: string): Promise<File | null> =>
  findOrNull(async () => {
    const {name, names} = splitPath(path);
    return (await (await folderAt(names)).getFileHandle(name)).getFile();
  });

/** The names of what is in a folder. */
export async function olderNames(path: string): Promise<string[]> {
  const names: string[] = [];
  await findOrNull(async () => {
    for await (const name of (await folderAt(path.split('/'))).keys()) names.push(name);
  }).catch(ignoreError);
  return names;
}

/** Deletes a file, or a folder with all that is in it. */
export const removeOlder = (path: string): Promise<unknown> =>
  findOrNull(async () => {
    const {name, names} = splitPath(path);
    await (await folderAt(names)).removeEntry(name, {recursive: true});
  }).catch(ignoreError);

/**
 * Ignores errors: each start tries again, and a browser that can't open the old files must still work with the new
 * ones.
 */
const ignoreError = () => {};
