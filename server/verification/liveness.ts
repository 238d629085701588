import {html} from 'hono/html';
import {asJson, asRecord} from '../../src/core/readers';
import {badRequest, ok, Refusal} from '../core/answers';
import {isoNow, nowIn, SECOND} from '../core/clock';
import {button, choice} from '../core/page';
import type {EndpointFamily} from '../core/server';
import {storeSpecimenCard} from '../files';
import {memberById} from '../members';
import {storeEvidence} from './evidence';
import type {Finding} from './findings';
import {beginSession, isCurrent, openSessionIn, STEPS, sessionsOf} from './sessions';

/** Which moves of the head the server asks for in a liveness check. */
const MOVES = {
  drawn: 'Both turns, a tilt and a blink, in an order drawn each time',
  none: 'None: the phone has to make up its own',
  wrong: 'Moves that no phone knows',
};
export type AskedMoves = keyof typeof MOVES;

const LIFETIMES = {180: '3 minutes', 30: '30 seconds, too short for most'};

/** Proves that a recording was made after the server had said which moves it wants to see. */
export interface LivenessNonce {
  nonce: string;
  endsAt: number;
  challenges?: string[];
  isUsed?: boolean;
}

/** How much the phone's clock may be off. */
const TOLERATED_MS = 30 * SECOND;

function randomMoves(): string[] {
  const moves = ['LEFT', 'RIGHT', Math.random() < 0.5 ? 'UP' : 'DOWN', 'BLINK'];
  return moves
    .map(move => ({move, place: Math.random()}))
    .sort((a, b) => a.place - b.place)
    .map(({move}) => move);
}

/** True if the phone's log shows the requested moves in the right order, each within the recording. */
function showsMoves(log: Record<string, unknown>, {challenges}: LivenessNonce): boolean {
  const {events, recordingDurationMs} = log;
  if (!Array.isArray(events) || !events.length) return false;
  const seen = events.map(asRecord);
  const expected = challenges ?? log.challenges;
  const areWanted = JSON.stringify(seen.map(({challenge}) => challenge)) === JSON.stringify(expected);
  const areRecorded = seen.every(
    ({startedMs, passedMs}) =>
      Number(startedMs) >= 0 && Number(passedMs) <= Number(recordingDurationMs ?? Infinity) + SECOND,
  );
  return areWanted && areRecorded;
}

/** The API server's side of the liveness check: what it asks for, and the recording that comes back. */
export const liveness: EndpointFamily = ({api, page}, world) => {
  api.post('/verification/sessions/:id/liveness-nonce', context => {
    const session = openSessionIn(world, context);
    const {askedMoves, livenessSeconds: expiresInSeconds} = world.settings;
    const nonce: LivenessNonce = {
      nonce: crypto.randomUUID(),
      endsAt: nowIn(world) + expiresInSeconds * SECOND,
      ...(askedMoves === 'drawn' && {challenges: randomMoves()}),
    };
    session.livenessNonces = [...(session.livenessNonces ?? []), nonce];
    return ok(context, {
      nonce: nonce.nonce,
      displayCode: nonce.nonce.slice(0, 4).toUpperCase(),
      challenges: askedMoves === 'wrong' ? ['NOD', 'SMILE'] : nonce.challenges,
      expiresAt: nonce.endsAt,
      expiresInSeconds,
    });
  });

  api.post('/verification/sessions/:id/liveness-proof', async context => {
    const session = openSessionIn(world, context);
    const form = await context.req.formData();
    const nonce = form.get('nonce');
    // If the ML server has followed the moves itself, the app sends only the recording.
    if (nonce === null && form.get('kind') === null) return storeEvidence(world, context, 'recording', form);
    const log = asJson(String(form.get('challengeLog')));
    if (form.get('kind') !== 'challenge' || !log) throw badRequest('The account of the moves is missing.');

    let finding: Finding | undefined;
    if (nonce !== null) {
      const livenessNonce = session.livenessNonces?.find(given => given.nonce === nonce);
      // A recording may wait long for a connection: what counts is when it was made.
      const madeAt = Number(asRecord(log).recordingStoppedAt);
      if (!livenessNonce || livenessNonce.isUsed || !(madeAt <= livenessNonce.endsAt + TOLERATED_MS)) {
        throw new Refusal(400, 'liveness_nonce_refused', 'This check took too long. Please do it again.');
      }
      if (!showsMoves(asRecord(log), livenessNonce)) finding = 'liveness';
      livenessNonce.isUsed = true;
    }
    return storeEvidence(world, context, 'recording', form, finding);
  });

  page.action('asked-moves', ({choice: asked}) => {
    world.settings.askedMoves = asked as AskedMoves;
  });
  page.action('liveness-lifetime', ({choice: seconds}) => {
    world.settings.livenessSeconds = Number(seconds);
  });
  page.action('to-liveness', ({memberId = ''}) => {
    const member = memberById(world, memberId)!;
    const session =
      sessionsOf(world, member).find(known => isCurrent(world, known)) ??
      beginSession(world, member, 'ENHANCED');
    for (const step of STEPS.slice(0, STEPS.indexOf('liveness'))) {
      session.completedSteps[step] ??= {completed: true, completedAt: isoNow(world)};
    }
    const photo = {url: storeSpecimenCard(world, memberId), at: nowIn(world), finding: world.identityFinding};
    session.evidence = {front: photo, selfie: photo, ...session.evidence};
  });
  page.section('Liveness checks', () => {
    const {askedMoves, livenessSeconds} = world.settings;
    const unverified = world.members.filter(
      ({profile}) => !profile.kycStatus || profile.kycStatus === 'NOT_STARTED',
    );
    return html`
      ${choice('The server asks for', 'asked-moves', MOVES, askedMoves)}
      ${choice('A check may take', 'liveness-lifetime', LIFETIMES, String(livenessSeconds))}
      <p>To try the check by itself, take the steps before it as done:</p>
      ${unverified.map(({profile}) => button(profile.fullName ?? '', 'to-liveness', {memberId: profile.id}))}
    `;
  });
};
