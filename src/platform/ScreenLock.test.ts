import {expect, test} from 'vitest';
import {hasNamedAddress} from './ScreenLock';

test.each([
  ['localhost', true],
  ['vote.example.org', true],
  ['192.168.1.20', false],
  ['[fe80::1]', false],
])('browsers can ask for the screen lock at %s: %s', (hostname, canAsk) =>
  expect(hasNamedAddress(hostname)).toBe(canAsk),
);
