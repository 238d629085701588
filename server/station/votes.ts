import type {Context} from 'hono';
import {html} from 'hono/html';
import {asText} from '../../src/core/readers';
import {bodyOf, notFound, ok, Refusal} from '../core/answers';
import {HOUR, nowIn} from '../core/clock';
import type {EndpointFamily, RequestEnv} from '../core/server';
import {castBallot} from '../elections/casting';
import {type Election, electionsOf, isOnRoll} from '../elections/records';
import {storeFile} from '../files';
import {type Member, memberById} from '../members';
import {checkConfirmation, memberAtTable} from './memberChecks';
import {stationOf} from './stations';

/** A member's vote on a station's tablet, from the checks of her face and ID card to her ballot. */
export interface StationVote {
  checkId: string;
  memberId: string;
  officerId: string;
  deviceId: string;
  electionId: string;
  facePassed: boolean;
  documentPassed: boolean;
  /** Made when the tablet is handed to the member. Valid for one ballot. */
  token?: string;
  /** The end of the time for the checks, and then for the ballot. */
  endsAt: number;
  state: 'open' | 'cast' | 'cancelled';
}

export const stationVotes: EndpointFamily = ({api, page}, world) => {
  const hasVoted = ({profile}: Member, {id}: Election) =>
    world.votes.some(vote => vote.electionId === id && vote.memberId === profile.id);

  /** Returns why a member can't vote in an election, or null if she can. */
  const obstacle = (member: Member, election: Election) => {
    if (hasVoted(member, election)) return {state: 'voted', reason: 'Has already voted.'};
    if (!isOnRoll(member, election)) return {state: 'blocked', reason: 'Not on the roll of this election.'};
    return null;
  };

  const openElections = (member: Member) =>
    electionsOf(world, member).filter(({status}) => status === 'VOTING_OPEN');

  const voteIn = (context: Context<RequestEnv>) => {
    const vote = world.stationVotes.find(({checkId}) => checkId === context.req.param('id'));
    if (!vote || vote.officerId !== context.var.member.profile.id) throw notFound('There is no such check.');
    if (vote.state !== 'open' || vote.endsAt <= nowIn(world)) {
      throw new Refusal(409, 'station_check_over', 'This check has ended. Start again from the member.');
    }
    return vote;
  };

  api.post('/station/vote/elections', async context => {
    const member = memberAtTable(world, context, (await bodyOf(context)).memberId);
    const elections = openElections(member).map(election => ({
      id: election.id,
      title: election.title,
      ...(obstacle(member, election) ?? {state: 'ready', reason: null}),
      needsFace: true,
      needsDocument: true,
    }));
    return ok(context, {elections});
  });

  api.post('/station/vote/checks', async context => {
    const {memberId, electionId, confirmation} = await bodyOf(context);
    const member = memberAtTable(world, context, memberId);
    const officer = context.var.member;
    const election = openElections(member).find(({id}) => id === electionId);
    if (!election) throw notFound('This election is not open for voting.');
    checkConfirmation(world, officer, member, confirmation);
    const problem = obstacle(member, election);
    if (problem) throw new Refusal(409, 'station_cannot_vote', problem.reason);
    const existing = world.stationVotes.find(
      vote =>
        vote.memberId === memberId &&
        vote.electionId === electionId &&
        vote.officerId === officer.profile.id &&
        vote.state === 'open' &&
        vote.endsAt > nowIn(world),
    );
    const vote = existing ?? {
      checkId: crypto.randomUUID(),
      memberId: member.profile.id,
      officerId: officer.profile.id,
      deviceId: stationOf(world, context.req.header('X-QM-Key-Id'))!.deviceId,
      electionId: election.id,
      facePassed: false,
      documentPassed: false,
      endsAt: nowIn(world) + HOUR / 4,
      state: 'open' as const,
    };
    if (!existing) world.stationVotes.push(vote);
    const {checkId} = vote;
    return ok(context, {checkId, election: {title: election.title}, needsFace: true, needsDocument: true});
  });

  api.post('/station/vote/checks/:id/face', async context => {
    const vote = voteIn(context);
    const form = await context.req.formData();
    await storeFile(world, form.get('selfie'), ['image/jpeg'], vote.memberId);
    vote.facePassed = world.recheckFinding !== 'otherFace';
    return ok(context, vote.facePassed ? {passed: true} : {passed: false, error: 'The face does not match.'});
  });

  api.post('/station/vote/checks/:id/document', async context => {
    const vote = voteIn(context);
    if (!vote.facePassed) throw new Refusal(409, 'station_face_first', 'Check the face first.');
    const form = await context.req.formData();
    await storeFile(world, form.get('front'), ['image/jpeg'], vote.memberId);
    vote.documentPassed = world.recheckFinding !== 'otherCard';
    return ok(
      context,
      vote.documentPassed ? {passed: true} : {passed: false, error: 'The ID card does not match.'},
    );
  });

  api.post('/station/vote/checks/:id/handover', context => {
    const vote = voteIn(context);
    if (!vote.facePassed || !vote.documentPassed) {
      throw new Refusal(409, 'station_checks_missing', 'The face and the ID card come first.');
    }
    vote.token ??= crypto.randomUUID();
    vote.endsAt = nowIn(world) + HOUR / 4;
    return ok(context, {token: vote.token});
  });

  api.post('/station/vote/checks/:id/cancel', context => {
    const vote = voteIn(context);
    vote.state = 'cancelled';
    return ok(context, {});
  });

  api.post('/station/vote/:electionId/cast', async context => {
    const {stationToken, ...ballot} = await bodyOf(context);
    const vote = world.stationVotes.find(({token}) => token !== undefined && token === asText(stationToken));
    if (!vote || vote.electionId !== context.req.param('electionId') || vote.state === 'cancelled') {
      throw new Refusal(403, 'station_token_refused', 'The tablet must be handed over again.');
    }
    const member = memberById(world, vote.memberId)!;
    const election = electionsOf(world, member).find(({id}) => id === vote.electionId)!;
    // An expired token is refused only while voting is open. Afterwards, `castBallot` says that voting has closed, and
    // the tablet then knows that this ballot wasn't counted. If it was counted, its receipts are sent again.
    const isLate = vote.state === 'open' && vote.endsAt <= nowIn(world);
    if (isLate && election.status === 'VOTING_OPEN') {
      throw new Refusal(403, 'station_token_refused', 'This took too long. Start again from the member.');
    }
    const result = castBallot(world, member, election, ballot, {isCounted: vote.state === 'cast'});
    vote.state = 'cast';
    return ok(context, result);
  });

  const shown: Record<StationVote['state'], string> = {
    open: 'under way',
    cast: 'cast',
    cancelled: 'given up',
  };
  page.section('Votes at stations', () =>
    world.stationVotes.length === 0
      ? html`<p>None yet.</p>`
      : html`<ul>
          ${world.stationVotes.map(
            ({memberId, state}) =>
              html`<li>${memberById(world, memberId)?.profile.fullName}: ${shown[state]}</li>`,
          )}
        </ul>`,
  );
};
