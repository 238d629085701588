/** The installed copy of the app, which starts without a connection. The service worker in `serviceWorker/` keeps it. */
import {isWebKit} from './isWebKit';

const TAKE_OVER_MS = 5000;
const REMIND_EVERY_MS = 500;
/** The channel on which the service worker tells what percentage of a newer version has loaded. */
export const UPDATE_PROGRESS = 'quillmere.loading';

/** Installs a copy of this version. A newer version is loaded in the background and waits for the next start. */
export function registerServiceWorker() {
  if (!import.meta.env.PROD) return;
  navigator.serviceWorker?.register('/sw.js').catch(() => {});
  if (isWebKit()) document.addEventListener('visibilitychange', connectToCopy);
}

const currentRegistration = async () => navigator.serviceWorker?.getRegistration().catch(() => undefined);

/**
 * iPhones may end Safari's network process while the app is in the background. The page is then cut off from its installed
 * copy: offline, no further screen opens, and a newer version takes over while this one is still open.
 */
async function connectToCopy() {
  if (document.hidden) return;
  const findCopy = async () => (await currentRegistration())?.active;
  // The process may end unnoticed until the app asks for the first time. Then only the second answer is right.
  const copy = (await findCopy()) ?? (await findCopy());
  copy?.postMessage({type: 'CLAIM'});
}

/**
 * Reloads the app with a newer version if one is waiting. Only the window that holds the session may call this, and
 * only before it has opened a page or because the member asks for it: the reload closes what is open.
 */
export async function startNewestVersion(): Promise<void> {
  const waiting = (await currentRegistration())?.waiting;
  if (!waiting) return;
  // Chrome gives up the change of versions if anything is requested at that moment, such as the app's icon. It tries again
  // whenever a page opens, even in a frame. The frame loads a file that isn't kept on the phone: the older version would
  // have to serve a kept one, and be busy again. Some hosts answer with the app itself or a sign-in page, whose scripts the
  // sandbox blocks.
  const frame = Object.assign(document.createElement('iframe'), {
    src: '/robots.txt',
    sandbox: 'allow-same-origin',
    hidden: true,
  });
  const reminder = setInterval(() => document.body.append(frame), REMIND_EVERY_MS);
  const tookOver = await new Promise<boolean>(resolve => {
    navigator.serviceWorker.addEventListener('controllerchange', () => resolve(true), {once: true});
    setTimeout(() => resolve(false), TAKE_OVER_MS);
    waiting.postMessage({type: 'SKIP_WAITING'});
  });
  clearInterval(reminder);
  frame.remove();
  if (!tookOver) return;
  location.reload();
  await new Promise(() => {});
}

/** Why no newer version has started: there is none, it couldn't be loaded whole, or it waits for the next start. */
type NoUpdate = 'none' | 'failed' | 'waits';

interface Update {
  /** Called with the percentage of the newer version that has loaded. */
  onProgress: (percent: number) => void;
  /** Called when the newer version is ready. Returns false if a restart would interrupt what the member is doing. */
  mayStart: () => boolean;
}

/** Loads the newest version and restarts the app with it. */
export async function updateNow({onProgress, mayStart}: Update): Promise<NoUpdate> {
  const registration = await currentRegistration();
  if (!registration) return updateWithoutCopy(mayStart);
  const progress = new BroadcastChannel(UPDATE_PROGRESS);
  progress.onmessage = ({data}) => onProgress(data);
  try {
    // This fails without a connection, but a newer version may already be waiting.
    const hasChecked = await registration.update().then(
      () => true,
      () => false,
    );
    const installing = registration.installing;
    // Normally, a newer version that doesn't fit beside the older one isn't installed, and a full phone still starts
    // offline. But here the member asks for the newer one, and the older one may be deleted for it.
    installing?.postMessage({type: 'MAKE_ROOM'});
    if (installing) await installationEnd(installing, registration);
    if (installing?.state === 'installing') {
      // It was lost. Only a new page learns again what is installed.
      await reloadAppOnline(mayStart).catch(() => {});
      return 'failed';
    }
    if (!registration.waiting) {
      // The newer version may have taken over already. And on a full phone, the older copy may be gone by now, without room
      // for the newer one.
      const outcome = await updateWithoutCopy(mayStart);
      return outcome === 'none' && (installing || !hasChecked) ? 'failed' : outcome;
    }
  } finally {
    progress.close();
  }
  if (!mayStart()) return 'waits';
  await startNewestVersion();
  // If an iPhone has ended Safari's network process, the newer version has taken over, but this page still sees it wait.
  const outcome = await updateWithoutCopy(mayStart);
  return outcome === 'none' ? 'failed' : outcome;
}

/**
 * Resolves when a version is installed, has failed or is lost: iPhones may end Safari's network process, and with it the
 * installation. The version's state then stays "installing" for ever.
 */
const installationEnd = (version: ServiceWorker, registration: ServiceWorkerRegistration) =>
  new Promise<void>(resolve => {
    const checkState = () => {
      if (version.state !== 'installing') resolve();
    };
    version.addEventListener('statechange', checkState);
    checkState();
    // Safari answers this second check only once the installation has ended, or at once if the process ends.
    if (isWebKit())
      void registration
        .update()
        .catch(() => {})
        .then(() => resolve());
  });

/**
 * Updates where there is no installed copy, as in some browsers and on full phones: a reload gets the host's version.
 */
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
 * Reloads the app. Throws if the host doesn't answer, because the browser would then show its own error page, or if the
 * member has begun something else meanwhile.
 */
export async function reloadAppOnline(mayStart: Update['mayStart']): Promise<void> {
  await fetch('/', {method: 'HEAD', cache: 'no-store'});
  if (!mayStart()) throw new Error('The member has gone on.');
  location.reload();
  await new Promise(() => {});
}

const versionOf = (page: Document) => page.querySelector<HTMLMetaElement>('meta[name="version"]')?.content;
