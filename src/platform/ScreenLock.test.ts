import {expect, test, vi} from 'vitest';
import {AsyncStorage} from './AsyncStorage';
import {hasNamedAddress, ScreenLock} from './ScreenLock';

test.each([
  ['localhost', true],
  ['vote.example.org', true],
  ['192.168.1.20', false],
  ['[fe80::1]', false],
])('browsers can ask for the screen lock at %s: %s', (hostname, canAsk) =>
  expect(hasNamedAddress(hostname)).toBe(canAsk),
);

test.each([
  ['NotSupportedError', null],
  ['ConstraintError', null],
  ['NotReadableError', null],
  ['UnknownError', null],
  ['NotAllowedError', false],
])('a phone that answers the question with %s gives %s', async (name, answer) => {
  const ask = vi.spyOn(navigator.credentials, 'create').mockRejectedValue(new DOMException('', name));
  expect(await ScreenLock.confirm()).toBe(answer);
  ask.mockRestore();
});

test('a phone that can no longer ask for the key it made has no usable lock from the next try on', async () => {
  await AsyncStorage.setItem('quillmere.screenLock', btoa('key'));
  const fail = () => Promise.reject(new DOMException('', 'NotReadableError'));
  const asks = (['get', 'create'] as const).map(way =>
    vi.spyOn(navigator.credentials, way).mockImplementation(fail),
  );
  expect(await ScreenLock.confirm()).toBe(false);
  expect(await ScreenLock.confirm()).toBe(null);
  for (const ask of asks) ask.mockRestore();
});
