import {AsyncStorage} from '../AsyncStorage';
import {
  listening,
  type MessageListener,
  type PushMessage,
  type PushService,
  readMessage,
} from './PushService';

const TOKEN_KEY = 'push-service.token';
/** What comes as soon as the line opens had waited while the app was closed. */
const WAITING_COMES_WITHIN_MS = 700;

const messageListeners = new Set<MessageListener>();
const openedListeners = new Set<MessageListener>();
const tokenListeners = new Set<(token: string) => void>();
let line: EventSource | null = null;
let startingMessage: Promise<PushMessage | null> | null = null;

const tellAll = (listeners: Set<MessageListener>, message: PushMessage) => {
  for (const listener of listeners) listener(message);
};

/** What a phone shows of a message while the app is not in front. */
function notify(message: PushMessage) {
  const {title = 'Quillmere', body} = message.notification ?? {};
  const notification = new Notification(title, {body});
  notification.onclick = () => {
    window.focus();
    notification.close();
    tellAll(openedListeners, message);
  };
}

function arrived(message: PushMessage) {
  if (document.visibilityState === 'visible') return tellAll(messageListeners, message);
  if (Notification.permission !== 'granted') return;
  try {
    notify(message);
  } catch {
    // Browsers on phones let no page show notifications, so this one waits until the member is back.
    document.addEventListener('visibilitychange', () => tellAll(messageListeners, message), {once: true});
  }
}

function openLine(token: string) {
  if (line) return;
  let waited: PushMessage | null = null;
  let isStarting = true;
  line = new EventSource(`/practice/push/${token}`);
  line.addEventListener('message', ({data}) => {
    const message = readMessage(data);
    if (isStarting) waited = message;
    else arrived(message);
  });
  startingMessage = new Promise(resolve => {
    setTimeout(() => {
      isStarting = false;
      resolve(waited);
    }, WAITING_COMES_WITHIN_MS);
  });
}

/** The practice server stands in for a push service. It reaches the app only while this is open. */
export const practicePush: PushService = {
  // On an iPhone only the installed app has notifications.
  isAvailable: () => 'Notification' in window,

  /** The message whose notification started the app. */
  async getInitialNotification(): Promise<PushMessage | null> {
    const token = await AsyncStorage.getItem(TOKEN_KEY);
    if (token) openLine(token);
    return startingMessage;
  },

  async getToken(): Promise<string> {
    let token = await AsyncStorage.getItem(TOKEN_KEY);
    if (!token) {
      token = crypto.getRandomValues(new Uint32Array(4)).join('-');
      await AsyncStorage.setItem(TOKEN_KEY, token);
      for (const listener of tokenListeners) listener(token);
    }
    openLine(token);
    return token;
  },

  async deleteToken(): Promise<void> {
    line?.close();
    line = null;
    startingMessage = null;
    await AsyncStorage.removeItem(TOKEN_KEY);
  },

  /** Messages that come while the app is in front. */
  onMessage: listening(messageListeners),
  /** Notifications that the member taps while the app runs. */
  onNotificationOpenedApp: listening(openedListeners),
  /** The phone has another token from now on. */
  onTokenRefresh: listening(tokenListeners),
};
