import {AsyncStorage} from '../AsyncStorage';
import {addTo, type MessageListener, type PushMessage, type PushService, readMessage} from './PushService';

const TOKEN_KEY = 'push-service.token';
/** Messages that come this soon after connecting had been waiting while the app was closed. */
const WAITING_MESSAGES_MS = 700;

const messageListeners = new Set<MessageListener>();
const openedListeners = new Set<MessageListener>();
const tokenListeners = new Set<(token: string) => void>();
let connection: EventSource | null = null;
let initialMessage: Promise<PushMessage | null> | null = null;

const tellAll = (listeners: Set<MessageListener>, message: PushMessage) => {
  for (const listener of listeners) listener(message);
};

/** Shows a message as a phone does while the app isn't in front. */
function notify(message: PushMessage) {
  const {title = 'Quillmere', body} = message.notification ?? {};
  const notification = new Notification(title, {body});
  notification.onclick = () => {
    window.focus();
    notification.close();
    tellAll(openedListeners, message);
  };
}

function handleMessage(message: PushMessage) {
  if (document.visibilityState === 'visible') return tellAll(messageListeners, message);
  if (Notification.permission !== 'granted') return;
  try {
    notify(message);
  } catch {
    // Browsers on phones don't let a page show notifications, so the message waits until the member is back.
    document.addEventListener('visibilitychange', () => tellAll(messageListeners, message), {once: true});
  }
}

function connect(token: string) {
  if (connection) return;
  let waitingMessage: PushMessage | null = null;
  let isStarting = true;
  connection = new EventSource(`/practice/push/${token}`);
  connection.addEventListener('message', ({data}) => {
    const message = readMessage(data);
    if (isStarting) waitingMessage = message;
    else handleMessage(message);
  });
  initialMessage = new Promise(resolve => {
    setTimeout(() => {
      isStarting = false;
      resolve(waitingMessage);
    }, WAITING_MESSAGES_MS);
  });
}

/** The practice server in place of a push service. It reaches the app only while the app is open. */
export const practicePush: PushService = {
  // On an iPhone only the installed app has notifications.
  isAvailable: () => 'Notification' in window,

  async getInitialNotification(): Promise<PushMessage | null> {
    const token = await AsyncStorage.getItem(TOKEN_KEY);
    if (token) connect(token);
    return initialMessage;
  },

  async getToken(): Promise<string> {
    let token = await AsyncStorage.getItem(TOKEN_KEY);
    if (!token) {
      token = crypto.getRandomValues(new Uint32Array(4)).join('-');
      await AsyncStorage.setItem(TOKEN_KEY, token);
      for (const listener of tokenListeners) listener(token);
    }
    connect(token);
    return token;
  },

  async deleteToken(): Promise<void> {
    connection?.close();
    connection = null;
    initialMessage = null;
    await AsyncStorage.removeItem(TOKEN_KEY);
  },

  onMessage: addTo(messageListeners),
  onNotificationOpenedApp: addTo(openedListeners),
  onTokenRefresh: addTo(tokenListeners),
};
