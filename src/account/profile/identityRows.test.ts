import {expect, test} from 'vitest';
import type {UserProfile} from '../../core/session/UserProfile';
import {tr} from '../../i18n';
import type {BiometricRecords} from './biometricRecords';
import {identityRows} from './identityRows';

const read: BiometricRecords = {faceEnrolled: false, fingerprints: {enrolledCount: 0, totalFingers: 10}};
const rows = (user: Partial<UserProfile>, records: BiometricRecords | null = read) =>
  identityRows(tr, {id: '1', ...user}, records).map(({subtitle, state}) => [state, subtitle]);

test('a verified member sees when and with which document she was verified, and her face and fingerprints', () => {
  const user = {
    kycStatus: 'VERIFIED',
    kycVerifiedAt: '2026-03-05T13:40:00Z',
    mrzVerified: true,
    nationalId: '12345678',
  };
  expect(rows(user, {faceEnrolled: true, fingerprints: {enrolledCount: 3, totalFingers: 10}})).toEqual([
    ['Verified', 'Document and live selfie · verified 5 Mar 2026'],
    ['On file', 'Identity document 1234**78'],
    ['Enrolled', 'Used for the quick face re-check before voting'],
    ['3/10', '3 of 10 enrolled'],
  ]);
});

test.each([
  [{kycStatus: 'PENDING'}, 'Not verified', 'Document and live selfie'],
  [
    {kycStatus: 'REJECTED', kycSubmittedAt: '2026-03-03T08:00:00Z'},
    'Rejected',
    'Document and live selfie · sent 3 Mar 2026',
  ],
])('the identity check of %j is shown as "%s"', (user, state, subtitle) =>
  expect(rows(user)[0]).toEqual([state, subtitle]),
);

test('the rows for face and fingerprints say whether these are still loading, couldn’t be read or aren’t enrolled', () => {
  const faceAndFingers = (records: BiometricRecords | null) => rows({}, records).slice(2);
  expect(faceAndFingers(null)).toEqual([
    [null, 'Checking…'],
    [null, 'Checking…'],
  ]);
  expect(faceAndFingers({faceEnrolled: null, fingerprints: null})).toEqual([
    ['Unknown', "Couldn't check just now"],
    ['Unknown', "Couldn't check just now"],
  ]);
  expect(faceAndFingers(read)).toEqual([
    ['None', 'Not enrolled on this account'],
    ['None', 'Not enrolled on this account'],
  ]);
});
