import {fireEvent, screen} from '@testing-library/react';
import {expect, test, vi} from 'vitest';
import {page} from 'vitest/browser';
import {practice} from '../../../server/testing';
import {field, openScreen, press, says} from '../../app/testing';
import {enqueue, listMyJobs, retryNow} from '../../core/queue/jobQueue';
import {currentOwner} from '../../core/session/WorkOwner';
import {AsyncStorage} from '../../platform/AsyncStorage';
import {LOCATION_EXPLAINED_KEY} from './day/locationExplanationReaders';
import {formJob, isAgentJob, sendIncident, turnoutJob} from './jobs';
import {myIncidents} from './sentIncidents';
import {agent, expectSaved, jpeg, postingId, tap} from './testing';

test('reports from a day without signal arrive once, in order and for the right station', async () => {
  const server = practice();
  const {profile} = await server.signInAs('amina');
  await AsyncStorage.setItem(LOCATION_EXPLAINED_KEY, JSON.stringify([profile.id]));
  await agent().load();
  server.trouble('cut', {path: '/api', times: Number.POSITIVE_INFINITY});

  const checkIn = openScreen('AgentCheckIn');
  await press('button', /^Arrived/);
  await says('Sent without your place');
  await press('button', /^Opened/);
  await expectSaved('mon.checkin', 2);
  checkIn.navigation.navigate('AgentTurnout');
  for (const digit of ['2', '1', '4']) await press('button', digit);
  await press('button', 'Send');
  await expectSaved('mon.turnout', 1);

  // The figures are typed while the photo still waits for signal.
  const save = (job: Parameters<typeof enqueue>[0]) => enqueue(job, currentOwner());
  const photo = {uri: await jpeg(), type: 'image/jpeg'};
  const about = {race: 'PRESIDENT', formType: '34A'};
  const photoJob = await save(
    formJob('general-election', {...about, postingId, level: 'STATION', areaCode: '047001'}, photo, 'Hall'),
  );
  checkIn.navigation.navigate('AgentForm', {race: 'PRESIDENT', postingId, jobId: photoJob});
  const figures = {'Imani Waweru': 212, 'Barasa Simiyu': 145, 'Halima Noor': 38, Rejected: 4};
  for (const [label, votes] of Object.entries({...figures, 'Total valid votes': 395})) {
    fireEvent.change(await field(label === 'Total valid votes' ? label : `${label} votes`), {
      target: {value: String(votes)},
    });
  }
  await says('Votes add up');
  await press('button', 'Send numbers');
  await expectSaved('mon.form.confirm', 1);

  const {lostMedia} = await sendIncident(
    save,
    'general-election',
    {
      category: 'OTHER',
      severity: 'LOW',
      title: 'Long queue',
      stationCode: '047001',
      postingId,
      occurredAt: new Date().toISOString(),
    },
    [
      {uri: await jpeg(), type: 'image/jpeg', kind: 'PHOTO'},
      {uri: 'file:///not/there.jpg', type: 'image/jpeg', kind: 'PHOTO'},
    ],
    'Hall',
  );
  expect(lostMedia).toBe(1);

  server.endTrouble();
  server.trouble('lost', {path: '/api/monitoring', times: 3});
  await expect
    .poll(async () => {
      await retryNow();
      return listMyJobs().filter(job => isAgentJob(job) && job.status !== 'received');
    })
    .toEqual([]);
  const {world} = server;
  expect(world.agentCheckIns.map(({kind}) => kind).sort()).toEqual(['ARRIVED', 'OPENED']);
  expect(world.turnouts).toMatchObject([{postingId, votersSoFar: 214}]);
  expect(world.stationForms).toMatchObject([{areaCode: '047001', agentFigures: {totalValidVotes: 395}}]);
  expect(world.incidents).toMatchObject([{title: 'Long queue', media: [{kind: 'PHOTO'}]}]);
  await expect.poll(myIncidents).toMatchObject([{title: 'Long queue'}]);
});

test('after a press far down a page, the next step is shown from its top', async () => {
  await page.viewport(360, 300);
  const server = practice();
  await server.signInAs('amina');
  await agent().load();
  const pressBelow = async (name: string) => {
    const button = await screen.findByRole('button', {name});
    button.scrollIntoView();
    button.click();
  };
  const expectHeadingInView = (name: string) =>
    expect.element(page.getByRole('heading', {name})).toBeInViewport({ratio: 1});
  const {navigation} = openScreen('AgentTraining');
  await press('button', 'Do it again');
  await pressBelow('Next');
  await expectHeadingInView('During the day');
  navigation.navigate('AgentIncidentNew');
  await pressBelow('Other');
  await expectHeadingInView('How bad?');
  navigation.navigate('AgentForm', {race: 'MNA', postingId, withoutPhoto: true});
  await expectHeadingInView('MP');
  navigation.navigate('CanvassList', {listId: 'walk-2'});
  await press('button', 'Next door');
  await pressBelow('Wrong number');
  await expectHeadingInView('Wrong number');
});

test('a second tap doesn’t press a button that has just moved under the finger', async () => {
  const button = (name: RegExp) => screen.findByRole('button', {name});
  await page.viewport(414, 896);
  const server = practice();
  const {profile} = await server.signInAs('amina');
  await AsyncStorage.setItem(LOCATION_EXPLAINED_KEY, JSON.stringify([profile.id]));
  await agent().load();
  const {navigation} = openScreen('AgentCheckIn');
  tap(await button(/^Arrived/));
  await press('button', /^Closed/);
  await says('Sent without your place');
  tap(await button(/^Arrived/));

  navigation.navigate('AgentIncidentNew');
  await press('button', 'Other');
  for (const uri of ['one', 'two', 'three']) agent().addMedia({uri, type: 'image/jpeg', kind: 'PHOTO'});
  const [first, second] = await screen.findAllByRole('button', {name: 'Remove'});
  first!.click();
  await vi.waitUntil(() => !first!.isConnected, {interval: 1});
  tap(second!);
  expect(agent().draftMedia).toHaveLength(2);

  server.trouble('403', {path: '/api/monitoring', times: 99});
  for (const votersSoFar of [7, 8]) {
    await enqueue(turnoutJob('general-election', {postingId, votersSoFar, at: ''}, 'Hall'), currentOwner());
  }
  await retryNow();
  navigation.navigate('AgentSending');
  tap(await button(/^Turnout 8/));
  const [seven, eight] = await Promise.all([button(/^Turnout 7/), button(/^Turnout 8/)]);
  seven.click();
  await press('button', 'Delete');
  await vi.waitUntil(() => !seven.isConnected, {interval: 1});
  tap(eight);
  expect(screen.queryByRole('alertdialog')).toBeNull();
  expect(listMyJobs('mon.checkin').map(({fields}) => fields.kind)).toEqual(['CLOSED']);
});
