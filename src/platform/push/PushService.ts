export interface PushMessage {
  messageId?: string;
  notification?: {title?: string; body?: string};
  data?: Record<string, unknown>;
}

const fieldsOf = (value: unknown): Record<string, unknown> =>
  typeof value === 'object' && value !== null ? {...value} : {};
const textOf = (value: unknown) => (typeof value === 'string' ? value : undefined);

/** Reads what a push service sends. */
export function readMessage(sent: string): PushMessage {
  const {fcmMessageId, notification, data} = fieldsOf(JSON.parse(sent));
  const {title, body} = fieldsOf(notification);
  return {
    messageId: textOf(fcmMessageId),
    notification: {title: textOf(title), body: textOf(body)},
    data: fieldsOf(data),
  };
}

export type MessageListener = (message: PushMessage) => void;

/** What the app asks of a phone's push service. */
export interface PushService {
  isAvailable: () => boolean;
  /** The message whose notification started the app. */
  getInitialNotification: () => Promise<PushMessage | null>;
  getToken: () => Promise<string>;
  deleteToken: () => Promise<void>;
  /** Messages that come while the app is in front. */
  onMessage: (listener: MessageListener) => void;
  /** Notifications that the member taps while the app runs. */
  onNotificationOpenedApp: (listener: MessageListener) => void;
  /** The phone has a new token. */
  onTokenRefresh: (listener: (token: string) => void) => void;
}

export const addTo =
  <Listener>(listeners: Set<Listener>) =>
  (listener: Listener) =>
    void listeners.add(listener);
