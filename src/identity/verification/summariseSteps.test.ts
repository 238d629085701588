import {expect, test, vi} from 'vitest';
import {phaseTimer} from './phaseTimer';
import {summariseSteps} from './summariseSteps';

const done = (...steps: string[]) => Object.fromEntries(steps.map(step => [step, {completed: true}]));

const summary = (known: Partial<Parameters<typeof summariseSteps>[0]>) =>
  summariseSteps({
    completedSteps: {},
    submission: 'notSent',
    registeredWithMrz: false,
    verified: false,
    ...known,
  });

test.each([
  ['nothing done yet', {}, 'next later later later later later'],
  ['a verified member', {verified: true}, 'done done done done done done'],
  [
    'sent after three steps',
    {submission: 'processing', completedSteps: done('personal_info', 'document_capture', 'selfie_with_id')},
    'done done done later later done',
  ],
  ['registered with her card', {registeredWithMrz: true}, 'done done next later later later'],
  [
    'registered with her card, but new photos are needed',
    {registeredWithMrz: true, idPhotosMissing: true},
    'done next later later later later',
  ],
  [
    'a card that was never photographed',
    {completedSteps: done('personal_info'), idPhotosMissing: true},
    'done next later later later later',
  ],
  [
    'new photos are not needed once the session is sent',
    {registeredWithMrz: true, idPhotosMissing: true, submission: 'checked'},
    'done done later later later done',
  ],
  [
    'step 1 recorded as personal_details',
    {completedSteps: done('personal_details')},
    'done next later later later later',
  ],
  [
    'uploads that have failed or are running',
    {
      completedSteps: done('personal_info', 'liveness'),
      uploadsByStep: {document_capture: 'failed', selfie_with_id: 'sending', liveness: 'failed'},
    },
    'done notSent sending done later later',
  ],
] as const)('the state of each step: %s', (_, known, states) => {
  expect(
    summary(known)
      .rows.map(({state}) => state)
      .join(' '),
  ).toBe(states);
});

test('the member is asked to scan her card "again" only if it was scanned before', () => {
  expect(summary({idPhotosMissing: true}).rows[1]).toMatchObject({needsRescan: false});
  const taken = {completedSteps: done('document_capture'), idPhotosMissing: true};
  expect(summary(taken).rows[1]).toMatchObject({needsRescan: true, done: false});
});

test('the next step stays the next one while its upload is being sent', () => {
  expect(summary({uploadsByStep: {personal_info: 'sending'}}).next?.key).toBe('personal_info');
});

test('new photos of the card that are being sent are not asked for again', () => {
  const known = {registeredWithMrz: true, idPhotosMissing: true};
  const nextWhile = (upload: 'sending' | 'failed') =>
    summary({...known, uploadsByStep: {document_capture: upload}}).next?.key;
  expect([nextWhile('sending'), nextWhile('failed')]).toEqual(['selfie_with_id', 'document_capture']);
});

test('an officer counts as replacing the fingerprint only once the step is done', () => {
  const steps = (completed: boolean) => ({biometric_attestation: {completed, data: {skipped: true}}});
  expect(summary({completedSteps: steps(true)}).rows[4]).toMatchObject({officerFallback: true});
  expect(summary({completedSteps: steps(false)}).rows[4]).toMatchObject({officerFallback: false});
});

test('a timer adds up parts with the same name, leaves out idle time and never runs backwards', () => {
  vi.useFakeTimers({now: 100_000});
  const timer = phaseTimer(95_000);
  expect(timer.lap('formMs')).toBe(5000);
  vi.setSystemTime(107_000);
  timer.idle();
  vi.setSystemTime(108_000);
  timer.lap('formMs');
  expect(timer.done()).toEqual({formMs: 6000, totalMs: 6000});
  vi.setSystemTime(50_000);
  expect(timer.lap('saveMs')).toBe(0);
  expect(timer.done().totalMs).toBe(0);
});
