import {expect, test} from 'vitest';
import {ApiError} from '../core/api/ApiError';
import {type CheckSession, canSend, nextStep} from './checkSteps';
import {codeFromScan, codeInput, normaliseCode} from './enrolmentCode';
import type {StationMemberHit} from './records';
import {confirmationFrom, memberAction, nextVoteStep, stationErrorText, stationLock} from './stationRules';

test.each([
  [' abcd-efgh ', 'ABCDEFGH'],
  ['QMSTATION:ABCDEFGH', 'ABCDEFGH'],
  ['ABCDEFG', null],
  ['ABCDEFGHJ', null],
  ['ABCDEFG0', null],
  ['ABCDEFGL', null],
  [null, null],
])('the code %j is sent as %j', (typed, code) => expect(normaliseCode(typed)).toBe(code));

test('a QR code counts only with the station’s prefix', () => {
  expect(codeFromScan('qmstation:abcdefgh')).toBe('ABCDEFGH');
  expect(codeFromScan('ABCDEFGH')).toBeNull();
});

test.each([
  ['abcd', 'ABCD'],
  ['ab0c1dIe', 'ABCD-E'],
  ['QMSTATION:ABCDEFGHJKM', 'ABCD-EFGH'],
])('typing %j shows %j', (typed, shown) => expect(codeInput(typed)).toBe(shown));

test.each([
  [
    {mode: 'code', code: '12 34 56'},
    {method: 'SMS_CODE', code: '123456'},
  ],
  [{mode: 'code', code: '12345'}, 'Type the 6 digits the member received.'],
  [
    {mode: 'inPerson', reason: ' my   aunt '},
    {method: 'IN_PERSON', reason: 'my aunt'},
  ],
  [{mode: 'inPerson', reason: 'aunt'}, 'Write why you confirm in person (at least 5 characters).'],
] as const)('the confirmation form %j gives %j', (typed, confirmation) =>
  expect(confirmationFrom({code: '', reason: '', ...typed})).toEqual(confirmation),
);

const member = {isYou: false, kycStatus: 'PENDING', detailsReady: true} as StationMemberHit;
test.each([
  [{}, 'check'],
  [{kycStatus: 'APPROVED'}, 'check'],
  [{kycStatus: 'VERIFIED', detailsReady: false}, 'vote'],
  [{detailsReady: false}, 'blocked'],
  [{isYou: true, kycStatus: 'VERIFIED'}, 'blocked'],
])('for a member with %j the station offers: %s', (facts, kind) =>
  expect(memberAction({...member, ...facts}).kind).toBe(kind),
);

const done = {completed: true};
test.each([
  [null, 'document_capture', false],
  [{completedSteps: {liveness: done}}, 'document_capture', false],
  [{idPhotos: {usable: true}}, 'selfie_with_id', false],
  [{documentFrontUrl: 'x', selfieUrl: 'x', completedSteps: {liveness: done}}, undefined, true],
] as [CheckSession | null, string | undefined, boolean][])(
  'for a check with %j, the next step is %s',
  (check, next, ready) => {
    expect(nextStep(check)?.key).toBe(next);
    expect(canSend(check, 0)).toBe(ready);
    expect(canSend(check, 1)).toBe(false);
  },
);

const vote = {needsFace: true, needsDocument: true, facePassed: false, documentPassed: false};
test.each([
  [{}, 'face'],
  [{documentPassed: true}, 'face'],
  [{facePassed: true}, 'id'],
  [{needsFace: false, needsDocument: false}, 'handOver'],
])('a vote with %j goes on with: %s', (facts, step) =>
  expect(nextVoteStep({...vote, ...facts} as Parameters<typeof nextVoteStep>[0])).toBe(step),
);

const mine = {organizationId: 'a'};
const ready = {staff: true, nativeKey: true, revoked: false};
test.each([
  [null, {...ready, staff: false}, 'not-staff'],
  [null, {...ready, nativeKey: false}, 'no-module'],
  [null, ready, 'not-enrolled'],
  [{organizationId: 'b'}, {...ready, revoked: true}, 'other-org'],
  [mine, {...ready, revoked: true}, 'revoked'],
  [mine, ready, 'ready'],
] as const)('a tablet approved for %j, with %j, is %s', (enrolment, facts, lock) =>
  expect(stationLock(enrolment, mine, facts)).toBe(lock),
);

test.each([
  [
    new ApiError('x', 403, 'station_device_required'),
    'This tablet is no longer approved. Ask your administrator.',
  ],
  [new ApiError('Not switched on.', 403, 'module_required'), 'Not switched on.'],
  [null, 'Something went wrong. Try again.'],
])('the error %s is shown as "%s"', (error, text) => expect(stationErrorText(error)).toBe(text));
