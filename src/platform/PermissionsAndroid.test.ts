import {PermissionsAndroid} from 'react-native';
import {expect, test, vi} from 'vitest';

const {ACCESS_COARSE_LOCATION, ACCESS_FINE_LOCATION, CAMERA} = PermissionsAndroid.PERMISSIONS;

/** Simulates a member who answers the browser's question, and a browser that remembers her answer. */
function memberAnswers(answer: 'allow' | 'close' | 'block') {
  let state = 'prompt';
  vi.spyOn(navigator.permissions, 'query').mockImplementation(async () => ({state}) as PermissionStatus);
  const asked = vi.fn(() => {
    if (answer === 'allow') state = 'granted';
    if (answer === 'block') state = 'denied';
    return answer === 'allow';
  });
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockImplementation(async () => {
    if (asked()) return new MediaStream();
    throw new DOMException('Refused', 'NotAllowedError');
  });
  vi.spyOn(navigator.geolocation, 'getCurrentPosition').mockImplementation((found, failed) => {
    if (asked()) found({} as GeolocationPosition);
    else failed?.({code: 1, PERMISSION_DENIED: 1} as GeolocationPositionError);
  });
  return asked;
}

test.each([
  ['close', 'denied', false],
  ['block', 'never_ask_again', false],
  // This case is last, because the camera stays allowed for the following tests.
  ['allow', 'granted', true],
] as const)('when the member chooses to %s, request gives "%s"', async (choice, answer, allowed) => {
  memberAnswers(choice);
  expect(await PermissionsAndroid.check(CAMERA)).toBe(false);
  expect(await PermissionsAndroid.request(CAMERA)).toBe(answer);
  expect(await PermissionsAndroid.check(CAMERA)).toBe(allowed);
});

// Before the next test, because that one leaves the microphone allowed.
test('a microphone that another app is using doesn’t count as refused', async () => {
  vi.spyOn(navigator.permissions, 'query').mockResolvedValue({state: 'prompt'} as PermissionStatus);
  const inUse = new DOMException('Could not start audio source', 'NotReadableError');
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockRejectedValue(inUse);
  expect(await PermissionsAndroid.request(PermissionsAndroid.PERMISSIONS.RECORD_AUDIO)).toBe('granted');
});

test('a member is asked only once, even if the browser always says "prompt"', async () => {
  const asked = memberAnswers('allow');
  vi.spyOn(navigator.permissions, 'query').mockResolvedValue({state: 'prompt'} as PermissionStatus);
  const {RECORD_AUDIO} = PermissionsAndroid.PERMISSIONS;
  expect(await PermissionsAndroid.request(RECORD_AUDIO)).toBe('granted');
  expect(await PermissionsAndroid.check(RECORD_AUDIO)).toBe(true);
  expect(await PermissionsAndroid.request(RECORD_AUDIO)).toBe('granted');
  expect(asked).toHaveBeenCalledOnce();
});

test('fine and coarse location are asked for with one question', async () => {
  const asked = memberAnswers('close');
  const both = [ACCESS_FINE_LOCATION, ACCESS_COARSE_LOCATION];
  expect(await PermissionsAndroid.requestMultiple(both)).toEqual({
    [ACCESS_FINE_LOCATION]: 'denied',
    [ACCESS_COARSE_LOCATION]: 'denied',
  });
  expect(asked).toHaveBeenCalledOnce();
});

test('a member who allows the location has not refused it if her phone can’t find it for a minute', async () => {
  vi.useFakeTimers();
  let state = 'prompt';
  vi.spyOn(navigator.permissions, 'query').mockImplementation(async () => ({state}) as PermissionStatus);
  // Like WebKit, this doesn't report that the permission has changed.
  vi.spyOn(navigator.geolocation, 'getCurrentPosition').mockImplementation(() => {
    state = 'granted';
  });
  const answer = PermissionsAndroid.request(ACCESS_FINE_LOCATION);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(await answer).toBe('granted');
});

test('notifications stay allowed on an iPhone, which says "prompt" for them at each start', async () => {
  vi.spyOn(navigator.permissions, 'query').mockResolvedValue({state: 'prompt'} as PermissionStatus);
  vi.spyOn(Notification, 'permission', 'get').mockReturnValue('granted');
  expect(await PermissionsAndroid.check(PermissionsAndroid.PERMISSIONS.POST_NOTIFICATIONS)).toBe(true);
});
