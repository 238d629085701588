import {expect, test} from 'vitest';
import {expectRightTypes} from '../../core/testing';
import {
  canBeContinued,
  normaliseSession,
  readIdPhotos,
  readSteps,
  sessionToCache,
  submissionState,
} from './VerificationSession';

const session = (fields: object = {}) => normaliseSession({id: 's1', ...fields})!;

test.each([
  [
    {session: {id: 'inner', status: 'PROCESSING'}, id: 'outer'},
    {id: 'inner', status: 'PROCESSING'},
  ],
  [
    {session: {}, id: 'outer'},
    {id: 'outer', status: 'PENDING'},
  ],
  [
    {sessionId: 's1', completedSteps: ['liveness']},
    {id: 's1', completedSteps: {}},
  ],
  [{id: 's1', failureReasons: [7, 'blurred']}, {failureReasons: ['7', 'blurred']}],
  [{id: 's1', failureReasons: 'blurred'}, {failureReasons: null}],
])('a session is read from the response %j', (answer, read) => {
  expect(normaliseSession(answer)).toMatchObject(read);
});

test('whatever the server sends about an attempt or a step, the app gets values that it can show', () => {
  expectRightTypes(normaliseSession, {
    id: 's1',
    status: 'REVISION_REQUESTED',
    createdAt: '2026-10-01T13:00:00Z',
    reviewNotes: 'Take the card again',
    faceScore: 0.8,
    documentFrontUrl: '/front.jpg',
    failureReasons: null,
    completedSteps: {liveness: {completed: true}},
  });
  expectRightTypes(step => readSteps({liveness: step}).liveness ?? null, {
    completed: true,
    completedAt: '2026-10-01T13:00:00Z',
    data: {outcome: 'set_up', skipped: false, agreement: {matches: true}},
    serverCheck: {status: 'PASSED'},
    evidence: {recordingUrl: '/recording.mp4'},
  });
  expect(readSteps({liveness: 7, selfie_with_id: {}})).toEqual({selfie_with_id: {}});
  expect(session({shoeSize: 38, facePassed: null, livenessPassed: 'no'})).toMatchObject({
    shoeSize: 38,
    facePassed: null,
    livenessPassed: null,
  });
});

test('an answer without an id is no session', () => {
  expect(normaliseSession({status: 'PENDING'})).toBeNull();
  expect(normaliseSession(null)).toBeNull();
});

test.each([
  [null, 'notSent'],
  [{status: 'PROCESSING'}, 'processing'],
  [{status: 'COMPLETED'}, 'decided'],
  [{status: 'MANUAL_REVIEW'}, 'notSent'],
  [{status: 'MANUAL_REVIEW', overallPassed: false}, 'checked'],
  [{status: 'FAILED', processingTimeMs: 0}, 'checked'],
  [{status: 'FAILED'}, 'closed'],
  [{status: 'REVISION_REQUESTED', overallPassed: true}, 'notSent'],
  [{status: 'processing'}, 'notSent'],
])('a session with %j counts as "%s"', (fields, state) => {
  expect(submissionState(fields && session(fields))).toBe(state);
});

const NOW = Date.parse('2026-10-02T12:00:00Z');
test.each([
  ['PENDING', '2026-10-01T13:00:00Z', true],
  ['PENDING', '2026-10-01T11:00:00Z', false],
  ['PENDING', undefined, false],
  ['PENDING', '2026-10-03T11:00:00Z', true],
  // An officer's request for changes never expires.
  ['REVISION_REQUESTED', '2026-09-01T11:00:00Z', true],
  ['MANUAL_REVIEW', '2026-09-01T11:00:00Z', true],
  ['REJECTED', '2026-10-02T11:00:00Z', false],
])('an attempt that is %s and was begun %s can be continued: %s', (status, createdAt, usable) => {
  expect(canBeContinued(session({status, createdAt}), NOW)).toBe(usable);
});

test('photos of a card are usable only when the server says so', () => {
  expect(readIdPhotos({usable: 'false'})).toBeNull();
  expect(readIdPhotos({usable: false, front: 1, source: 'post'})).toEqual({
    front: false,
    back: false,
    source: null,
    usable: false,
  });
});

test('nothing that was read on the member’s card is stored unencrypted on the phone', () => {
  const data = {outcome: 'officer_fallback', deviceMrz: {id_number: '90000002'}};
  const fields = {full_name: {match: false, read: 'Amina'}};
  const serverCheck = {status: 'failed', text: 'AMINA', fields};
  const answer = {
    id: 's1',
    status: 'ML_COMPLETE',
    facePassed: true,
    idNumber: '90000002',
    selfieUrl: '/files/selfie',
  };
  const steps = {document_capture: {completed: true, data, serverCheck}};
  const kept = sessionToCache(normaliseSession({...answer, completedSteps: steps})!);
  expect(JSON.parse(JSON.stringify(kept))).toEqual({
    id: 's1',
    status: 'ML_COMPLETE',
    facePassed: true,
    failureReasons: null,
    completedSteps: {
      document_capture: {
        completed: true,
        data: {outcome: 'officer_fallback'},
        // Without any fields, the check would count as not made.
        serverCheck: {status: 'failed', text: null, fields: {full_name: {match: false, read: null}}},
      },
    },
  });
});
