// biome-ignore-all lint/plugin/heldInMemory: files stay until they are deleted, which a sign-out does with all of them.
import {sessionNumber} from '../../core/session/session';
import {copyFile, deleteFile, deleteFolder, listFolder} from '../../platform/Files';
import {CARD_PHOTO, type PhotoSpec, type PreparedPhoto, preparePhoto} from '../cardRead/preparePhoto';
import {filesOfChecks, officersOwnCheck, useKYCStore} from '../kycStore';

/**
 * The one owner of all photos and recordings that show who a member is. Each lies in the folder of the check that it
 * was taken for, so that nothing has to be written down for it to be found and deleted.
 */
const ROOM = 'identity';

/** The name of a check comes from the server and could be any text. */
const folderOf = (check: string) => `${ROOM}/${check.replace(/[^\w-]/g, '_')}`;
const checkOf = (photo: string) => photo.split('/').at(-2)!;
const endingOf = (file: string) => file.slice(file.lastIndexOf('.') + 1);

/** What was kept since the app started: it can't be left over from before. */
const usedSinceStart = new Set<string>();

/** What is still being written into a folder would come back after the folder was deleted. */
const atWork = new Set<Promise<unknown>>();
function track<Result>(work: Promise<Result>): Promise<Result> {
  atWork.add(work);
  const end = () => atWork.delete(work);
  work.then(end, end);
  return work;
}
const deleteWhole = (folder: string) =>
  track(Promise.allSettled([...atWork]).then(() => deleteFolder(folder)));

/** Takes what the camera has just made into the care of a check, and gives its new address. */
export const keepPhoto = (check: string, taken: string): Promise<string> => track(keep(check, taken));

async function keep(check: string, taken: string) {
  const session = sessionNumber();
  usedSinceStart.add(folderOf(check));
  try {
    const photo = await copyFile(taken, `${folderOf(check)}/${crypto.randomUUID()}.${endingOf(taken)}`);
    if (session === sessionNumber()) return photo;
    await deleteFile(photo);
    throw new Error('The member has signed out.');
  } finally {
    await deleteFile(taken);
  }
}

const prepared = new Map<string, Promise<PreparedPhoto>>();

/** A photo as it is sent: smaller. It's made once, lies beside the photo and goes with it. */
export function preparedPhoto(photo: string, spec: PhotoSpec = CARD_PHOTO): Promise<PreparedPhoto> {
  const known = prepared.get(photo);
  if (known) return known;
  const preparing = prepare(photo, spec);
  prepared.set(photo, preparing);
  return preparing;
}

async function prepare(photo: string, spec: PhotoSpec): Promise<PreparedPhoto> {
  const smaller = await preparePhoto(photo, spec);
  if (!smaller.resized) return smaller;
  try {
    return {...smaller, uri: await keepPhoto(checkOf(photo), smaller.uri)};
  } catch {
    // A phone without room for both sends the photo as it was taken.
    return {...smaller, uri: photo, bytes: null, resized: false};
  }
}

/**
 * Deletes a photo, with the copy that was made of it. Nobody needs to wait for it. One that is still on its way to the
 * server stays until the next start: if no other follows, it's the one that counts.
 */
export function dropPhoto(photo: string): void {
  if (filesOfChecks().includes(photo)) return;
  const copy = prepared.get(photo);
  prepared.delete(photo);
  track(deleteFile(photo)).catch(() => {});
  copy?.then(({uri}) => track(deleteFile(uri))).catch(() => {});
}

/** Deletes all that was taken for a check. */
export async function dropPhotosOf(check: string): Promise<void> {
  for (const [photo, copy] of prepared) {
    if (!photo.includes(`/${folderOf(check)}/`)) continue;
    await copy;
    prepared.delete(photo);
  }
  await deleteWhole(folderOf(check));
}

// The photos of a check go with it. An officer's own lie aside while hers does.
useKYCStore.subscribe((check, before) => {
  const left = before.sessionId;
  if (left && left !== check.sessionId && left !== officersOwnCheck()?.sessionId) void dropPhotosOf(left);
});

/**
 * Deletes what an earlier run of the app has left behind: a phone with little memory may have ended it in the middle
 * of a registration. Only what is still needed stays.
 */
export async function dropLeftPhotos(needed: readonly string[]): Promise<void> {
  for (const check of await listFolder(ROOM)) {
    const folder = folderOf(check);
    if (usedSinceStart.has(folder)) continue;
    const photos = (await listFolder(folder)).map(name => `file:///${folder}/${name}`);
    if (!photos.some(photo => needed.includes(photo))) await deleteFolder(folder);
    else for (const photo of photos) if (!needed.includes(photo)) await deleteFile(photo);
  }
}

/** Deletes the photos of all checks. */
export async function dropAllPhotos(): Promise<void> {
  prepared.clear();
  await deleteWhole(ROOM);
}
