import type {Context} from 'hono';
import {asNumber} from '../../src/core/readers';
import {notFound, ok} from '../core/answers';
import type {EndpointFamily, RequestEnv} from '../core/server';
import {urlInStorage} from '../files';
import type {Member} from '../members';
import {type Election, electionsOf} from './records';

/** Only officers see drafts. */
const isShownTo = ({profile}: Member, {status}: Election) => status !== 'DRAFT' || profile.role !== 'MEMBER';

const MAX_CANDIDATES = 100;
const MAX_ELECTIONS = 50;

/** What members can read of elections: the list, one of them, its races and its candidates. */
export const elections: EndpointFamily = ({api}, world) => {
  const shownTo = (member: Member) =>
    electionsOf(world, member).filter(election => isShownTo(member, election));
  const electionFor = ({var: {member}}: Context<RequestEnv>, id: string | undefined) => {
    const election = shownTo(member).find(known => known.id === id);
    if (!election) throw notFound('There is no such election.');
    return election;
  };
  const candidatesFor = (context: Context<RequestEnv>, id: string | undefined) =>
    electionFor(context, id).candidates.map(({photoUrl, ...candidate}) => ({
      ...candidate,
      ...(photoUrl && {photoUrl: urlInStorage(photoUrl, context.req.url)}),
    }));
  const summaryOf = (
    {id, title, status, type, votingMethod, timeline, rules}: Election,
    {profile}: Member,
  ): object => ({
    ...{id, title, status, type, votingMethod, timeline, rules},
    organization: {name: profile.organizationName},
  });

  api.get('/elections', context => {
    const {status, search = '', limit, page} = context.req.query();
    const {member} = context.var;
    const found = shownTo(member).filter(
      election =>
        (!status || election.status === status) &&
        election.title.toLowerCase().includes(search.toLowerCase()),
    );
    const size = Math.min(asNumber(limit) ?? 20, MAX_ELECTIONS);
    const from = ((asNumber(page) ?? 1) - 1) * size;
    const elections = found.slice(from, from + size).map(election => summaryOf(election, member));
    return ok(context, {elections, total: found.length});
  });

  api.get('/elections/:id', context =>
    ok(context, summaryOf(electionFor(context, context.req.param('id')), context.var.member)),
  );

  api.get('/elections/:id/ballot/manifest', context => {
    const {positions} = electionFor(context, context.req.param('id'));
    const candidates = candidatesFor(context, context.req.param('id'));
    return ok(context, {
      positions: positions.map(position => ({
        ...position,
        candidates: candidates.filter(({positionId}) => positionId === position.id),
      })),
    });
  });

  api.get('/candidates/positions', context =>
    ok(context, {positions: electionFor(context, context.req.query('electionId')).positions}),
  );

  api.get('/candidates', context => {
    const {electionId, positionId, limit} = context.req.query();
    const found = candidatesFor(context, electionId).filter(
      candidate => !positionId || candidate.positionId === positionId,
    );
    const size = Math.min(asNumber(limit) ?? 20, MAX_CANDIDATES);
    return ok(context, {candidates: found.slice(0, size), total: found.length});
  });
};
