import {AsyncStorage} from './AsyncStorage';

export interface PushMessage {
  messageId?: string;
  notification?: {title?: string; body?: string};
  data?: Record<string, unknown>;
}

type MessageListener = (message: PushMessage) => void;

const TOKEN_KEY = 'push-service.token';
/** What comes as soon as the line opens had waited while the app was closed. */
const WAITING_COMES_WITHIN_MS = 700;

/** No push service reaches a closed page. In practice the server stands in for one while the app is open. */
const practises = !import.meta.env.VITE_API_BASE_URL;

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
    const message: PushMessage = JSON.parse(data);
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

const listening =
  <Listener>(listeners: Set<Listener>) =>
  (listener: Listener) => {
    listeners.add(listener);
    return () => listeners.delete(listener);
  };

/** The phone's push service. */
export const Push = {
  isAvailable: () => practises,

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
