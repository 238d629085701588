import {notFound, ok, Refusal} from '../core/answers';
import type {EndpointFamily} from '../core/server';
import {electionsOf, isOnRoll} from './records';

/** Tells a member in which races she has voted, with the codes of her receipts. */
export const ballots: EndpointFamily = ({api}, world) => {
  api.get('/voting/:id/status', context => {
    const {member} = context.var;
    const election = electionsOf(world, member).find(({id}) => id === context.req.param('id'));
    if (!election) throw notFound('There is no such election.');
    if (!isOnRoll(member, election))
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
