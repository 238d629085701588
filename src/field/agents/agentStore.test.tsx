import {cleanup} from '@testing-library/react';
import {expect, test} from 'vitest';
import {practice} from '../../../server/testing';
import {openScreen, press, says} from '../../app/testing';
import {listMyJobs} from '../../core/queue/jobQueue';
import {cacheAnswer, forgetAnswer} from '../../core/storage/cachedAnswers';
import {useAgentStore} from './agentStore';
import {agent, expectSaved, postingId, returnToApp, waitADay} from './testing';

/** Acts as a restart of the app for the agent's record: only what the phone has saved is left. */
const resetStore = () => useAgentStore.setState(useAgentStore.getInitialState());

const sendTurnout = async (digit: string) => {
  await press('button', digit);
  await press('button', 'Send');
  await expect
    .poll(() => listMyJobs('mon.turnout')[0])
    .toMatchObject({status: 'received', fields: {votersSoFar: Number(digit), postingId}});
};

test('when another election goes live, an agent still reports for the station that home showed her, also after a restart', async () => {
  const server = practice();
  await server.signInAs('amina');
  const [byElection, general] = server.world.watchedElections;
  const {navigation} = openScreen('AgentHome');
  await says('General election');
  Object.assign(byElection!, {status: 'LIVE'});
  Object.assign(general!, {status: 'READY'});
  await agent().load();
  navigation.navigate('AgentTurnout');
  await sendTurnout('5');
  cleanup();

  resetStore();
  await agent().load();
  openScreen('AgentTurnout');
  await says('Kangemi Social Hall, stream 2');
  await sendTurnout('6');
  cleanup();

  Object.assign(general!, {status: 'OVER'});
  await agent().load();
  openScreen('AgentTurnout');
  await says('Kangemi Primary School, stream 1');
});

test('when another election goes live, an agent still reports for the station of her earlier report, also after a restart', async () => {
  const server = practice();
  await server.signInAs('amina');
  const general = server.world.watchedElections[1]!;
  general.status = 'READY';
  await agent().load();
  openScreen('AgentTurnout');
  await press('button', '5');
  await press('button', 'Send');
  await expectSaved('mon.turnout', 1);
  cleanup();

  resetStore();
  general.status = 'LIVE';
  await agent().load();
  openScreen('AgentTurnout');
  await says('Kangemi Primary School, stream 1');
  cleanup();

  // A report older than a day may have been a trial. This also holds if the app has stayed open.
  waitADay();
  for (const isRestarted of [false, true]) {
    if (isRestarted) resetStore();
    await agent().load();
    openScreen('AgentTurnout');
    await says('Kangemi Social Hall, stream 2');
    cleanup();
  }
});

test('a posting chosen in an older version of the app is replaced by the one whose election is live', async () => {
  await practice().signInAs('amina');
  await cacheAnswer('agent.posting', {postingId: 'post-amina-by-election-kangemi', wasOver: false});
  openScreen('AgentHome');
  await says('General election');
});

test('an agent who has looked at a finished election sees the next one once it is live', async () => {
  const server = practice();
  await server.signInAs('amina');
  const [byElection, general] = server.world.watchedElections;
  Object.assign(general!, {status: 'OVER'});
  openScreen('AgentHome');
  await press('radio', 'Kangemi Social Hall, stream 2');
  await says('General election');
  await expect.poll(() => agent().pendingLoad).toBeNull();
  cleanup();

  resetStore();
  Object.assign(byElection!, {status: 'LIVE'});
  openScreen('AgentHome');
  await says('Kangemi by-election');
  await expect.poll(() => agent().pendingLoad).toBeNull();

  // While another election is live, a restart forgets that the agent has looked at a finished one.
  await press('radio', 'Kangemi Social Hall, stream 2');
  await says('General election');
  cleanup();
  resetStore();
  await agent().load();
  openScreen('AgentTurnout');
  await says('Kangemi Primary School, stream 1');
});

test('the station that an agent chose the evening before is still chosen after a restart', async () => {
  const server = practice();
  await server.signInAs('amina');
  for (const election of server.world.watchedElections) election.status = 'READY';
  await agent().load();
  openScreen('AgentHome');
  await press('radio', 'Kangemi Social Hall, stream 2');
  await expect.poll(() => agent().pendingLoad).toBeNull();
  cleanup();

  resetStore();
  await agent().load();
  openScreen('AgentTurnout');
  await says('Kangemi Social Hall, stream 2');
});

test('a report page keeps its posting when another election goes live', async () => {
  const server = practice();
  await server.signInAs('amina');
  const [byElection, general] = server.world.watchedElections;
  await agent().load();
  openScreen('AgentTurnout');
  await says('Kangemi Social Hall, stream 2');
  Object.assign(byElection!, {status: 'LIVE'});
  Object.assign(general!, {status: 'READY'});
  await agent().load();
  await sendTurnout('7');
});

test('while the server doesn’t answer, an agent can report from the saved record', async () => {
  const server = practice();
  await server.signInAs('amina');
  await agent().load();
  resetStore();
  server.trouble('silent', {path: '/api/monitoring/me', times: 9});
  void agent().load();
  openScreen('AgentTurnout');
  await says('Kangemi Social Hall, stream 2');
  expect(agent()).toMatchObject({loading: true, failed: false});
});

test('an agent who only looked at a posting sees the one whose election goes live, also after a restart', async () => {
  const server = practice();
  await server.signInAs('amina');
  const general = server.world.watchedElections[1]!;
  general.status = 'READY';
  openScreen('AgentHome');
  await says('Kangemi by-election');
  await expect.poll(() => agent().pendingLoad).toBeNull();
  await press('radio', 'Kangemi Social Hall, stream 2');
  await press('radio', 'Kangemi Primary School, stream 1');
  general.status = 'LIVE';
  returnToApp();
  await says('General election');

  await forgetAnswer('agent.posting');
  await press('radio', 'Kangemi Primary School, stream 1');
  await says('Kangemi by-election');
  cleanup();
  resetStore();
  server.trouble('slow', {path: '/api/monitoring/me', seconds: 0.5});
  openScreen('AgentHome');
  await says('General election');
  await expect.poll(() => agent().postingId).toBe(postingId);
});

test('late responses and saved records never show to another member', async () => {
  const server = practice();
  await server.signInAs('amina');
  await agent().load();
  expect(agent().me?.elections).toHaveLength(2);

  server.trouble('cut', {path: '/api/monitoring/me'});
  resetStore();
  await agent().load();
  expect(agent()).toMatchObject({failed: true, me: {agent: {status: 'CONFIRMED'}}});

  server.trouble('slow', {path: '/api/monitoring/me', seconds: 0.3});
  const late = agent().load();
  await server.signInAs('brian');
  const briansRecord = await agent().load();
  await late;
  expect(briansRecord).toEqual({agent: null, elections: []});
  expect(agent().me).toEqual(briansRecord);
});

test('an empty response doesn’t remove an agent’s stations', async () => {
  await practice().signInAs('amina');
  await agent().load();
  globalThis.fetch = async () => new Response(null, {status: 204});
  await agent().load();
  expect(agent()).toMatchObject({failed: true, me: {elections: [{}, {}]}});
  resetStore();
  await agent().load();
  expect(agent().me?.elections).toHaveLength(2);
});
