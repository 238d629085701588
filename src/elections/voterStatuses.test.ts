import {renderHook, waitFor} from '@testing-library/react';
import {expect, test} from 'vitest';
import {practice} from '../../server/testing';
import {askForElections} from './readElections';
import {askForVoterStatus, askForVoterStatuses, useVoterRecords} from './voterStatuses';

test('elections beyond one page are read too', async () => {
  const server = practice();
  await server.signInAs('amina');
  const [first] = server.world.elections;
  server.world.elections = Array.from({length: 103}, (_, index) => ({...first!, id: `e${index}`}));
  expect((await askForElections()).map(({id}) => id)).toEqual(server.world.elections.map(({id}) => id));
  expect(server.requestsTo('/api/elections')).toHaveLength(3);
});

test('how a member stands is known election by election, for her alone, and a cast ballot stays cast', async () => {
  const server = practice();
  await server.signInAs('amina');
  const idOf = (title: string) => server.world.elections.find(election => election.title === title)!.id;
  const [voted, open, coast] = ['Branch officials 2026', 'Policy council', 'Coast women’s league'].map(idOf);
  const {result} = renderHook(useVoterRecords);
  server.trouble('503', {path: `/api/voting/${open}`});
  await askForVoterStatuses(await askForElections());
  await waitFor(() => expect(result.current[voted!]?.standing).toBe('voted'));
  expect([result.current[open!]?.standing, result.current[coast!]?.standing]).toEqual([
    'unknown',
    'notOnRoll',
  ]);

  server.trouble('503');
  await askForVoterStatus(voted!);
  expect(result.current[voted!]?.standing).toBe('voted');

  await server.signInAs('brian');
  await waitFor(() => expect(result.current).toEqual({}));
});
