import {describe, expect, test} from 'vitest';
import type {UploadJob} from '../uploads/uploadQueue';
import {normaliseSession} from '../verification/VerificationSession';
import {livenessRecheck} from './livenessRecheck';
import {effectiveIdPhotos, missingEvidence} from './missingEvidence';
import {anyChecking, type ReviewInput, reviewChecks} from './reviewChecks';
import {readVerdict} from './serverVerdict';

const session = (fields: object = {}) => normaliseSession({id: 's1', ...fields})!;
const ALL = ['personal_info', 'document_capture', 'selfie_with_id', 'liveness', 'biometric_attestation'];
const allSteps = Object.fromEntries(ALL.map(step => [step, {completed: true}]));

const checksOf = (known: Partial<ReviewInput>) =>
  reviewChecks({session: null, submission: 'notSent', registeredWithMrz: false, ...known});
const stateOf = (key: string, known: Partial<ReviewInput>) => {
  const {state, note} = checksOf(known).find(check => check.key === key)!;
  return note ? `${state}: ${note}` : state;
};

test.each([
  [{}, 'waiting waiting waiting waiting waiting waiting waiting notRun'],
  [
    {submission: 'processing', completedSteps: allSteps},
    'checking checking checking checking checking waiting setUp notRun',
  ],
  [
    {submission: 'checked', completedSteps: allSteps, chipReadOnPhone: true},
    'notRun notRun notRun notRun notRun waiting setUp readOnPhone',
  ],
] as const)('the states of the eight checks for %j', (known, states) => {
  const checks = checksOf(known);
  expect(checks.map(({state}) => state).join(' ')).toBe(states);
  expect(anyChecking(checks)).toBe(states.includes('checking'));
});

describe('the state and the note of the check', () => {
  const agreement = {status: 'mismatch', fields: {full_name: {match: false}, place_of_birth: {match: false}}};
  test.each([
    [
      'cardRead',
      {completedSteps: {document_capture: {completed: true, serverCheck: {agreement}}}},
      "officer: The two reads differ on: name, place of birth. An officer checks the card itself; you don't need to do anything unless they ask.",
    ],
    ['cardRead', {registeredWithMrz: true, registrationCardMatch: {matches: true}}, 'agrees'],
    [
      'cardRead',
      {registeredWithMrz: true, registrationCardMatch: {}},
      'notRun: Your card was read when you registered; no second read was recorded with it.',
    ],
    ['document', {session: session({fraudScore: 0.4, fraudPassed: null})}, 'officer'],
    [
      'text',
      {session: session({ocrConfidence: 0.15})},
      'failed: The text on the card photo was hard to read. An officer reads the card photos.',
    ],
    ['text', {session: session({ocrConfidence: 0.16, documentClassification: 'PASSPORT'})}, 'passed'],
    [
      'text',
      {session: session({ocrConfidence: 0.9, documentClassification: 'RECEIPT'})},
      'failed: The text on the card photo was hard to read. An officer reads the card photos.',
    ],
    ['text', {session: session({ocrConfidence: 0})}, 'waiting: Runs when you send for review.'],
    [
      'face',
      {session: session({faceScore: 0.8, facePassed: null})},
      'officer: No automated verdict. An officer decides.',
    ],
    [
      'face',
      {
        session: session({
          faceScore: 0.8,
          completedSteps: {selfie_with_id: {completed: true, serverCheck: {status: 'passed'}}},
        }),
      },
      'passed: Re-checked by Quillmere when it arrived.',
    ],
    [
      'fingerprint',
      {completedSteps: {biometric_attestation: {completed: true, data: {outcome: 'officer_fallback'}}}},
      "officer: This phone couldn't do it, so an officer confirms your identity instead. That isn't held against you.",
    ],
  ] as const)('"%s" for %j', (key, known, expected) => {
    expect(stateOf(key, known)).toBe(expected);
  });
});

test.each([
  [{status: 'passed', passed: false}, 'yes'],
  [{passed: false}, 'no'],
  [{ran: true}, 'unclear'],
  [{compared: false, matches: true}, 'notRun'],
  [{result: 'queued', passed: true}, 'pending'],
])('the server’s check %j is read as "%s"', (check, verdict) => {
  expect(readVerdict(check)?.verdict).toBe(verdict);
});

test.each([
  [
    ['challenge-missing:left', 'challenge-missing:LEFT', 'voice-no-speech'],
    ["The turn to your left wasn't clear on the recording.", 'No speech was heard on the recording.'],
  ],
  [
    ['face-lost', 'challenge-no-face', 'voice-words-not-heard'],
    ["Your face wasn't in view long enough.", 'Your face left the circle during a move.'],
  ],
  [['pixels'], ["The recording didn't confirm the check."]],
])('the member reads in plain words why a recording failed: %j', (reasons, words) => {
  expect(livenessRecheck({status: 'FAILED', reasons})).toEqual({state: 'failed', words});
});

describe('before a session is sent', () => {
  const usable = {front: true, back: true, source: 'session', usable: true} as const;
  const missing = (...given: Parameters<typeof missingEvidence>) =>
    missingEvidence(...given).map(({step}) => step.key);

  test('what the server still needs is named', () => {
    const evidence = {selfieUrl: '/selfie', livenessVideoUrl: '/recording'};
    const recorded = {liveness: {completed: true, evidence: {recordingUrl: '/recording'}}};
    expect(missing(session(), false)).toEqual(ALL.slice(0, 4));
    expect(missing(session(), true, usable)).toEqual(['selfie_with_id', 'liveness']);
    expect(missing(session({...evidence}), true)).toEqual([]);
    expect(missing(session({...evidence}), true, {...usable, usable: false})).toEqual(['document_capture']);
    expect(missing(session({selfieUrl: '/selfie', completedSteps: recorded}), true)).toEqual([]);
  });

  test('refused photos of the card count again once a new photo has arrived, not with the step’s record alone', () => {
    const job = (key: string, finishedAt: number) => ({key, status: 'done', finishedAt}) as UploadJob;
    const usableAfter = (...jobs: UploadJob[]) => effectiveIdPhotos(usable, 1000, jobs)?.usable;
    expect(effectiveIdPhotos(null, null, [])).toBeNull();
    expect(usableAfter()).toBe(false);
    expect(usableAfter(job('doc-front:s1', 999), job('doc-step:s1', 1001))).toBe(false);
    expect(usableAfter(job('doc-back:s1', 1001))).toBe(true);
  });
});
