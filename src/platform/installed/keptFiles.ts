import {fewAtOnce} from '../fewAtOnce';
import {checksumOf} from './checksum';
import {worker} from './serviceWorker';

/** What the build made: the address of each file with its checksum and size, and whether it waits for its first use. */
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

/** Where versions that checked nothing kept their files. */
const EARLIER_PLACE = /^(workbox-precache|engines$)/;

const place = () => caches.open('quillmere-app');
/** Files of two versions stand side by side until the older one has gone. */
const keyOf = ({address, checksum}: BuiltFile) => `${address}?${checksum}`;
const fits = async (answer: Response, {checksum}: BuiltFile) =>
  (await checksumOf(await answer.clone().arrayBuffer())) === checksum;

/** The file of this version at an address, if there is one. */
export const fileAt = (path: string) => files.get(path === '/' ? '/index.html' : path);

/** Fetches a file, and takes it only as the build made it: a host may answer with another version's, or with a page. */
async function load(file: BuiltFile, grew: (bytes: number) => void = () => {}): Promise<Response> {
  // What the browser itself has kept may be the wrong answer, for a year. The second question goes past that.
  for (const cache of ['default', 'reload'] as const) {
    let received = 0;
    const counted = (bytes: number) => {
      received += bytes;
      grew(bytes);
    };
    const answer = await fetch(file.address, {cache})
      .then(async got => new Response(await bodyOf(got, counted), got))
      .catch(() => null);
    if (answer?.ok && (await fits(answer, file))) return answer;
    grew(-received);
  }
  throw new Error(`${file.address} didn't come as the build made it.`);
}

async function bodyOf({body}: Response, grew: (bytes: number) => void): Promise<Blob | null> {
  if (!body) return null;
  const pieces: BlobPart[] = [];
  const reader = body.getReader();
  for (let {value} = await reader.read(); value; {value} = await reader.read()) {
    pieces.push(value);
    grew(value.length);
  }
  return new Blob(pieces);
}

let mayReplace = false;
/** From now on the version before gives up its files if this one finds no room beside them. */
export function makeRoom() {
  mayReplace = true;
}

/** Versions that checked nothing can't ask for it, and would stay for ever. */
const isOfEarlier = async () => (await caches.keys()).some(name => EARLIER_PLACE.test(name));

async function keep(file: BuiltFile, answer: Response) {
  const cache = await place();
  await cache.put(keyOf(file), answer.clone()).catch(async error => {
    if (!(mayReplace || (await isOfEarlier()))) throw error;
    await forgetOtherVersions();
    await cache.put(keyOf(file), answer);
  });
}

/** Also takes over what an earlier version has kept elsewhere. */
async function isKept(file: BuiltFile): Promise<boolean> {
  const cache = await place();
  const kept = await cache.match(keyOf(file));
  if (kept && (await fits(kept, file))) return true;
  await cache.delete(keyOf(file));
  const ofEarlier = await caches.match(file.address);
  if (!ofEarlier || !(await fits(ofEarlier, file))) return false;
  await keep(file, ofEarlier);
  return true;
}

/** Keeps this whole version, and loads only what isn't there yet. Fails if a single file can't be had as it was built. */
export async function keepThisVersion(tell: (share: number) => void) {
  const missing: BuiltFile[] = [];
  await fewAtOnce([...files.values()], async file => {
    if (!(await isKept(file)) && !file.onFirstUse) missing.push(file);
  });
  const size = missing.reduce((sum, {kilobytes}) => sum + kilobytes * 1024, 0);
  let loaded = 0;
  let isFull = false;
  try {
    await fewAtOnce(missing, async file => {
      if (isFull) return;
      const answer = await load(file, bytes => {
        loaded += bytes;
        tell(loaded / size);
      });
      await keep(file, answer).catch(() => {
        isFull = true;
      });
    });
  } finally {
    // Half a version is of no use, and would take the last room for the session and for unsent work.
    if (isFull) await forget(worker.registration.active ? missing : [...files.values()]);
  }
  if (isFull) throw new Error('The phone has no room for this version.');
  tell(1);
}

async function forget(unneeded: BuiltFile[]) {
  const cache = await place();
  for (const file of unneeded) await cache.delete(keyOf(file));
}

/** After so long without a word about what it has kept, a browser may never say one. */
const SILENT_AFTER_MS = 3000;

const unlessSilent = <Answer>(work: Promise<Answer>) =>
  Promise.race([work, new Promise<undefined>(resolve => setTimeout(resolve, SILENT_AFTER_MS))]);

/** A file as the page needs it: kept, or fetched now and kept from then on. */
export async function give(file: BuiltFile): Promise<Response> {
  // Some browsers can't open what they have kept any more. The host is still there.
  const kept = place()
    .then(cache => cache.match(keyOf(file)))
    .catch(() => undefined);
  const inTime = await unlessSilent(kept);
  if (inTime) return inTime;
  const loaded = load(file).then(async answer => {
    // A full phone can still use it.
    await unlessSilent(keep(file, answer.clone()).catch(() => {}));
    return answer;
  });
  // Whichever comes first: the phone may only be slow, and the line may bring nothing.
  return Promise.any([kept.then(late => late ?? loaded), loaded]);
}

/** What is deleted with its whole place takes up room as long as the version before has that open. */
async function empty(cache: Cache, isOwn: (url: string) => boolean = () => false) {
  for (const kept of await cache.keys()) if (!isOwn(kept.url)) await cache.delete(kept);
}

export async function forgetOtherVersions() {
  const own = new Set([...files.values()].map(file => new URL(keyOf(file), location.origin).href));
  await empty(await place(), url => own.has(url));
  for (const name of await caches.keys()) {
    if (!EARLIER_PLACE.test(name)) continue;
    await empty(await caches.open(name));
    await caches.delete(name);
  }
}
