// biome-ignore-all lint/plugin/heldInMemory: this state is only about files, and a sign-out deletes all of them.
import {sessionNumber} from '../../core/session/session';
import {copyFile, deleteFile, deleteFolder, listFolder} from '../../platform/Files';
import {CARD_PHOTO, type PhotoSpec, type PreparedPhoto, preparePhoto} from '../cardRead/preparePhoto';
import {officersOwnCheck, unsentFilesOfChecks, useKYCStore} from '../kycStore';
import {IDENTITY_FOLDER} from './identityFolder';

/** A folder's name can be a session's id, which comes from the server and could be any text. */
const pathOf = (photoFolder: string) => `${IDENTITY_FOLDER}/${photoFolder.replace(/[^\w-]/g, '_')}`;
const photoFolderOf = (photo: string) => photo.split('/').at(-2)!;
const extensionOf = (file: string) => file.slice(file.lastIndexOf('.') + 1);

/** The folders that have got photos since the app started. `dropPhotosExcept` leaves them alone. */
const usedSinceStart = new Set<string>();

/** Running file operations. Deleting a folder waits for them: a photo written later would bring the folder back. */
const runningWrites = new Set<Promise<unknown>>();
function track<Result>(work: Promise<Result>): Promise<Result> {
  runningWrites.add(work);
  const end = () => runningWrites.delete(work);
  work.then(end, end);
  return work;
}
const deleteAfterWrites = (path: string) =>
  track(Promise.allSettled([...runningWrites]).then(() => deleteFolder(path)));

/** Moves a new photo or recording into its folder, and returns its new address. */
export const keepPhoto = (photoFolder: string, taken: string): Promise<string> =>
  track(keep(photoFolder, taken));

async function keep(photoFolder: string, taken: string) {
  const session = sessionNumber();
  usedSinceStart.add(pathOf(photoFolder));
  try {
    const photo = await copyFile(
      taken,
      `${pathOf(photoFolder)}/${crypto.randomUUID()}.${extensionOf(taken)}`,
    );
    if (session === sessionNumber()) return photo;
    await deleteFile(photo);
    throw new Error('The member has signed out.');
  } finally {
    await deleteFile(taken);
  }
}

const prepared = new Map<string, Promise<PreparedPhoto>>();

/** Returns the smaller copy of a photo that is sent. It is made once, and deleted with the photo. */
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
    return {...smaller, uri: await keepPhoto(photoFolderOf(photo), smaller.uri)};
  } catch {
    // If the phone has no room for the copy, the photo is sent as it was taken.
    return {...smaller, uri: photo, bytes: null, resized: false};
  }
}

/**
 * Deletes a photo and its smaller copy in the background. A photo that is still being sent is deleted at the next start
 * instead: if the member takes no other one, the server still needs it.
 */
export function dropPhoto(photo: string): void {
  if (unsentFilesOfChecks().includes(photo)) return;
  const copy = prepared.get(photo);
  prepared.delete(photo);
  track(deleteFile(photo)).catch(() => {});
  copy?.then(({uri}) => track(deleteFile(uri))).catch(() => {});
}

/** Deletes all photos and recordings in this folder. */
export async function dropPhotosOf(photoFolder: string): Promise<void> {
  for (const [photo, copy] of prepared) {
    if (!photo.includes(`/${pathOf(photoFolder)}/`)) continue;
    await copy;
    prepared.delete(photo);
  }
  await deleteAfterWrites(pathOf(photoFolder));
}

// When the store changes to another session, delete the photos of the one before. An officer's own session keeps its
// photos: it is only set aside while her tablet serves a member.
useKYCStore.subscribe((check, before) => {
  const previous = before.sessionId;
  if (previous && previous !== check.sessionId && previous !== officersOwnCheck()?.sessionId)
    void dropPhotosOf(previous);
});

/**
 * Deletes photos left by an earlier run of the app, except those in `needed`. A phone with little memory may
 * have closed the app in the middle of a registration.
 */
export async function dropPhotosExcept(needed: readonly string[]): Promise<void> {
  for (const photoFolder of await listFolder(IDENTITY_FOLDER)) {
    const path = pathOf(photoFolder);
    if (usedSinceStart.has(path)) continue;
    const photos = (await listFolder(path)).map(name => `file:///${path}/${name}`);
    if (!photos.some(photo => needed.includes(photo))) await deleteFolder(path);
    else for (const photo of photos) if (!needed.includes(photo)) await deleteFile(photo);
  }
}

/** Deletes all photos and recordings. */
export async function dropAllPhotos(): Promise<void> {
  prepared.clear();
  await deleteAfterWrites(IDENTITY_FOLDER);
}
