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

const failure = (name: string) => new DOMException('', name);

test.each([
  ['NotSupportedError', null],
  ['ConstraintError', null],
  ['NotReadableError', null],
  ['UnknownError', null],
  ['NotAllowedError', false],
])('if the browser fails with %s, confirm gives %s', async (name, answer) => {
  const ask = vi.spyOn(navigator.credentials, 'create').mockRejectedValue(failure(name));
  expect(await ScreenLock.confirm()).toBe(answer);
  ask.mockRestore();
});

test.each([
  ['NotReadableError', [true]],
  ['AbortError', ['failed', true]],
])('if a stored key fails with %s, a new one is made', async (name, answers) => {
  await AsyncStorage.setItem('quillmere.screenLock', btoa('key'));
  const made = {rawId: new ArrayBuffer(1)} as PublicKeyCredential;
  const asks = [
    vi.spyOn(navigator.credentials, 'get').mockRejectedValue(failure(name)),
    vi.spyOn(navigator.credentials, 'create').mockResolvedValue(made),
  ];
  for (const answer of answers) expect(await ScreenLock.confirm().catch(() => 'failed')).toBe(answer);
  for (const ask of asks) ask.mockRestore();
});
