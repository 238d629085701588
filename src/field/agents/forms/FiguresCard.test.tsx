import {cleanup, fireEvent, screen} from '@testing-library/react';
import {expect, test} from 'vitest';
import {page} from 'vitest/browser';
import {sampleId} from '../../../../server/sample/people';
import {practice} from '../../../../server/testing';
import {field, openScreen, press, pressUntil, says} from '../../../app/testing';
import {enqueue, retryNow} from '../../../core/queue/jobQueue';
import {currentOwner} from '../../../core/session/WorkOwner';
import {formConfirmJob} from '../jobs';
import {agent, postingId, restartApp} from '../testing';
import {addForm, sendFormPhoto, typeMnaNumbers} from './testing';

test('two long candidate names that differ at the end are shown whole, and typed numbers outlast a restart', async () => {
  const server = practice();
  await server.signInAs('amina');
  const {candidates} = server.world.watchedElections
    .find(({id}) => id === 'general-election')!
    .races.find(({race}) => race === 'GOVERNOR')!;
  const names = ['Hassan', 'Hussein'].map(last => `Mohamed Abdirahman Ibrahim Abdullahi ${last}`);
  for (const [place, name] of names.entries()) candidates[place]!.name = name;
  await agent().load();
  const form = addForm(server, 'GOVERNOR', {agentFigures: null});
  const open = () => openScreen('AgentForm', {race: 'GOVERNOR', postingId, formId: form.id});
  await page.viewport(360, 740);
  open();
  for (const name of names) {
    const {scrollHeight, clientHeight} = await screen.findByText(name);
    expect(scrollHeight).toBe(clientHeight);
  }
  fireEvent.change(await field(`${names[1]} votes`), {target: {value: '214'}});
  fireEvent.change(await field('Rejected votes'), {target: {value: '3'}});
  await restartApp(server);
  open();
  await screen.findByDisplayValue('214');
  expect(await field(`${names[1]} votes`)).toHaveProperty('value', '214');
  expect(await field('Rejected votes')).toHaveProperty('value', '3');
});

test('the numbers can’t be checked again once headquarters has rejected the form', async () => {
  const server = practice();
  await server.signInAs('amina');
  await agent().load();
  const form = addForm(server, 'GOVERNOR');
  const {navigation} = openScreen('AgentForm', {race: 'GOVERNOR', postingId, formId: form.id});
  await press('button', 'Check my numbers again');
  await says('Check the paper again');
  form.decided = 'REJECTED';
  navigation.navigate('AgentSending');
  await says('Everything is sent.');
  navigation.goBack();
  await says('Take it again');
  expect(screen.queryByText('Check the paper again')).toBeNull();
});

test('an agent can correct the numbers she has sent, and a cancelled correction is forgotten', async () => {
  const server = practice();
  await server.signInAs('amina');
  await agent().load();
  const lines = [120, 145].map((votes, place) => ({candidateId: `mna-${place + 1}`, votes}));
  const form = addForm(server, 'MNA', {agentFigures: {lines, rejectedVotes: 4, totalValidVotes: 265}});
  openScreen('AgentForm', {race: 'MNA', postingId, formId: form.id});
  const type = async (label: string, votes: number) =>
    fireEvent.change(await field(label), {target: {value: String(votes)}});
  await press('button', 'Check my numbers again');
  for (const button of ['Cancel', 'Back']) {
    await type('Ben Ochieng votes', 1450);
    await press('button', button);
    await pressUntil('button', 'Check my numbers again', () => screen.getByText('Check the paper again'));
    expect(await field('Ben Ochieng votes')).toHaveProperty('value', '145');
  }
  await type('Joy Cherono votes', 212);
  await type('Total valid votes', 357);
  await press('button', 'Send numbers');
  await says('Your numbers and the photo agree.');
  expect(form.agentFigures?.lines).toMatchObject([{votes: 212}, {votes: 145}]);
});

test('a relief agent can correct the numbers that a colleague has sent from her station', async () => {
  const server = practice();
  const {postings} = server.world;
  const colleague = postings.find(({id}) => id === postingId)!;
  postings.push({...colleague, id: 'post-relief', memberId: sampleId('omondi'), post: 'STATION_RELIEF'});
  addForm(server, 'MNA');
  await server.signInAs('omondi');
  await agent().load();
  openScreen('AgentForm', {race: 'MNA', postingId: 'post-relief'});
  await screen.findByRole('button', {name: 'Check my numbers again'});
});

test('refused numbers are back in their form to be corrected, also after a restart', async () => {
  const server = practice();
  await server.signInAs('amina');
  const {id} = addForm(server, 'MNA', {agentFigures: null});
  const {fetch} = globalThis;
  globalThis.fetch = async (input, init) =>
    String(input).endsWith('/confirm')
      ? Response.json({message: 'More votes than voters.'}, {status: 422})
      : fetch(input, init);
  const figures = {lines: [{candidateId: 'mna-1', votes: 1200}], rejectedVotes: 4, totalValidVotes: 205};
  const target = {electionId: 'general-election', race: 'MNA', formType: '35A', id};
  await enqueue(formConfirmJob(target, figures, 'Hall'), currentOwner());
  await retryNow();
  await agent().load();
  openScreen('AgentForm', {race: 'MNA', postingId, formId: id});
  await says('More votes than voters.');
  expect(await field('Joy Cherono votes')).toHaveProperty('value', '1200');
  fireEvent.change(await field('Joy Cherono votes'), {target: {value: '120'}});
  await restartApp(server);
  openScreen('AgentForm', {race: 'MNA', postingId, formId: id});
  await screen.findByDisplayValue('120');
  expect(await field('Rejected votes')).toHaveProperty('value', '4');
});

test('once the numbers of a new photo are sent, home no longer says that those of a rejected photo were refused', async () => {
  const server = practice();
  await server.signInAs('amina');
  const first = addForm(server, 'MNA', {agentFigures: null});
  const sendFigures = async (formId: string) => {
    await agent().load();
    const {navigation} = openScreen('AgentForm', {race: 'MNA', postingId, formId});
    await typeMnaNumbers();
    const send = await screen.findByRole('button', {name: 'Send numbers'});
    // Headquarters decides just before the agent presses.
    first.decided = 'REJECTED';
    send.click();
    navigation.navigate('AgentHome');
  };

  await sendFigures(first.id);
  await screen.findByRole('button', {name: /^Sending.* 1 refused$/});
  cleanup();
  await sendFigures(addForm(server, 'MNA', {id: 'second', agentFigures: null}).id);
  await screen.findByRole('button', {name: 'Sending, All sent'});
});

test('numbers typed for one photo don’t show up for the next', async () => {
  const server = practice();
  await server.signInAs('amina');
  await sendFormPhoto();
  await agent().load();
  openScreen('AgentForm', {race: 'MNA', postingId});
  fireEvent.change(await field('Joy Cherono votes'), {target: {value: '120'}});
  cleanup();
  await sendFormPhoto();
  await agent().load();
  openScreen('AgentForm', {race: 'MNA', postingId});
  expect(await field('Joy Cherono votes')).toHaveProperty('value', '');
});

test('without signal, an agent sees that her figures differ, and no "Read as" for a figure that nobody could read', async () => {
  const server = practice();
  await server.signInAs('amina');
  await agent().load();
  const form = addForm(server, 'GOVERNOR', {agentFigures: null, receivedAt: Date.now()});
  const lines = [{candidateId: 'a', votes: 1}];
  const target = {electionId: 'general-election', formType: '37A', race: 'GOVERNOR', id: form.id};
  const {fetch} = globalThis;
  globalThis.fetch = async (input, init) => {
    if (!String(input).endsWith('/confirm')) return fetch(input, init);
    // The record is loaded before the response arrives, so it is older.
    await agent().load();
    return Response.json({
      id: form.id,
      status: 'READ',
      comparison: 'MISMATCH',
      agentFigures: {lines, rejectedVotes: 0, totalValidVotes: 1},
      readerFigures: {lines: [{candidateId: 'a', votes: null}]},
    });
  };
  await enqueue(
    formConfirmJob(target, {lines, rejectedVotes: 0, totalValidVotes: 1}, 'Hall'),
    currentOwner(),
  );
  await retryNow();
  server.trouble('cut', {path: '/api', times: 999});
  openScreen('AgentForm', {race: 'GOVERNOR', postingId, formId: form.id});
  await press('button', 'Check my numbers again');
  await says('Check the paper again');
  expect(screen.queryByText(/^Read as/)).toBeNull();

  globalThis.fetch = fetch;
  await enqueue(
    formConfirmJob(target, {lines, rejectedVotes: 1, totalValidVotes: 1}, 'Hall'),
    currentOwner(),
  );
  await press('button', 'Cancel');
  await says('Your numbers');
  expect(screen.getByText('Check numbers')).toBeTruthy();
});
