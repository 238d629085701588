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
 * The phone's push service: the one that the build names, else the practice server's, which a real organisation
 * lacks. Each setting stands here in full, so that the build leaves out what isn't meant.
 */
export const Push: PushService = import.meta.env.VITE_PUSH_SERVICE
  ? webPush
  : import.meta.env.VITE_API_BASE_URL
    ? none
    : practicePush;
