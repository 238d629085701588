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
 * The phone's push service: the one that the build names, or else the practice server's, which a real organisation
 * doesn't have. Each setting is written out in full here, so that the build leaves out unused services.
 */
export const Push: PushService = import.meta.env.VITE_PUSH_SERVICE
  ? webPush
  : import.meta.env.VITE_API_BASE_URL
    ? none
    : practicePush;
