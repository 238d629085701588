import {asList, asRecord, asText} from '../../src/core/readers';
import {ballotKindOf, raceComplete} from '../../src/elections/ballotRules';
import {badRequest, bodyOf, notFound, ok, Refusal} from '../core/answers';
import {isoNow} from '../core/clock';
import type {EndpointFamily} from '../core/server';
import type {Member} from '../members';
import {checkRecheckToken} from '../recheck';
import type {World} from '../world';
import {type CastVote, type Election, electionsOf, isOnRoll} from './records';

/** Returns the ids of the chosen candidates by race. A ballot comes in one of three forms. */
function readMarks(ballot: Record<string, unknown>): Record<string, string[]> {
  const kinds = {
    votes: (race: Record<string, unknown>) => [asText(race.candidateId)],
    approvalVotes: (race: Record<string, unknown>) => asList(race.approvedCandidateIds).map(asText),
    rcvVotes: (race: Record<string, unknown>) =>
      asList(race.rankings).map(ranked => asText(asRecord(ranked).candidateId)),
  };
  for (const [name, read] of Object.entries(kinds)) {
    const races = asList(ballot[name]).map(asRecord);
    if (races.length) return Object.fromEntries(races.map(race => [asText(race.positionId), read(race)]));
  }
  throw badRequest('The ballot names nobody.');
}

const resultOf = (election: Election, votes: CastVote[]) => ({
  receipts: votes.map(({positionId, receiptHash}) => ({
    receiptHash,
    positionTitle: election.positions.find(({id}) => id === positionId)?.title,
  })),
  castAt: votes[0]?.castAt ?? null,
  election: {title: election.title},
});

/** Counts a ballot and returns its receipts. If `isCounted`, returns the receipts that the ballot got before. */
export function castBallot(
  world: World,
  member: Member,
  election: Election,
  ballot: Record<string, unknown>,
  {isCounted = false} = {},
) {
  const votesCast = () =>
    world.votes.filter(vote => vote.electionId === election.id && vote.memberId === member.profile.id);
  if (isCounted) return resultOf(election, votesCast());
  if (election.status !== 'VOTING_OPEN') {
    throw new Refusal(409, 'voting_closed', 'Voting in this election has closed.');
  }
  if (votesCast().length) throw new Refusal(409, 'already_voted', 'You have already voted in this election.');
  if (!isOnRoll(member, election)) {
    throw new Refusal(403, 'not_on_roll', 'You are not on the roll of this election.');
  }

  const marks = readMarks(ballot);
  const kind = ballotKindOf(election) ?? 'single';
  for (const position of election.positions) {
    const named = marks[position.id] ?? [];
    const candidates = election.candidates.filter(({positionId}) => positionId === position.id);
    const isCandidate = (id: string) => candidates.some(candidate => candidate.id === id);
    if (!raceComplete(kind, {...position, candidates}, named) || !named.every(isCandidate)) {
      throw new Refusal(400, 'invalid_marks', `The marks for ${position.title} are not valid.`);
    }
  }
  for (const candidateId of Object.values(marks).flat()) {
    election.count[candidateId] = (election.count[candidateId] ?? 0) + 1;
  }
  election.ballots += 1;
  const castAt = isoNow(world);
  for (const {id} of election.positions) {
    const receiptHash = crypto.randomUUID().replaceAll('-', '').toUpperCase();
    const vote = {electionId: election.id, memberId: member.profile.id, positionId: id, receiptHash, castAt};
    world.votes.push(vote);
  }
  return resultOf(election, votesCast());
}

/** Members' ballots. Nothing that is kept says who voted for whom. */
export const casting: EndpointFamily = ({api}, world) => {
  api.post('/voting/:id/cast', async context => {
    const {member} = context.var;
    const election = electionsOf(world, member).find(({id}) => id === context.req.param('id'));
    if (!election) throw notFound('There is no such election.');
    const {reAuthToken, ...ballot} = await bodyOf(context);
    checkRecheckToken(world, member, election.id, reAuthToken);
    return ok(context, castBallot(world, member, election, ballot));
  });
};
