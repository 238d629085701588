/** The app's service worker: it keeps the app on the phone, each file only as the build made it. */
import {LOADING} from '../InstalledVersion';
import {PLACE} from '../OneWindow';
import {showPushMessages} from '../push/messages';
import {fileAt, forgetOtherVersions, give, keepThisVersion, makeRoom} from './keptFiles';
import {worker} from './serviceWorker';

let replacesBroken = false;

/** A page that works holds its place; see OneWindow. */
async function isAppOpen() {
  if (!navigator.locks) return true;
  const {held = []} = await navigator.locks.query();
  return held.some(({name}) => name === PLACE);
}

async function install() {
  const channel = new BroadcastChannel(LOADING);
  let told = -1;
  await keepThisVersion(share => {
    const percent = Math.floor(share * 100);
    if (percent !== told) channel.postMessage(percent);
    told = percent;
  });
  // This version waits for the next start, so that nobody loses a page in the middle of a ballot. But where pages are
  // open and none of them works, they're blank: something of the version before is missing or wrong.
  if (!worker.registration.active || (await isAppOpen())) return;
  replacesBroken = true;
  await worker.skipWaiting();
}

async function activate() {
  await forgetOtherVersions();
  // The first visit is kept too, with the engines that it used.
  await worker.clients.claim();
  if (!replacesBroken) return;
  for (const page of await worker.clients.matchAll({type: 'window'})) {
    // Not waited for: the page is given out only once this is over.
    if (new URL(page.url).pathname === '/') page.navigate(page.url).catch(() => {});
  }
}

worker.addEventListener('install', event => event.waitUntil(install()));
worker.addEventListener('activate', event => event.waitUntil(activate()));
worker.addEventListener('message', ({data}) => {
  if (data?.type === 'SKIP_WAITING') void worker.skipWaiting();
  if (data?.type === 'MAKE_ROOM') makeRoom();
});

worker.addEventListener('fetch', event => {
  const {request} = event;
  const {origin, pathname} = new URL(request.url);
  const file = origin === location.origin && request.method === 'GET' ? fileAt(pathname) : undefined;
  if (!file) return;
  const answer = give(file);
  // A browser may have dropped what was kept, and the host has only a newer page by now: that one works as well.
  event.respondWith(file.address === '/index.html' ? answer.catch(() => fetch(request)) : answer);
});

if (import.meta.env.VITE_PUSH_SERVICE) showPushMessages();
