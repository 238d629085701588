import {expect, test} from 'vitest';
import {apiClient} from '../../src/core/api/apiClient';
import {IdempotencyKey} from '../../src/core/api/IdempotencyKey';
import {practice} from '../testing';

const CLOSED = 'Elders’ council';

test('officers tally, then release the results, and members see them only after the release', async () => {
  const server = practice();
  const {id} = server.world.elections.find(({title}) => title === CLOSED)!;
  const release = () => apiClient.updateElectionStatus(id, 'RESULTS_ANNOUNCED', new IdempotencyKey());
  const tally = () => apiClient.tallyElection(id, new IdempotencyKey());

  await server.signInAs('amina');
  await expect(tally()).rejects.toMatchObject({status: 403});
  await server.signInAs('lekishon');
  await expect(release()).rejects.toMatchObject({code: 'wrong_status'});
  await tally();
  await expect(tally()).rejects.toMatchObject({code: 'wrong_status'});
  expect(await apiClient.getElectionResults(id)).toMatchObject({positions: [{positionTitle: 'Speaker'}, {}]});

  await server.signInAs('amina');
  await expect(apiClient.getElectionResults(id)).rejects.toMatchObject({code: 'sealed'});
  await server.signInAs('lekishon');
  await release();
  await server.signInAs('amina');
  const {positions} = (await apiClient.getElectionResults(id)) as {positions: {candidates: object[]}[]};
  expect(positions[0]!.candidates.map(candidate => 'isWinner' in candidate && candidate.isWinner)).toEqual([
    true,
    false,
    false,
  ]);
});
