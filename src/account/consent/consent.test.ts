import {expect, test} from 'vitest';
import {consentComplete, consentVersionFor, needsConsent, toggleConsent} from './consent';

const agreed = {version: '2026-11', purposes: []};
test.each([
  [{current: agreed}, false],
  [{current: agreed, requiredVersion: '2026-11'}, false],
  [{current: agreed, requiredVersion: '2027-01'}, true],
  [{current: null, requiredVersion: '2026-11'}, true],
  [{}, true],
  [null, false],
  ['', false],
])('after the answer %j, consent is due: %s', (answer, due) => expect(needsConsent(answer)).toBe(due));

test('the version to agree to is the one that the server names', () => {
  expect(consentVersionFor({requiredVersion: '2027-01'})).toBe('2027-01');
  expect(consentVersionFor({requiredVersion: ''})).toBe('2026-11');
});

test('purposes keep their order, whatever the order of the ticks', () => {
  const ticked = ['elections_and_receipts', 'membership_register', 'identity_verification'].reduce<string[]>(
    toggleConsent,
    [],
  );
  expect(ticked).toEqual(['membership_register', 'identity_verification', 'elections_and_receipts']);
  expect(consentComplete(ticked)).toBe(true);
  expect(consentComplete(toggleConsent(ticked, 'identity_verification'))).toBe(false);
  expect(consentComplete(['organisation_messages'])).toBe(false);
});
