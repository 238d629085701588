import {afterEach, beforeEach, expect, test, vi} from 'vitest';
import {fromBase64} from '../base64';
import {webPush} from './webPush';

const FORGOTTEN =
  'Messaging: A problem occurred while updating the user from FCM: Requested entity was not found. (messaging/token-update-failed).';
let isSubscribed = true;
let isForgotten = true;
vi.mock('@firebase/app', () => ({getApps: () => [{}]}));
vi.mock('@firebase/messaging', () => ({
  getMessaging: () => ({}),
  getToken: async () => {
    if (isSubscribed && isForgotten) throw new Error(FORGOTTEN);
    return isSubscribed ? 'old' : 'new';
  },
}));
afterEach(() => {
  vi.unstubAllEnvs();
});

beforeEach(() => {
  isSubscribed = true;
  isForgotten = true;
  const unsubscribe = async () => (isSubscribed = false);
  const registration = {
    pushManager: {
      getSubscription: async () => ({
        unsubscribe,
        options: {applicationServerKey: fromBase64('+/8=').buffer},
      }),
    },
    getNotifications: async () => [],
  };
  vi.spyOn(navigator.serviceWorker, 'ready', 'get').mockResolvedValue(registration as never);
  vi.spyOn(navigator.serviceWorker, 'getRegistration').mockResolvedValue(registration as never);
});

test('a phone that the service has forgotten gets a new token', async () => {
  vi.stubEnv('VITE_PUSH_SERVICE', '{}');
  expect(await webPush.getToken()).toBe('new');
});

test('a phone subscribes anew only if a release has another push key', async () => {
  isForgotten = false;
  vi.stubEnv('VITE_PUSH_SERVICE', '{}');
  vi.stubEnv('VITE_PUSH_KEY', '-_8');
  expect(await webPush.getToken()).toBe('old');
  vi.stubEnv('VITE_PUSH_KEY', 'BNx');
  expect(await webPush.getToken()).toBe('new');
});

test('after sign-out a phone gets no more messages, even if its caches fail', async () => {
  vi.spyOn(caches, 'open').mockRejectedValue(new TypeError('Internal error'));
  await webPush.deleteToken();
  expect(isSubscribed).toBe(false);
});
