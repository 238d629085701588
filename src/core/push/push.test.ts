import {PermissionsAndroid} from 'react-native';
import {beforeEach, describe, expect, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import {AsyncStorage} from '../../platform/AsyncStorage';
import {Push} from '../../platform/Push';
import {ApiError} from '../api/ApiError';
import {apiClient} from '../api/apiClient';
import {sendHeartbeat} from '../phone/heartbeat';
import {useAuthStore} from '../session/session';
import {
  ASKED_AT_KEY,
  initPush,
  onPushOpen,
  onPushReceived,
  type PushData,
  SENT_TOKEN_KEY,
  toPushData,
} from './push';
import {handleForegroundMessage, handleOpenedNotification} from './pushInbox';

const DAY = 24 * 60 * 60 * 1000;

let allowed = true;
let tokens = 0;
beforeEach(async () => {
  vi.useFakeTimers({toFake: ['Date', 'setTimeout', 'clearTimeout']});
  allowed = true;
  vi.spyOn(PermissionsAndroid, 'check').mockImplementation(async () => allowed);
  vi.spyOn(Push, 'getInitialNotification').mockResolvedValue(null);
  vi.spyOn(Push, 'getToken').mockImplementation(async () => `token-${++tokens}`);
  vi.spyOn(Push, 'deleteToken').mockResolvedValue();
  await AsyncStorage.removeItem(ASKED_AT_KEY);
  await AsyncStorage.removeItem(SENT_TOKEN_KEY);
});

describe('the member is asked whether she wants alerts', () => {
  const answer = async (name: string) => {
    const find = () => [...document.querySelectorAll('button')].find(({textContent}) => textContent === name);
    (await vi.waitUntil(find)).click();
  };

  test.each([
    ['Allow', 'denied', /^\d+$/],
    ['Allow', 'never_ask_again', /^never$/],
    ['Not now', 'granted', /^\d+$/],
  ] as const)('her answer "%s" and the phone’s "%s" are remembered', async (said, byPhone, remembered) => {
    const {signInAs} = practice();
    allowed = false;
    const request = vi.spyOn(PermissionsAndroid, 'request').mockResolvedValue(byPhone);
    await signInAs('amina');
    const started = initPush();
    await answer(said);
    await started;
    expect(request).toHaveBeenCalledTimes(said === 'Allow' ? 1 : 0);
    expect(await AsyncStorage.getItem(ASKED_AT_KEY)).toMatch(remembered);
  });

  test.each([
    [29, false],
    [31, true],
  ])('after %i days she is asked again: %s', async (days, again) => {
    const {signInAs} = practice();
    allowed = false;
    await AsyncStorage.setItem(ASKED_AT_KEY, String(Date.now() - days * DAY));
    await signInAs('amina');
    const started = initPush();
    if (again) await answer('Not now');
    await started;
  });
});

test('a member isn’t asked about alerts that can’t come, since the server refuses heartbeats', async () => {
  await practice().signInAs('amina');
  allowed = false;
  vi.spyOn(apiClient, 'sendDeviceHeartbeat').mockRejectedValue(new ApiError('No such path.', 404));
  await sendHeartbeat({force: true});
  const hasStarted = vi.fn();
  initPush().then(hasStarted);
  await vi.waitUntil(() => hasStarted.mock.calls.length);
  expect(await AsyncStorage.getItem(ASKED_AT_KEY)).toBeNull();
});

describe('the server has the push token of the member', () => {
  test('from her sign-in until she signs out', async () => {
    const {world, signInAs} = practice();
    const {profile} = await signInAs('amina');
    await initPush();
    expect(world.devices).toMatchObject([{memberId: profile.id, pushToken: `token-${tokens}`}]);
    useAuthStore.getState().logout();
    await vi.waitUntil(() => world.devices[0]!.pushToken === null);
  });

  test('even if the server was too busy for the first heartbeat', async () => {
    const {world, signInAs, trouble} = practice();
    await signInAs('amina');
    trouble('503', {path: '/api/public/app/devices/heartbeat'});
    await expect(initPush()).rejects.toThrow();
    await initPush();
    expect(world.devices).toMatchObject([{pushToken: `token-${tokens}`}]);
  });

  test('even if push was started while nobody was signed in', async () => {
    const {world, signInAs} = practice();
    await initPush();
    const {profile} = await signInAs('amina');
    await initPush();
    expect(world.devices).toMatchObject([{memberId: profile.id, pushToken: `token-${tokens}`}]);
  });

  test('but not if the server refuses heartbeats for good, which is no error', async () => {
    await practice().signInAs('amina');
    vi.spyOn(apiClient, 'sendDeviceHeartbeat').mockRejectedValue(new ApiError('No such path.', 404));
    await expect(initPush()).resolves.toBeUndefined();
  });

  test('even if the previous member had the same token', async () => {
    const {world, signInAs} = practice();
    vi.mocked(Push.getToken).mockResolvedValue('same');
    await signInAs('amina');
    await initPush();
    const {profile} = await signInAs('brian');
    await vi.waitUntil(() => world.devices[0]!.memberId === profile.id);
    expect(world.devices).toMatchObject([{pushToken: 'same'}]);
  });

  test('even if the previous member’s token is deleted late', async () => {
    const {world, signInAs} = practice();
    const withdrawal = Promise.withResolvers<void>();
    await signInAs('amina');
    await initPush();
    vi.mocked(Push.deleteToken).mockReturnValue(withdrawal.promise);
    useAuthStore.getState().logout();
    const {profile} = await signInAs('brian');
    await initPush();
    const before = tokens;
    withdrawal.resolve();
    await vi.waitUntil(() => world.devices[0]!.pushToken === `token-${before + 1}`);
    expect(world.devices).toMatchObject([{memberId: profile.id}]);
  });
});

test('a push message becomes flat texts, and its notification fills in what the data lacks', () => {
  const data = {screen: 'chat', conversationId: 7, extra: {a: 1}, none: null, title: 'From the data'};
  expect(toPushData({data, notification: {title: 'Shown', body: 'Hello'}})).toEqual({
    notificationId: '',
    kind: '',
    screen: 'chat',
    conversationId: '7',
    extra: '{"a":1}',
    title: 'From the data',
    body: 'Hello',
  });
});

describe('push messages that come before any listener', () => {
  const message = (screen: string) => ({messageId: crypto.randomUUID(), data: {screen}});
  const hear = (listen: typeof onPushOpen) => {
    const heard: string[] = [];
    const stop = listen(({screen}: PushData) => heard.push(screen));
    return {heard, stop};
  };

  test('an opened notification goes once to each listener that is added within three seconds', async () => {
    const started = message('chat');
    handleOpenedNotification(started);
    handleOpenedNotification(started);
    const [first, second] = [hear(onPushOpen), hear(onPushOpen)];
    await vi.advanceTimersByTimeAsync(3001);
    const late = hear(onPushOpen);
    await vi.advanceTimersByTimeAsync(1);
    expect([first.heard, second.heard, late.heard]).toEqual([['chat'], ['chat'], []]);
    for (const {stop} of [first, second, late]) stop();
  });

  test('one that came for a member never reaches the next member', async () => {
    const {signInAs} = practice();
    await signInAs('amina');
    handleOpenedNotification(message('chat'));
    handleForegroundMessage(message('event'));
    await signInAs('brian');
    const [open, received] = [hear(onPushOpen), hear(onPushReceived)];
    await vi.advanceTimersByTimeAsync(1);
    expect([open.heard, received.heard]).toEqual([[], []]);
    for (const {stop} of [open, received]) stop();
  });

  test('of those that came in the foreground, the first goes to the first listener', async () => {
    handleForegroundMessage(message('event'));
    handleForegroundMessage(message('chat'));
    const [first, second] = [hear(onPushReceived), hear(onPushReceived)];
    await vi.advanceTimersByTimeAsync(1);
    expect([first.heard, second.heard]).toEqual([['event'], []]);
    for (const {stop} of [first, second]) stop();
  });
});
