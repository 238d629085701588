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
    const token = await getToken(getMessaging(app), {
      vapidKey: import.meta.env.VITE_PUSH_KEY,
      serviceWorkerRegistration: await navigator.serviceWorker.ready,
    });
    await writeNote('taken', true);
    return token;
  },

  /** Nothing more is shown from here on, also when the service can't be told. */
  async deleteToken() {
    await Promise.all([removeNote('taken'), removeNote('opened')]);
    const registration = await navigator.serviceWorker.getRegistration();
    for (const shown of (await registration?.getNotifications()) ?? []) shown.close();
    // The browser drops what still comes for the token, and the next member gets one of her own: the service's
    // client gives another as soon as the subscription behind the last one is gone.
    await (await registration?.pushManager.getSubscription())?.unsubscribe();
  },

  onMessage: listening(messageListeners),
  onNotificationOpenedApp: listening(openedListeners),
  /** Browsers tell of no new token; each start asks for the one that counts. */
  onTokenRefresh: () => {},
};
