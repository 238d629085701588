import {expect, test} from 'vitest';
import type {UserProfile} from '../../core/session/UserProfile';
import {normaliseSession} from '../verification/VerificationSession';
import {identityStatus} from './identityStatus';
import {detailsOf, missingDetail, phoneToSend, profileChanges} from './personalDetails';
import {stepAction} from './StepList';

const NOW = Date.parse('2026-10-02T12:00:00Z');
const TODAY = '2026-10-02T08:00:00Z';
const ALL = ['personal_info', 'document_capture', 'selfie_with_id', 'liveness', 'biometric_attestation'];
const steps = (...keys: string[]) => Object.fromEntries(keys.map(key => [key, {completed: true}]));
const user = (fields: Partial<UserProfile> = {}): UserProfile => ({id: 'u1', ...fields});
const WITH_CARD = {mrzVerified: true, nationalId: '90000002'};

function statusOf(
  profile: Partial<UserProfile>,
  session: object | null,
  recorded: string[] = [],
  isRead = true,
) {
  const latestSession = session && normaliseSession({id: 's1', createdAt: TODAY, ...session});
  const progress = {latestSession, completedSteps: steps(...recorded), idPhotos: null};
  return identityStatus({user: user(profile), progress, isRead, uploadsByStep: {}, now: NOW});
}

test.each([
  ['nothing begun', {}, null, [], 6],
  ['registered with her card', WITH_CARD, null, [], 4],
  ['three steps done today', {}, {status: 'PENDING'}, ALL.slice(0, 3), 3],
  [
    'three steps done yesterday',
    {},
    {status: 'PENDING', createdAt: '2026-10-01T08:00:00Z'},
    ALL.slice(0, 3),
    6,
  ],
  ['sent', {}, {status: 'MANUAL_REVIEW', overallPassed: false}, ALL, 0],
  ['verified', {kycStatus: 'VERIFIED'}, null, [], 0],
  ['accepted since her profile was read', {kycStatus: 'PENDING_REVIEW'}, {status: 'COMPLETED'}, [], 0],
])('steps left: %s', (_, profile, session, recorded, left) => {
  expect(statusOf(profile, session, recorded).stepsLeft).toBe(left);
});

test('before the first read the number of steps left is unknown, unless the member registered with her card', () => {
  expect(statusOf({}, null, [], false)).toMatchObject({unknown: true, stepsLeft: null});
  expect(statusOf(WITH_CARD, null, [], false)).toMatchObject({unknown: false, stepsLeft: 4});
  const inReview = {...WITH_CARD, kycStatus: 'PENDING_REVIEW'};
  expect(statusOf(inReview, null, [], false)).toMatchObject({unknown: true, stepsLeft: null});
  const cachedSession = {status: 'COMPLETED'};
  expect(statusOf(inReview, cachedSession, [], false)).toMatchObject({verified: false, unknown: true});
});

test.each([
  ['with nothing done', {}, null, [], ['take', null, null, null, null, null]],
  ['registered with her card', WITH_CARD, null, [], ['details', 'details', 'take', null, null, null]],
  ['sent', {}, {status: 'PROCESSING'}, ALL, [null, null, null, null, null, 'result']],
  ['verified', {kycStatus: 'VERIFIED'}, null, [], ['details', 'details', null, null, null, null]],
  // Every step can be done again, those from registration too.
  [
    'asked for changes',
    WITH_CARD,
    {status: 'REVISION_REQUESTED'},
    ALL,
    ['take', 'take', 'take', 'take', 'take', 'take'],
  ],
])('what a press on each step does: %s', (_, profile, session, recorded, presses) => {
  const status = statusOf(profile, session, recorded);
  expect(status.summary.rows.map(row => stepAction(row, status))).toEqual(presses);
});

test('details that the member hasn’t edited are taken from her profile, and a birthday is shown without a time', () => {
  const typed = {fullName: 'Brian O. Mutua'};
  const before = detailsOf(user({fullName: 'Brian', phone: '+254700000002'}), typed);
  const after = detailsOf(user({phone: '+254700000009', dateOfBirth: '1991-04-17T21:00:00.000Z'}), typed);
  expect(before).toMatchObject({fullName: 'Brian O. Mutua', phone: '+254700000002', dateOfBirth: ''});
  expect(after).toMatchObject({phone: '+254700000009', dateOfBirth: '1991-04-17'});
});

test.each([
  ['0733 444 555', '+254733444555'],
  ['+44 7700 900123', '+447700900123'],
  // A number that the member hasn't changed stays in the server's format.
  ['0712000002', '0712000002'],
  ['0712000002 ', '0712000002'],
  ['', ''],
])('the phone number %j is sent as %j', (phone, sent) => {
  const brian = user({phone: '0712000002', email: 'brian@example.org'});
  expect(profileChanges(brian, detailsOf(brian, {phone})).phone).toBe(sent);
  expect(phoneToSend(brian, '0733 444')).toBeNull();
});

test('only a member who can sign in by e-mail may remove her phone number', () => {
  const profile = {phone: '+254712000002'};
  expect(phoneToSend(user(profile), ' ')).toBeNull();
  expect(phoneToSend(user({...profile, email: 'brian@example.org'}), ' ')).toBe('');
  expect(phoneToSend(user(), '')).toBe('');
});

test('a blank name counts as missing, a place that was never known is not sent, and a place outside the new county is sent as empty', () => {
  const brian = user({
    fullName: 'Brian',
    nationalId: '90000002',
    dateOfBirth: '1991-04-17',
    gender: 'MALE',
    county: 'Kisumu',
  });
  const details = detailsOf(brian, {
    nationalId: '90000002 ',
    county: 'Kisumu ',
    constituency: ' Kisumu Central ',
  });
  expect(missingDetail(details)).toBeUndefined();
  expect(missingDetail({...details, county: '', fullName: '  '})).toBe('fullName');
  const changes = profileChanges(brian, details);
  expect(changes).toMatchObject({
    nationalId: '90000002',
    county: 'Kisumu',
    constituency: 'Kisumu Central',
    subCounty: 'Kisumu Central',
    phone: '',
  });
  expect(changes).not.toHaveProperty('ward');

  const moved = detailsOf(brian, {county: 'Mombasa', constituency: '', ward: ''});
  expect(profileChanges({...brian, subCounty: 'Kisumu Central', ward: 'Kondele'}, moved)).toMatchObject({
    county: 'Mombasa',
    constituency: '',
    subCounty: '',
    ward: '',
  });
});
