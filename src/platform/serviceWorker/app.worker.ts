/** The app's service worker. It keeps the app's files on the phone, but only exactly as the build made them. */
import {UPDATE_PROGRESS} from '../InstalledVersion';
import {WINDOW_LOCK} from '../OneWindow';
import {showPushMessages} from '../push/showPushMessages';
import {cacheThisVersion, deleteOtherVersions, fileAt, makeRoom, serveFile} from './cachedFiles';
import {worker} from './serviceWorker';

let replacesBrokenVersion = false;

/** A page that works with the session holds the lock `WINDOW_LOCK`; see OneWindow. */
async function isAppOpen() {
  if (!navigator.locks) return true;
  const {held = []} = await navigator.locks.query();
  return held.some(({name}) => name === WINDOW_LOCK);
}

async function install() {
  const channel = new BroadcastChannel(UPDATE_PROGRESS);
  let lastPercent = -1;
  await cacheThisVersion(share => {
    const percent = Math.floor(share * 100);
    if (percent !== lastPercent) channel.postMessage(percent);
    lastPercent = percent;
  });
  // Normally this version waits for the next start, so that nobody loses her page in the middle of a ballot. But if
  // pages are open and none of them works, they're blank: a file of the previous version is missing or wrong. Then this
  // version starts at once.
  if (!worker.registration.active || (await isAppOpen())) return;
  replacesBrokenVersion = true;
  await worker.skipWaiting();
}

async function activate() {
  await deleteOtherVersions();
  // Takes over the pages of the first visit, so that the engines that they load are kept too.
  await worker.clients.claim();
  if (!replacesBrokenVersion) return;
  for (const page of await worker.clients.matchAll({type: 'window'})) {
    // Don't wait for the page: it loads only once this function has ended.
    if (new URL(page.url).pathname === '/') page.navigate(page.url).catch(() => {});
  }
}

worker.addEventListener('install', event => event.waitUntil(install()));
worker.addEventListener('activate', event => event.waitUntil(activate()));
worker.addEventListener('message', event => {
  const type = event.data?.type;
  if (type === 'SKIP_WAITING') void worker.skipWaiting();
  if (type === 'MAKE_ROOM') makeRoom();
  if (type === 'CLAIM') event.waitUntil(worker.clients.claim());
});

worker.addEventListener('fetch', event => {
  const {request} = event;
  const {origin, pathname} = new URL(request.url);
  const file = origin === location.origin && request.method === 'GET' ? fileAt(pathname) : undefined;
  if (!file) return;
  const answer = serveFile(file);
  // The browser may have deleted the kept page, and the host may have only a newer one. That one works as well.
  event.respondWith(file.address === '/index.html' ? answer.catch(() => fetch(request)) : answer);
});

if (import.meta.env.VITE_PUSH_SERVICE) showPushMessages();
