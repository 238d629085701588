import {asNumber, asText, isRecord} from '../../src/core/readers';
import {badRequest, bodyOf, ok} from '../core/answers';
import {isoNow} from '../core/clock';
import type {EndpointFamily} from '../core/server';
import {storeEvidence} from './evidence';
import {progressView, sessionView} from './findings';
import {settleChecks} from './review';
import {beginSession, isCurrent, openSessionIn, STEPS, type Step, sessionIn, sessionsOf} from './sessions';

const LEVELS = ['BASIC', 'STANDARD', 'ENHANCED'];

/** Collects what a member sends to prove who she is. */
export const verification: EndpointFamily = ({api}, world) => {
  api.use('/verification/*', async (_, next) => {
    settleChecks(world);
    return next();
  });

  api.post('/verification/sessions', async context => {
    const level = asText((await bodyOf(context)).level);
    if (!LEVELS.includes(level)) throw badRequest('There is no such level.');
    const {member} = context.var;
    const current = sessionsOf(world, member).find(session => isCurrent(world, session));
    if (current) return ok(context, sessionView(world, current));
    const session = beginSession(world, member, level);
    return ok(context, sessionView(world, session));
  });

  api.get('/verification/sessions', context => {
    const {status, limit} = context.req.query();
    const found = sessionsOf(world, context.var.member)
      .filter(session => !status || session.status === status)
      .slice(0, asNumber(limit) ?? 20);
    return ok(context, {sessions: found.map(session => sessionView(world, session))});
  });

  api.get('/verification/sessions/:id', context =>
    ok(context, sessionView(world, sessionIn(world, context))),
  );
  api.get('/verification/sessions/:id/progress', context =>
    ok(context, progressView(world, sessionIn(world, context))),
  );

  api.post('/verification/sessions/:id/document', async context => {
    const form = await context.req.formData();
    const side = form.get('side');
    if (side !== 'front' && side !== 'back') throw badRequest('side must be front or back.');
    return storeEvidence(world, context, side, form);
  });
  api.post('/verification/sessions/:id/selfie', async context =>
    storeEvidence(world, context, 'selfie', await context.req.formData()),
  );

  api.patch('/verification/sessions/:id/step-complete', async context => {
    const session = openSessionIn(world, context);
    const {step, data} = await bodyOf(context);
    if (!STEPS.includes(step as Step)) throw badRequest('There is no such step.');
    session.completedSteps[step as Step] = {
      completed: true,
      completedAt: isoNow(world),
      ...(isRecord(data) && {data}),
    };
    return ok(context, sessionView(world, session));
  });
};
