import type {Context} from 'hono';
import {asNumber, asText, isRecord} from '../../src/core/readers';
import {keepFile} from '../files';
import {badRequest, bodyOf, ok, Refusal} from '../frame/answers';
import {isoIn, MINUTE, nowIn} from '../frame/clock';
import type {Family, Known} from '../frame/server';
import {progress, shown} from './findings';
import {settleChecks} from './review';
import {
  type Evidence,
  isCurrent,
  openSessionIn,
  STEPS,
  type Step,
  sessionIn,
  sessionsOf,
  type VerificationSession,
} from './sessions';

const LEVELS = ['BASIC', 'STANDARD', 'ENHANCED'];
const PHOTO = ['image/jpeg'];
const LARGEST_BYTES = 25_000_000;

/** Collects what a member sends to prove who she is. */
export const verification: Family = ({api}, world) => {
  api.use('/verification/*', async (_, next) => {
    settleChecks(world);
    return next();
  });

  api.post('/verification/sessions', async context => {
    const level = asText((await bodyOf(context)).level);
    if (!LEVELS.includes(level)) throw badRequest('There is no such level.');
    const {member} = context.var;
    const current = sessionsOf(world, member).find(session => isCurrent(world, session));
    if (current) return ok(context, shown(world, current));
    const session: VerificationSession = {
      id: crypto.randomUUID(),
      memberId: member.profile.id,
      status: 'PENDING',
      level,
      createdAt: isoIn(world),
      completedSteps: {},
      evidence: {},
    };
    world.verificationSessions.push(session);
    return ok(context, shown(world, session));
  });

  api.get('/verification/sessions', context => {
    const {status, limit} = context.req.query();
    const found = sessionsOf(world, context.var.member)
      .filter(session => !status || session.status === status)
      .slice(0, asNumber(limit) ?? 20);
    return ok(context, {sessions: found.map(session => shown(world, session))});
  });

  api.get('/verification/sessions/:id', context => ok(context, shown(world, sessionIn(world, context))));
  api.get('/verification/sessions/:id/progress', context =>
    ok(context, progress(world, sessionIn(world, context))),
  );

  async function take(context: Context<Known>, kind: keyof VerificationSession['evidence'], form: FormData) {
    const session = openSessionIn(world, context);
    const file = form.get('file');
    if (file instanceof File && file.size > LARGEST_BYTES) {
      throw new Refusal(413, 'too_large', 'This file is too large.');
    }
    const kinds = kind === 'recording' ? [...PHOTO, 'video/mp4'] : PHOTO;
    const url = await keepFile(world, file, kinds, session.memberId);
    const evidence: Evidence = {url, at: nowIn(world), finding: world.identityFinding};
    session.evidence[kind] = evidence;
    return ok(context, {url});
  }

  api.post('/verification/sessions/:id/document', async context => {
    const form = await context.req.formData();
    const side = form.get('side');
    if (side !== 'front' && side !== 'back') throw badRequest('side must be front or back.');
    return take(context, side, form);
  });
  api.post('/verification/sessions/:id/selfie', async context =>
    take(context, 'selfie', await context.req.formData()),
  );

  api.post('/verification/sessions/:id/liveness-nonce', context => {
    const session = openSessionIn(world, context);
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
    const session = openSessionIn(world, context);
    const form = await context.req.formData();
    const nonce = form.get('nonce');
    const known = session.livenessNonce;
    if (nonce !== null && (nonce !== known?.nonce || known.endsAt < nowIn(world))) {
      throw new Refusal(400, 'liveness_nonce_refused', 'This check took too long. Please do it again.');
    }
    const answer = await take(context, 'recording', form);
    session.livenessNonce = undefined;
    return answer;
  });

  api.patch('/verification/sessions/:id/step-complete', async context => {
    const session = openSessionIn(world, context);
    const {step, data} = await bodyOf(context);
    if (!STEPS.includes(step as Step)) throw badRequest('There is no such step.');
    session.completedSteps[step as Step] = {
      completed: true,
      completedAt: isoIn(world),
      ...(isRecord(data) && {data}),
    };
    return ok(context, shown(world, session));
  });
};
