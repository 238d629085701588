/** The part of the service worker that shows push messages, also while the app is closed. */
import {toBase64} from '../base64';
import {worker} from '../installed/serviceWorker';
import {isApples} from '../isApples';
import {readNote, writeNote} from './notes';
import {type PushMessage, readMessage} from './PushService';
import type {FromWorker} from './webPush';

const MOST_NOTED = 50;

/** Without the windows that only say that the app is open in another one: nothing is heard there. */
async function openPages() {
  const idle = (await readNote('idle')) ?? [];
  const pages = await worker.clients.matchAll({type: 'window', includeUncontrolled: true});
  return pages.filter(({id}) => !idle.includes(id));
}

async function noteIdle(page: string) {
  await writeNote('idle', [page, ...((await readNote('idle')) ?? [])].slice(0, MOST_NOTED));
}

async function isNew(identity: string): Promise<boolean> {
  const seen = (await readNote('seen')) ?? [];
  if (seen.includes(identity)) return false;
  await writeNote('seen', [identity, ...seen].slice(0, MOST_NOTED));
  return true;
}

async function arrived(text: string) {
  // An iPhone brings nothing more after the third message that showed no notification.
  const mustShow = isApples();
  const identity = toBase64(await crypto.subtle.digest('SHA-256', new TextEncoder().encode(text)));
  if (!mustShow && !(await isNew(identity))) return;
  const message = readMessage(text);
  const inFront = !mustShow && (await openPages()).find(page => page.visibilityState === 'visible');
  // Asked last: whoever has signed out meanwhile gets nothing any more.
  if (!(await readNote('taken'))) return;
  if (inFront) return inFront.postMessage({push: 'arrived', message} satisfies FromWorker);
  const {title = 'Quillmere', body} = message.notification ?? {};
  // One that comes again takes the place of the first.
  const shown = {body, icon: '/icons/192.png', tag: identity, data: message};
  await worker.registration.showNotification(title, shown);
}

async function tapped(message: PushMessage) {
  const [page] = await openPages();
  if (page) {
    page.postMessage({push: 'opened', message} satisfies FromWorker);
    return page.focus();
  }
  await writeNote('opened', message);
  return worker.clients.openWindow('/');
}

/** Listeners that come later than the worker's first moment hear nothing. */
export function showPushMessages() {
  let latest: Promise<unknown> = Promise.resolve();
  worker.addEventListener('push', event => {
    const text = event.data?.text();
    // One after the other, so that of two equal ones the second is known.
    if (text) latest = latest.then(() => arrived(text)).catch(() => {});
    event.waitUntil(latest);
  });
  worker.addEventListener('message', event => {
    if (event.data?.type === 'IDLE') event.waitUntil(noteIdle(event.source.id));
  });
  worker.addEventListener('notificationclick', event => {
    event.notification.close();
    event.waitUntil(tapped(event.notification.data));
  });
}
