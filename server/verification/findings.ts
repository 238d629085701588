import {asRecord} from '../../src/core/readers';
import {nowIn, SECOND} from '../core/clock';
import type {World} from '../world';
import type {Evidence, Step, StepRecord, VerificationSession} from './sessions';

/** What the server can find in a member's photos and recording. A person chooses one of these on the practice page. */
export const FINDINGS = {
  fine: 'Everything is in order',
  noCard: 'No ID card in the photos of it: new ones are needed',
  reads: 'Another date of birth on the card than the phone has read',
  document: 'The card may have been edited',
  text: 'The card is hard to read',
  face: 'The selfie is not like the photo on the card',
  liveness: "The recording doesn't show the turn to the left, nor the three words",
  fault: 'Nothing: the checks stop with a fault of their own',
};
export type Finding = keyof typeof FINDINGS;

/** How long the server takes to check one photo or recording. */
const FIRST_CHECK_MS = 4 * SECOND;

/** Returns the server's first check of one photo or recording, made before the member sends everything for review. */
function firstCheck(evidence: Evidence | undefined, problem: Finding, now: number, reasons?: string[]) {
  if (!evidence) return undefined;
  if (now < evidence.at + FIRST_CHECK_MS) return {status: 'pending'};
  return evidence.finding === problem ? {status: 'failed', reasons} : {status: 'passed'};
}

/** Compares what the phone and the server have read from the card. */
function agreement(card: Evidence | undefined, record: StepRecord | undefined, now: number) {
  const {deviceMrz} = asRecord(record?.data);
  if (!card || !deviceMrz) return undefined;
  if (now < card.at + FIRST_CHECK_MS) return {status: 'pending'};
  if (asRecord(deviceMrz).success !== true) return {compared: false};
  const matches = card.finding !== 'reads';
  return {compared: true, matches, fields: {full_name: {match: true}, date_of_birth: {match: matches}}};
}

const livenessCheck = ({evidence}: VerificationSession, now: number) =>
  firstCheck(evidence.recording, 'liveness', now, ['challenge-not-confirmed:LEFT', 'voice-words-not-heard']);

/** Returns the completed steps, each with the server's first check. */
function stepsView(session: VerificationSession, now: number) {
  const {completedSteps, evidence} = session;
  const liveness = livenessCheck(session, now);
  const checks: Partial<Record<Step, object | undefined>> = {
    document_capture: agreement(evidence.back ?? evidence.front, completedSteps.document_capture, now),
    selfie_with_id: firstCheck(evidence.selfie, 'face', now),
    liveness,
  };
  const steps = Object.entries(completedSteps).map(([step, record]) => {
    const serverCheck = checks[step as Step];
    return [step, {...record, ...(serverCheck && {serverCheck})}];
  });
  return {
    ...Object.fromEntries(steps),
    // A good recording also gives the server the face for the re-check before a ballot.
    ...(liveness?.status === 'passed' && {face_recognition: {completed: true}}),
  };
}

/** Results of the automatic checks. The number says after which share of the checks' time each result is known. */
const RESULTS: [number, (finding: Finding) => object][] = [
  [0.2, finding => ({fraudScore: finding === 'document' ? 0.38 : 0.94, fraudPassed: finding !== 'document'})],
  [
    0.4,
    finding => ({ocrConfidence: finding === 'text' ? 0.12 : 0.91, documentClassification: 'NATIONAL_ID'}),
  ],
  [0.6, finding => ({faceScore: finding === 'face' ? 0.41 : 0.87, facePassed: finding !== 'face'})],
  [
    0.8,
    finding => ({livenessScore: finding === 'liveness' ? 0.3 : 0.9, livenessPassed: finding !== 'liveness'}),
  ],
];

const REASONS: Partial<Record<Finding, string>> = {
  document: 'The edges of the photo on the card look cut (0.38)',
  text: 'The print on the card could not be read (0.12)',
  face: 'The face in the selfie is not close enough to the photo on the card (0.41)',
  liveness: 'The recording did not confirm the liveness check (0.3)',
  fault: 'Pipeline error: face service unavailable',
};

function results({checks}: VerificationSession, now: number) {
  if (!checks) return {};
  const {startedAt, endsAt, finding} = checks;
  const share = endsAt > startedAt ? (now - startedAt) / (endsAt - startedAt) : 1;
  const known = finding === 'fault' ? [] : RESULTS.filter(([after]) => share >= after);
  const found = Object.assign({}, ...known.map(([, find]) => find(finding)));
  if (share < 1) return found;
  const reason = REASONS[finding];
  return {
    ...found,
    overallPassed: reason === undefined,
    processingTimeMs: endsAt - startedAt,
    failureReasons: reason ? [reason] : [],
  };
}

/** Returns a session as the app gets it. */
export function sessionView(world: World, session: VerificationSession) {
  const {memberId: _, evidence, livenessNonces: __, wantsCardSince: ___, checks: ____, ...shown} = session;
  const now = nowIn(world);
  return {
    ...shown,
    ...results(session, now),
    completedSteps: stepsView(session, now),
    documentFrontUrl: evidence.front?.url,
    documentBackUrl: evidence.back?.url,
    selfieUrl: evidence.selfie?.url,
    livenessVideoUrl: evidence.recording?.url,
  };
}

/** Says whether the server has usable photos of the member's card, from this session or from her registration. */
export function idPhotos(world: World, {memberId, evidence, wantsCardSince}: VerificationSession) {
  const [front, back] = [evidence.front, evidence.back].map(photo => photo !== undefined);
  const member = world.members.find(({profile}) => profile.id === memberId);
  if (!front && member?.profile.documentFrontUrl) {
    return {front: true, back: true, source: 'registration', usable: wantsCardSince === undefined};
  }
  const isNew = (evidence.front?.at ?? 0) > (wantsCardSince ?? 0);
  return {
    front,
    back,
    source: front ? 'session' : null,
    usable: isNew && evidence.front?.finding !== 'noCard',
  };
}

export function progressView(world: World, session: VerificationSession) {
  const now = nowIn(world);
  return {
    completedSteps: stepsView(session, now),
    idPhotos: idPhotos(world, session),
    serverChecks: {liveness: livenessCheck(session, now)},
  };
}
