/** The part of the service worker that shows push messages, also while the app is closed. */
import {toBase64} from '../base64';
import {isWebKit} from '../isWebKit';
import {worker} from '../serviceWorker/serviceWorker';
import {readNote, writeNote} from './notes';
import {type PushMessage, readMessage} from './PushService';
import type {WorkerMessage} from './webPush';

const MAX_NOTED = 50;

/** Returns the open pages, except those that only say that the app is open in another window: they ignore messages. */
async function openPages() {
  const idle = (await readNote('idle')) ?? [];
  const pages = await worker.clients.matchAll({type: 'window', includeUncontrolled: true});
  return pages.filter(({id}) => !idle.includes(id));
}

async function noteIdle(page: string) {
  await writeNote('idle', [page, ...((await readNote('idle')) ?? [])].slice(0, MAX_NOTED));
}

/** Remembers a message by its checksum. Returns false if it had come before. */
async function rememberIfNew(checksum: string): Promise<boolean> {
  const seen = (await readNote('seen')) ?? [];
  if (seen.includes(checksum)) return false;
  await writeNote('seen', [checksum, ...seen].slice(0, MAX_NOTED));
  return true;
}

async function handlePush(text: string) {
  // iPhones stop delivering messages after three that showed no notification.
  const mustShow = isWebKit();
  const checksum = toBase64(await crypto.subtle.digest('SHA-256', new TextEncoder().encode(text)));
  if (!mustShow && !(await rememberIfNew(checksum))) return;
  const message = readMessage(text);
  const visiblePage = !mustShow && (await openPages()).find(page => page.visibilityState === 'visible');
  // Checked last: if the member has signed out meanwhile, she must get nothing more.
  if (!(await readNote('taken'))) return;
  if (visiblePage) return visiblePage.postMessage({push: 'arrived', message} satisfies WorkerMessage);
  const {title = 'Quillmere', body} = message.notification ?? {};
  // The tag makes a message that comes again replace its first notification.
  const options = {body, icon: '/icons/192.png', tag: checksum, data: message};
  await worker.registration.showNotification(title, options);
}

async function handleTap(message: PushMessage) {
  const [page] = await openPages();
  if (page) {
    page.postMessage({push: 'opened', message} satisfies WorkerMessage);
    return page.focus();
  }
  await writeNote('opened', message);
  return worker.clients.openWindow('/');
}

/** Listens to push messages. Call this as the worker starts: browsers ignore listeners that are added later. */
export function showPushMessages() {
  let latest: Promise<unknown> = Promise.resolve();
  worker.addEventListener('push', event => {
    const text = event.data?.text();
    // In sequence, so that the second of two equal messages is recognised.
    if (text) latest = latest.then(() => handlePush(text)).catch(() => {});
    event.waitUntil(latest);
  });
  worker.addEventListener('message', event => {
    if (event.data?.type === 'IDLE') event.waitUntil(noteIdle(event.source.id));
  });
  worker.addEventListener('notificationclick', event => {
    event.notification.close();
    event.waitUntil(handleTap(event.notification.data));
  });
}
