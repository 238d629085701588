import {expect, test, vi} from 'vitest';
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
  ['NotAllowedError', false],
])('a phone that answers the question with %s gives %s', async (name, answer) => {
  const ask = vi.spyOn(navigator.credentials, 'create').mockRejectedValue(new DOMException('', name));
  expect(await ScreenLock.confirm()).toBe(answer);
  ask.mockRestore();
});
