/** The part of the service worker that shows push messages, also while the app is closed. */
import {readNote, writeNote} from './notes';
import type {PushMessage} from './PushService';
import type {FromWorker} from './webPush';

interface Lasting extends Event {
  waitUntil: (work: Promise<unknown>) => void;
}
interface OpenPage {
  visibilityState: DocumentVisibilityState;
  focus: () => Promise<unknown>;
  postMessage: (message: FromWorker) => void;
}
interface ServiceWorker {
  registration: ServiceWorkerRegistration;
  clients: {
    matchAll: (wanted: {type: 'window'; includeUncontrolled: boolean}) => Promise<OpenPage[]>;
    openWindow: (address: string) => Promise<unknown>;
  };
  addEventListener(
    type: 'push',
    listener: (event: Lasting & {data: {text: () => string} | null}) => void,
  ): void;
  addEventListener(
    type: 'notificationclick',
    listener: (event: Lasting & {notification: Notification}) => void,
  ): void;
}
const worker = self as unknown as ServiceWorker;

const MOST_SEEN = 50;

const openPages = () => worker.clients.matchAll({type: 'window', includeUncontrolled: true});

async function isNew(text: string): Promise<boolean> {
  const digest = new Uint8Array(await crypto.subtle.digest('SHA-256', new TextEncoder().encode(text)));
  const identity = btoa(String.fromCharCode(...digest));
  const seen = (await readNote('seen')) ?? [];
  if (seen.includes(identity)) return false;
  await writeNote('seen', [identity, ...seen].slice(0, MOST_SEEN));
  return true;
}

async function arrived(text: string) {
  if (!(await isNew(text))) return;
  const message: PushMessage = JSON.parse(text);
  const inFront = (await openPages()).find(page => page.visibilityState === 'visible');
  // Asked last: whoever has signed out meanwhile gets nothing any more.
  if (!(await readNote('taken'))) return;
  if (inFront) return inFront.postMessage({push: 'arrived', message});
  const {title = 'Quillmere', body} = message.notification ?? {};
  await worker.registration.showNotification(title, {body, icon: '/icons/192.png', data: message});
}

let latest: Promise<unknown> = Promise.resolve();
worker.addEventListener('push', event => {
  const text = event.data?.text();
  // One after the other, so that of two equal ones the second is known.
  if (text) latest = latest.then(() => arrived(text)).catch(() => {});
  event.waitUntil(latest);
});

async function tapped(message: PushMessage) {
  const [page] = await openPages();
  if (page) {
    page.postMessage({push: 'opened', message});
    return page.focus();
  }
  await writeNote('opened', message);
  return worker.clients.openWindow('/');
}

worker.addEventListener('notificationclick', event => {
  event.notification.close();
  event.waitUntil(tapped(event.notification.data));
});
