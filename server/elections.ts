import {asNumber} from '../src/core/readers';
import {notFound, ok, Refusal} from './frame/answers';
import type {Family} from './frame/server';
import type {Member} from './members';
import {mbuyu} from './sample/organisations';

export interface Election {
  id: string;
  title: string;
  status: string;
  type: string;
  votingMethod: string;
  organizationId: string;
  timeline: Record<string, string>;
  positions: {id: string; title: string}[];
}

/** One race that a member has voted in. Nothing says for whom. */
export interface CastVote {
  electionId: string;
  memberId: string;
  positionId: string;
  receiptHash: string;
  castAt: string;
}

const branchElection: Election = {
  id: 'e1ec0000-0000-4000-8000-000000000001',
  title: 'Branch officials 2026',
  status: 'CERTIFIED',
  type: 'BRANCH_ELECTION',
  votingMethod: 'SINGLE_CHOICE',
  organizationId: mbuyu.id,
  timeline: {
    votingOpens: '2026-06-06T05:00:00.000Z',
    votingCloses: '2026-06-06T14:00:00.000Z',
    certificationDate: '2026-06-09T09:00:00.000Z',
  },
  positions: [
    {id: 'branch-chair', title: 'Branch chairperson'},
    {id: 'branch-treasurer', title: 'Branch treasurer'},
  ],
};

export const sampleElections = (): Election[] => [structuredClone(branchElection)];

const isVerified = ({profile}: Member) => profile.kycVerifiedAt !== undefined;

/** Everybody who was verified in time has voted in the branch election. */
export const sampleVotes = (members: Member[]): CastVote[] =>
  members.filter(isVerified).flatMap(({profile}) =>
    branchElection.positions.map(({id}, race) => ({
      electionId: branchElection.id,
      memberId: profile.id,
      positionId: id,
      receiptHash: `${profile.id.slice(-3)}${race}5c1e7f0a94d2b68e`,
      castAt: '2026-06-06T08:21:00.000Z',
    })),
  );

/** The member's elections, and what she has voted in. */
export const elections: Family = ({api}, world) => {
  const electionsOf = ({profile}: Member) =>
    world.elections.filter(({organizationId}) => organizationId === profile.organizationId);

  api.get('/elections', context => {
    const {status, search = '', limit} = context.req.query();
    const found = electionsOf(context.var.member).filter(
      election =>
        (!status || election.status === status) &&
        election.title.toLowerCase().includes(search.toLowerCase()),
    );
    const organization = {name: context.var.member.profile.organizationName};
    return ok(context, {
      elections: found
        .slice(0, asNumber(limit) ?? 20)
        .map(({positions: _, ...election}) => ({...election, organization})),
      total: found.length,
    });
  });

  api.get('/voting/:id/status', context => {
    const {member} = context.var;
    const election = electionsOf(member).find(({id}) => id === context.req.param('id'));
    if (!election) throw notFound('There is no such election.');
    if (!isVerified(member))
      throw new Refusal(403, 'not_on_roll', 'You are not on the roll of this election.');
    const votes = world.votes.filter(
      ({electionId, memberId}) => electionId === election.id && memberId === member.profile.id,
    );
    return ok(context, {
      hasVoted: votes.length > 0,
      allVoted: votes.length === election.positions.length,
      votedPositions: votes.length,
      totalPositions: election.positions.length,
      votedAt: votes[0]?.castAt ?? null,
      positions: election.positions.map(({id, title}) => {
        const vote = votes.find(({positionId}) => positionId === id);
        const receipt = {receiptHash: vote?.receiptHash ?? null, castAt: vote?.castAt ?? null};
        return {positionId: id, title, voted: vote !== undefined, ...receipt};
      }),
    });
  });
};
