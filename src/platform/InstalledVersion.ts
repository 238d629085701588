/** The installed copy of the app, with which it starts without a connection. `installed/` is what keeps it. */

const TAKE_OVER_MS = 5000;
/** Here the service worker tells how many percent of a newer version have come. */
export const LOADING = 'quillmere.loading';

/** Keeps a copy of this version. A newer one is fetched meanwhile and waits for the next start. */
export function keepInstalled() {
  if (import.meta.env.PROD) navigator.serviceWorker?.register('/sw.js').catch(() => {});
}

const installed = async () => navigator.serviceWorker?.getRegistration().catch(() => undefined);

/**
 * Lets a newer version that waits take over, and starts again with it. Only the window that works may do
 * this, and only before anything is open in it or because the member asks for it.
 */
export async function startNewestVersion(): Promise<void> {
  const waiting = (await installed())?.waiting;
  if (!waiting) return;
  const tookOver = await new Promise<boolean>(resolve => {
    navigator.serviceWorker.addEventListener('controllerchange', () => resolve(true), {once: true});
    setTimeout(() => resolve(false), TAKE_OVER_MS);
    waiting.postMessage({type: 'SKIP_WAITING'});
  });
  if (!tookOver) return;
  location.reload();
  await new Promise(() => {});
}

/** Why no newer version started: there is none yet, it couldn't be loaded whole, or it waits for the next start. */
type NoUpdate = 'none' | 'failed' | 'waits';

interface Update {
  /** Told how many percent of the newer version have come. */
  tell: (percent: number) => void;
  /** Asked once it's there: the member may have gone on to something that a new start would end. */
  mayStart: () => boolean;
}

/** Fetches the newest version and starts again with it. */
export async function updateNow({tell, mayStart}: Update): Promise<NoUpdate> {
  const registration = await installed();
  if (!registration) return updateWithoutCopy(mayStart);
  const loading = new BroadcastChannel(LOADING);
  loading.onmessage = ({data}) => tell(data);
  try {
    // One that waits already will do if there's no connection now.
    const asked = await registration.update().then(
      () => true,
      () => false,
    );
    const coming = registration.installing;
    // By itself a newer version leaves the older one whole, so that a full phone still starts without a connection.
    coming?.postMessage({type: 'MAKE_ROOM'});
    if (coming) await settled(coming);
    if (!registration.waiting) {
      if (asked && !coming) return 'none';
      // The older copy may be given up by now, with no room for the whole newer one either.
      return (await updateWithoutCopy(mayStart)) === 'waits' ? 'waits' : 'failed';
    }
  } finally {
    loading.close();
  }
  if (!mayStart()) return 'waits';
  await startNewestVersion();
  return 'failed';
}

const settled = (version: ServiceWorker) =>
  new Promise<void>(resolve => {
    const look = () => {
      if (version.state !== 'installing') resolve();
    };
    version.addEventListener('statechange', look);
    look();
  });

/** Some browsers keep no copy, nor do phones that are quite full. There each start loads what the host has. */
async function updateWithoutCopy(mayStart: Update['mayStart']): Promise<NoUpdate> {
  try {
    const page = await (await fetch('/', {cache: 'no-store'})).text();
    const offered = versionOf(new DOMParser().parseFromString(page, 'text/html'));
    if (!offered || offered === versionOf(document)) return 'none';
  } catch {
    return 'failed';
  }
  if (!mayStart()) return 'waits';
  location.reload();
  return new Promise(() => {});
}

/**
 * Loads the app anew. Fails where the host doesn't answer, since the browser would show a page of its own then, and
 * where the member has gone on meanwhile.
 */
export async function startAgainOnline(mayStart: Update['mayStart']): Promise<void> {
  await fetch('/', {method: 'HEAD', cache: 'no-store'});
  if (!mayStart()) throw new Error('The member has gone on.');
  location.reload();
  await new Promise(() => {});
}

const versionOf = (page: Document) => page.querySelector<HTMLMetaElement>('meta[name="version"]')?.content;
