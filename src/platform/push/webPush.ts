import {readNote, removeNote, writeNote} from './notes';
import {listening, type MessageListener, type PushMessage, type PushService} from './PushService';

/** What the service worker tells an open page. */
export interface FromWorker {
  push: 'arrived' | 'opened';
  message: PushMessage;
}

const messageListeners = new Set<MessageListener>();
const openedListeners = new Set<MessageListener>();
let hears = false;

function hearWorker() {
  if (hears) return;
  hears = true;
  navigator.serviceWorker.addEventListener('message', ({data}: MessageEvent<FromWorker | undefined>) => {
    if (!data?.push) return;
    const listeners = data.push === 'opened' ? openedListeners : messageListeners;
    for (const listener of listeners) listener(data.message);
  });
}

/** The browser drops what still comes for the last token, and the service's client gets another the next time. */
async function endSubscription() {
  const registration = await navigator.serviceWorker.getRegistration();
  await (await registration?.pushManager.getSubscription())?.unsubscribe();
}

/** The push service that the build names. What it sends is shown by `messages.ts`. */
export const webPush: PushService = {
  isAvailable: () => 'serviceWorker' in navigator && 'PushManager' in window,

  async getInitialNotification() {
    hearWorker();
    const message = await readNote('opened');
    await removeNote('opened');
    return message;
  },

  async getToken() {
    // The service's own client, fetched by members who allow messages; other builds are without it.
    if (!import.meta.env.VITE_PUSH_SERVICE) return '';
    const [{getApps, initializeApp}, {getMessaging, getToken}] = await Promise.all([
      import('@firebase/app'),
      import('@firebase/messaging'),
    ]);
    const app = getApps()[0] ?? initializeApp(JSON.parse(import.meta.env.VITE_PUSH_SERVICE));
    const serviceWorkerRegistration = await navigator.serviceWorker.ready;
    const ask = () =>
      getToken(getMessaging(app), {vapidKey: import.meta.env.VITE_PUSH_KEY, serviceWorkerRegistration});
    const token = await ask().catch(async error => {
      // The service forgets phones that were away for long, and its client would ask for the same token for ever.
      if (!/not found/i.test(error.message)) throw error;
      await endSubscription();
      return ask();
    });
    await writeNote('taken', true);
    return token;
  },

  /** Nothing more is shown from here on, also when the service can't be told. */
  async deleteToken() {
    await Promise.all([removeNote('taken'), removeNote('opened')]);
    const registration = await navigator.serviceWorker.getRegistration();
    for (const shown of (await registration?.getNotifications()) ?? []) shown.close();
    // The next member gets a token of her own.
    await endSubscription();
  },

  onMessage: listening(messageListeners),
  onNotificationOpenedApp: listening(openedListeners),
  /** Browsers tell of no new token; each start asks for the one that counts. */
  onTokenRefresh: () => {},
};
