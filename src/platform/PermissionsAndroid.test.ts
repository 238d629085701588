import {PermissionsAndroid} from 'react-native';
import {afterEach, expect, test, vi} from 'vitest';

afterEach(() => vi.restoreAllMocks());

const {ACCESS_COARSE_LOCATION, ACCESS_FINE_LOCATION, CAMERA} = PermissionsAndroid.PERMISSIONS;

/** A member who answers the browser's question, and what the browser remembers of it. */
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
  // Last, since it counts for the rest of the run.
  ['allow', 'granted', true],
] as const)('a member who chooses to %s gives the answer "%s"', async (choice, answer, allowed) => {
  memberAnswers(choice);
  expect(await PermissionsAndroid.check(CAMERA)).toBe(false);
  expect(await PermissionsAndroid.request(CAMERA)).toBe(answer);
  expect(await PermissionsAndroid.check(CAMERA)).toBe(allowed);
});

// Before the next one, which allows the microphone for the rest of the run.
test('who allows a microphone that something else uses just then has not refused it', async () => {
  vi.spyOn(navigator.permissions, 'query').mockResolvedValue({state: 'prompt'} as PermissionStatus);
  const inUse = new DOMException('Could not start audio source', 'NotReadableError');
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockRejectedValue(inUse);
  expect(await PermissionsAndroid.request(PermissionsAndroid.PERMISSIONS.RECORD_AUDIO)).toBe('granted');
});

test('a browser that goes on saying "prompt" is not asked twice', async () => {
  const asked = memberAnswers('allow');
  vi.spyOn(navigator.permissions, 'query').mockResolvedValue({state: 'prompt'} as PermissionStatus);
  const {RECORD_AUDIO} = PermissionsAndroid.PERMISSIONS;
  expect(await PermissionsAndroid.request(RECORD_AUDIO)).toBe('granted');
  expect(await PermissionsAndroid.check(RECORD_AUDIO)).toBe(true);
  expect(await PermissionsAndroid.request(RECORD_AUDIO)).toBe('granted');
  expect(asked).toHaveBeenCalledOnce();
});

test('the fine and the rough place are one question', async () => {
  const asked = memberAnswers('close');
  const both = [ACCESS_FINE_LOCATION, ACCESS_COARSE_LOCATION];
  expect(await PermissionsAndroid.requestMultiple(both)).toEqual({
    [ACCESS_FINE_LOCATION]: 'denied',
    [ACCESS_COARSE_LOCATION]: 'denied',
  });
  expect(asked).toHaveBeenCalledOnce();
});

test('notifications stay allowed on an iPhone, which says "prompt" of them at each start', async () => {
  vi.spyOn(navigator.permissions, 'query').mockResolvedValue({state: 'prompt'} as PermissionStatus);
  vi.spyOn(Notification, 'permission', 'get').mockReturnValue('granted');
  expect(await PermissionsAndroid.check(PermissionsAndroid.PERMISSIONS.POST_NOTIFICATIONS)).toBe(true);
});
