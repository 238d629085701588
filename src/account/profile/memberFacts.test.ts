import {afterEach, expect, test} from 'vitest';
import {identityTag} from '../../core/session/identityTag';
import {useLangStore} from '../../i18n';
import {docLabel, kycView, maskId, placeOf, roleFact} from './memberFacts';

afterEach(() => useLangStore.getState().setLang('en'));

test.each([
  ['APPROVED', 'Identity verified', 'VERIFIED', true],
  ['PENDING_REVIEW', 'Identity in review', 'IN REVIEW', false],
  ['PENDING', 'Identity in review', 'NOT VERIFIED', false],
  ['REJECTED', 'Identity not accepted', 'REJECTED', false],
  [undefined, 'Not verified yet', 'NOT VERIFIED', false],
])('the identity status %s reads "%s" in the tag and "%s" in the profile', (status, tag, view, done) => {
  expect(identityTag(status).label).toBe(tag);
  expect(kycView(status)).toMatchObject({label: view, done});
});

test.each([
  [null, null],
  ['123456', '******'],
  ['1234567', '1234**67'],
  [12345678, '1234**78'],
  ['12345678901', '1234*****01'],
])('the ID number %s shows as %s', (id, masked) => expect(maskId(id)).toBe(masked));

test('documents and roles that the app does not know are readable all the same', () => {
  expect([docLabel('DRIVING_LICENSE'), docLabel('VOTER_CARD'), docLabel('')]).toEqual([
    "Driver's licence",
    'Voter card',
    'Identity document',
  ]);
  expect(roleFact({memberRole: 'PRESIDING_OFFICER'})).toEqual({label: 'Role', value: 'Presiding officer'});
  const joined = {memberRole: 'member', joinedOrgAt: '2026-03-05T10:00:00Z'};
  expect(roleFact(joined)).toEqual({label: 'Role · joined', value: 'Member · March 2026'});
  useLangStore.getState().setLang('sw');
  expect(roleFact(joined).value).toBe('Mwanachama · Machi 2026');
});

test('a place is shown with the parts that are known', () => {
  expect(placeOf({ward: 'Kangemi', county: 'Nairobi City'})).toBe('Kangemi · Nairobi City');
  expect(placeOf({})).toBeNull();
});
