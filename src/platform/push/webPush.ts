import {toBase64} from '../base64';
import {readNote, removeNote, writeNote} from './notes';
import {addTo, type MessageListener, type PushMessage, type PushService} from './PushService';

/** What the service worker tells an open page. */
export interface WorkerMessage {
  push: 'arrived' | 'opened';
  message: PushMessage;
}

const messageListeners = new Set<MessageListener>();
const openedListeners = new Set<MessageListener>();
let isListening = false;

function listenToWorker() {
  if (isListening) return;
  isListening = true;
  navigator.serviceWorker.addEventListener('message', ({data}: MessageEvent<WorkerMessage | undefined>) => {
    if (!data?.push) return;
    const listeners = data.push === 'opened' ? openedListeners : messageListeners;
    for (const listener of listeners) listener(data.message);
  });
}

/**
 * Ends the browser's subscription. Messages for the old token are dropped, and the service gives a new one next time.
 */
async function endSubscription() {
  const registration = await navigator.serviceWorker.getRegistration();
  await (await registration?.pushManager.getSubscription())?.unsubscribe();
}

/**
 * Ends a subscription that an earlier release made with another public key. The service's client would go on using it,
 * but the browser accepts only messages signed with that earlier key.
 */
async function endSubscriptionWithOtherKey({pushManager}: ServiceWorkerRegistration, publicKey: string) {
  const key = (await pushManager.getSubscription())?.options.applicationServerKey;
  const inUrl = (base64: string) => base64.replaceAll('+', '-').replaceAll('/', '_').replace(/=+$/, '');
  if (key && inUrl(toBase64(key)) !== inUrl(publicKey)) await endSubscription();
}

/** The push service that the build names. What it sends is shown by `showPushMessages.ts`. */
export const webPush: PushService = {
  isAvailable: () => 'serviceWorker' in navigator && 'PushManager' in window,

  async getInitialNotification() {
    listenToWorker();
    const message = await readNote('opened');
    await removeNote('opened');
    return message;
  },

  async getToken() {
    // The service's own client is loaded only by members who allow messages. Builds without a push service lack it.
    if (!import.meta.env.VITE_PUSH_SERVICE) return '';
    const [{getApps, initializeApp}, {getMessaging, getToken}] = await Promise.all([
      import('@firebase/app'),
      import('@firebase/messaging'),
    ]);
    const app = getApps()[0] ?? initializeApp(JSON.parse(import.meta.env.VITE_PUSH_SERVICE));
    const serviceWorkerRegistration = await navigator.serviceWorker.ready;
    const vapidKey = import.meta.env.VITE_PUSH_KEY;
    if (vapidKey) await endSubscriptionWithOtherKey(serviceWorkerRegistration, vapidKey);
    const ask = () => getToken(getMessaging(app), {vapidKey, serviceWorkerRegistration});
    const token = await ask().catch(async error => {
      // The service forgets phones that were offline for long. Its client would ask for the same old token for ever.
      if (!/not found/i.test(error.message)) throw error;
      await endSubscription();
      return ask();
    });
    await writeNote('taken', true);
    return token;
  },

  /** After this, no more messages are shown, even if the push service can't be reached. */
  async deleteToken() {
    // Notes can't be reached any more once an iPhone has ended Safari's network process twice. Go on all the same.
    await Promise.allSettled([removeNote('taken'), removeNote('opened')]);
    const registration = await navigator.serviceWorker.getRegistration();
    for (const shown of (await registration?.getNotifications()) ?? []) shown.close();
    // The next member gets a token of her own.
    await endSubscription();
  },

  onMessage: addTo(messageListeners),
  onNotificationOpenedApp: addTo(openedListeners),
  /** Browsers don't report new tokens. Instead, each start asks for the valid one. */
  onTokenRefresh: () => {},
};
