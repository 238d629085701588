import {afterEach, expect, test, vi} from 'vitest';
import {askForCamera, findAccess} from './cameraAccess';

afterEach(() => vi.restoreAllMocks());

const looking = (...ways: string[]) =>
  ways.map(way => ({kind: 'videoinput', getCapabilities: () => (way ? {facingMode: [way]} : {})}));

test.each([
  ['no camera', [], 'granted', 'missing'],
  ['a phone that refused for good', looking(''), 'denied', 'blocked'],
  ['a phone not asked yet', looking(''), 'prompt', 'askable'],
  ['a phone with both cameras', looking('user', 'environment'), 'granted', 'allowed'],
  ['a tablet with a front camera only', looking('user'), 'granted', 'missing'],
  ['a computer whose camera looks nowhere in particular', looking(''), 'granted', 'allowed'],
])('the back camera of %s', async (_, cameras, state, access) => {
  vi.spyOn(navigator.mediaDevices, 'enumerateDevices').mockResolvedValue(cameras as never);
  vi.spyOn(navigator.permissions, 'query').mockResolvedValue({state} as never);
  expect(await findAccess('back')).toBe(access);
});

test('where the browser tells no permission, the member’s last answer counts', async () => {
  vi.spyOn(navigator.mediaDevices, 'enumerateDevices').mockResolvedValue(looking('') as never);
  vi.spyOn(navigator.permissions, 'query').mockRejectedValue(new TypeError('camera'));
  expect(await findAccess('back')).toBe('askable');
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockResolvedValue(new MediaStream());
  expect(await askForCamera()).toBe(true);
  expect(await findAccess('back')).toBe('allowed');
});
