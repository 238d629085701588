import {expect, test} from 'vitest';
import {apiClient} from '../../src/core/api/apiClient';
import {practice} from '../testing';

test('the server keeps nothing of a ballot from which the marks could be worked out', async () => {
  const {world, signInAs, requestsTo} = practice();
  const {profile} = await signInAs('amina');
  const {id, positions, candidates} = world.elections.find(({title}) => title === 'Candidate for Governor')!;
  world.recheckTokens.push({token: 'hers', memberId: profile.id, electionId: id, endsAt: Infinity});
  const rankings = candidates
    .slice(0, 2)
    .map((candidate, place) => ({candidateId: candidate.id, rank: place + 1}));
  await apiClient.castBallot(id, {rcvVotes: [{positionId: positions[0]!.id, rankings}], reAuthToken: 'hers'});

  const path = `/api/voting/${id}/cast`;
  const [logged] = requestsTo(path);
  const headers = {'idempotency-key': expect.any(String)};
  expect(logged).toEqual({at: expect.any(String), method: 'POST', path, query: '', headers, status: 200});
  const key = `${profile.id} ${logged!.headers['idempotency-key']}`;
  expect(world.responsesByKey[key]).toEqual({request: `POST ${path} `, answer: expect.any(Promise)});
});

test('a ballot is accepted when a race has fewer candidates than the marks it asks for', async () => {
  const {world, signInAs} = practice();
  const {profile} = await signInAs('amina');
  const election = world.elections.find(({title}) => title === 'Policy council')!;
  const [race] = election.positions;
  const [candidate] = election.candidates;
  Object.assign(election, {positions: [{...race, minSelections: 3}], candidates: [candidate]});
  world.recheckTokens.push({token: 'hers', memberId: profile.id, electionId: election.id, endsAt: Infinity});
  const approvalVotes = [{positionId: race!.id, approvedCandidateIds: [candidate!.id]}];
  await apiClient.castBallot(election.id, {approvalVotes, reAuthToken: 'hers'});
  expect(world.votes.at(-1)).toMatchObject({memberId: profile.id, positionId: race!.id});
});
