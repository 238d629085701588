import type {Context} from 'hono';
import {html} from 'hono/html';
import {asNumber, asText, isRecord} from '../src/core/readers';
import {keepFile} from './files';
import {badRequest, bodyOf, notFound, ok, Refusal} from './frame/answers';
import {DAY, isoIn, MINUTE, nowIn} from './frame/clock';
import type {Family, Known} from './frame/server';
import {memberById} from './members';
import {sampleId} from './sample/people';

/** One attempt of one member to have her identity verified. */
export interface VerificationSession {
  id: string;
  memberId: string;
  status:
    | 'PENDING'
    | 'PROCESSING'
    | 'ML_COMPLETE'
    | 'MANUAL_REVIEW'
    | 'REVISION_REQUESTED'
    | 'COMPLETED'
    | 'REJECTED'
    | 'FAILED';
  level: string;
  createdAt: string;
  reviewedAt?: string;
  reviewNotes?: string;
  completedSteps: Record<string, {completed: true; completedAt: string; data?: unknown}>;
  documentFrontUrl?: string;
  documentBackUrl?: string;
  selfieUrl?: string;
  livenessVideoUrl?: string;
  overallPassed?: boolean;
  /** Handed out for the liveness check, and still good for one proof. */
  livenessNonce?: {nonce: string; endsAt: number};
}

const STEPS = [
  'personal_info',
  'document_capture',
  'selfie_with_id',
  'liveness',
  'biometric_attestation',
  'review_submit',
];
const LEVELS = ['BASIC', 'STANDARD', 'ENHANCED'];
const TAKES_EVIDENCE = ['PENDING', 'REVISION_REQUESTED'];
const IS_OVER = ['COMPLETED', 'REJECTED', 'FAILED'];
const PHOTO = ['image/jpeg'];

const steps = (at: string) =>
  Object.fromEntries(STEPS.map(step => [step, {completed: true as const, completedAt: at}]));

export const sampleVerificationSessions = (): VerificationSession[] => [
  {
    id: '5e550000-0000-4000-8000-000000000001',
    memberId: sampleId('chebet'),
    status: 'ML_COMPLETE',
    level: 'ENHANCED',
    createdAt: '2026-09-14T09:41:00.000Z',
    completedSteps: steps('2026-09-14T10:05:00.000Z'),
    overallPassed: true,
  },
  {
    id: '5e550000-0000-4000-8000-000000000002',
    memberId: sampleId('daudi'),
    status: 'REJECTED',
    level: 'ENHANCED',
    createdAt: '2026-08-20T07:02:00.000Z',
    reviewedAt: '2026-08-21T11:15:00.000Z',
    reviewNotes: 'The photo on the card is covered by light. Please photograph it again in the shade.',
    completedSteps: steps('2026-08-20T07:30:00.000Z'),
    overallPassed: false,
  },
];

/** Collects what a member sends to prove who she is. */
export const verification: Family = ({api, page}, world) => {
  const sessionsOf = ({var: {member}}: Context<Known>) =>
    world.verificationSessions.filter(({memberId}) => memberId === member.profile.id).reverse();

  function sessionIn(context: Context<Known>) {
    const session = sessionsOf(context).find(({id}) => id === context.req.param('id'));
    if (!session) throw notFound('There is no such verification session.');
    return session;
  }
  function openSessionIn(context: Context<Known>) {
    const session = sessionIn(context);
    if (!TAKES_EVIDENCE.includes(session.status)) {
      throw new Refusal(409, 'session_closed', 'This was already sent for review.');
    }
    return session;
  }

  /** Unfinished attempts are forgotten after a day; one that is under review stays the member's attempt. */
  const isCurrent = ({status, createdAt}: VerificationSession) =>
    !IS_OVER.includes(status) &&
    (!TAKES_EVIDENCE.includes(status) || nowIn(world) - Date.parse(createdAt) < DAY);

  api.post('/verification/sessions', async context => {
    const level = asText((await bodyOf(context)).level);
    if (!LEVELS.includes(level)) throw badRequest('There is no such level.');
    const current = sessionsOf(context).find(isCurrent);
    if (current) return ok(context, current);
    const session: VerificationSession = {
      id: crypto.randomUUID(),
      memberId: context.var.member.profile.id,
      status: 'PENDING',
      level,
      createdAt: isoIn(world),
      completedSteps: {},
    };
    world.verificationSessions.push(session);
    return ok(context, session);
  });

  api.get('/verification/sessions', context => {
    const {status, limit} = context.req.query();
    const found = sessionsOf(context).filter(session => !status || session.status === status);
    return ok(context, {sessions: found.slice(0, asNumber(limit) ?? 20)});
  });

  api.get('/verification/sessions/:id', context => ok(context, sessionIn(context)));

  api.post('/verification/sessions/:id/document', async context => {
    const session = openSessionIn(context);
    const form = await context.req.formData();
    const side = form.get('side');
    if (side !== 'front' && side !== 'back') throw badRequest('side must be front or back.');
    const url = await keepFile(world, form.get('file'), PHOTO);
    if (side === 'front') session.documentFrontUrl = url;
    else session.documentBackUrl = url;
    return ok(context, {side, url});
  });

  api.post('/verification/sessions/:id/selfie', async context => {
    const session = openSessionIn(context);
    session.selfieUrl = await keepFile(world, (await context.req.formData()).get('file'), PHOTO);
    return ok(context, {url: session.selfieUrl});
  });

  api.post('/verification/sessions/:id/liveness-nonce', context => {
    const session = openSessionIn(context);
    session.livenessNonce = {nonce: crypto.randomUUID(), endsAt: nowIn(world) + 10 * MINUTE};
    const {nonce, endsAt} = session.livenessNonce;
    const expiresInSeconds = 600;
    return ok(context, {
      nonce,
      displayCode: nonce.slice(0, 4).toUpperCase(),
      expiresAt: endsAt,
      expiresInSeconds,
    });
  });

  api.post('/verification/sessions/:id/liveness-proof', async context => {
    const session = openSessionIn(context);
    const form = await context.req.formData();
    const nonce = form.get('nonce');
    const known = session.livenessNonce;
    if (nonce !== null && (nonce !== known?.nonce || known.endsAt < nowIn(world))) {
      throw new Refusal(400, 'liveness_nonce_refused', 'This check took too long. Please do it again.');
    }
    session.livenessVideoUrl = await keepFile(world, form.get('file'), [...PHOTO, 'video/mp4']);
    session.livenessNonce = undefined;
    return ok(context, {url: session.livenessVideoUrl});
  });

  api.patch('/verification/sessions/:id/step-complete', async context => {
    const session = openSessionIn(context);
    const {step, data} = await bodyOf(context);
    if (!STEPS.includes(asText(step))) throw badRequest('There is no such step.');
    session.completedSteps[asText(step)] = {
      completed: true,
      completedAt: isoIn(world),
      ...(isRecord(data) && {data}),
    };
    return ok(context, session);
  });

  api.get('/verification/sessions/:id/progress', context => {
    const {completedSteps, documentFrontUrl, documentBackUrl} = sessionIn(context);
    const [front, back] = [documentFrontUrl !== undefined, documentBackUrl !== undefined];
    const hasOlderPhotos = context.var.member.profile.documentFrontUrl !== undefined;
    const idPhotos =
      front || !hasOlderPhotos
        ? {front, back, source: front ? 'session' : null, usable: front}
        : {front: true, back: true, source: 'registration', usable: true};
    return ok(context, {completedSteps, idPhotos, serverChecks: {}});
  });

  const photo = (url: string | undefined, label: string) =>
    url && html`<a href="/api${url}" target="_blank"><img src="/api${url}" alt="${label}" height="64"></a>`;

  page.section(
    'Identity checks',
    () => html`<ul>
      ${world.verificationSessions.toReversed().map(
        session => html`<li>
          ${memberById(world, session.memberId)?.profile.fullName} <code>${session.status}</code><br>
          <small>${Object.keys(session.completedSteps).join(', ') || 'nothing sent yet'}</small><br>
          ${photo(session.documentFrontUrl, 'Front of the card')} ${photo(session.documentBackUrl, 'Back of the card')}
          ${photo(session.selfieUrl, 'Selfie')}
          ${session.livenessVideoUrl && html`<a href="/api${session.livenessVideoUrl}" target="_blank">Recording</a>`}
        </li>`,
      )}
    </ul>`,
  );
};
