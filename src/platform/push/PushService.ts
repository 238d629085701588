export interface PushMessage {
  messageId?: string;
  notification?: {title?: string; body?: string};
  data?: Record<string, unknown>;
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
  /** The phone has another token from now on. */
  onTokenRefresh: (listener: (token: string) => void) => void;
}

export const listening =
  <Listener>(listeners: Set<Listener>) =>
  (listener: Listener) =>
    void listeners.add(listener);
