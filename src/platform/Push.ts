import type {PushService} from './push/PushService';
import {practicePush} from './push/practicePush';
import {webPush} from './push/webPush';

export type {PushMessage} from './push/PushService';

const none: PushService = {
  isAvailable: () => false,
  getInitialNotification: async () => null,
  getToken: async () => '',
  deleteToken: async () => {},
  onMessage: () => {},
  onNotificationOpenedApp: () => {},
  onTokenRefresh: () => {},
};

/**
 * The push service that the build names. Without one, the practice server takes its place, and an app that talks to
 * real servers gets no push messages. The settings are written out in full here, so that the build leaves out unused
 * services.
 */
export const Push: PushService = import.meta.env.VITE_PUSH_SERVICE
  ? webPush
  : import.meta.env.VITE_API_BASE_URL
    ? none
    : practicePush;
