import {expect, test, vi} from 'vitest';
import {askForCamera, findAccess} from './cameraAccess';

const camerasFacing = (...modes: string[]) =>
  modes.map(mode => ({kind: 'videoinput', getCapabilities: () => (mode ? {facingMode: [mode]} : {})}));

test.each([
  ['no camera', [], 'granted', 'missing'],
  ['a phone that refused for good', camerasFacing(''), 'denied', 'blocked'],
  ['a phone whose member hasn’t been asked yet', camerasFacing(''), 'prompt', 'askable'],
  ['a phone with both cameras', camerasFacing('user', 'environment'), 'granted', 'allowed'],
  ['a tablet with a front camera only', camerasFacing('user'), 'granted', 'missing'],
  ['a computer whose camera has no side', camerasFacing(''), 'granted', 'allowed'],
])('access to the back camera: %s', async (_, cameras, state, access) => {
  vi.spyOn(navigator.mediaDevices, 'enumerateDevices').mockResolvedValue(cameras as never);
  vi.spyOn(navigator.permissions, 'query').mockResolvedValue({state} as never);
  expect(await findAccess('back')).toBe(access);
});

test.each([
  ['tells no permission', () => Promise.reject(new TypeError('camera'))],
  ['says "prompt" also after the answer', async () => ({state: 'prompt'}) as PermissionStatus],
])('where the browser %s, the member’s last answer counts', async (_, query) => {
  vi.spyOn(navigator.mediaDevices, 'enumerateDevices').mockResolvedValue(camerasFacing('') as never);
  vi.spyOn(navigator.permissions, 'query').mockImplementation(query);
  const answer = vi.spyOn(navigator.mediaDevices, 'getUserMedia');
  answer.mockRejectedValueOnce(new DOMException('Refused', 'NotAllowedError'));
  expect(await askForCamera()).toBe(false);
  expect(await findAccess('back')).toBe('askable');
  answer.mockResolvedValueOnce(new MediaStream());
  expect(await askForCamera()).toBe(true);
  expect(await findAccess('back')).toBe('allowed');
});
