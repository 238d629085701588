import {expect, test} from 'vitest';
import {practice} from '../../server/testing';
import {askForBallotPaper, readBallotPaper} from './ballotPaper';

test('a long ballot paper is read race by race, and fails as a whole if a part is missing', async () => {
  const server = practice();
  await server.signInAs('amina');
  const election = server.world.elections.find(({title}) => title === 'Delegates to the congress')!;
  const {candidates} = readBallotPaper(await askForBallotPaper(election.id));
  expect(candidates.map(({id}) => id)).toEqual(election.candidates.map(({id}) => id));
  expect(candidates).toHaveLength(130);

  server.trouble('503', {path: '/api/candidates/positions'});
  await expect(askForBallotPaper(election.id)).rejects.toMatchObject({status: 503});
  for (const candidate of election.candidates) candidate.positionId = election.positions[0]!.id;
  await expect(askForBallotPaper(election.id)).rejects.toThrow(/more candidates/);
  election.positions = [];
  await expect(askForBallotPaper(election.id)).rejects.toThrow(/more candidates/);
});
