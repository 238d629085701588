import {cleanup, fireEvent, screen, waitFor} from '@testing-library/react';
import {AccessibilityInfo, NativeModules, PermissionsAndroid} from 'react-native';
import {beforeEach, expect, onTestFinished, test, vi} from 'vitest';
import {page} from 'vitest/browser';
import {replaceCamera} from '../../../practice/specimens/replaceCamera';
import type {ReportedIncident} from '../../../server/monitoring/incidents';
import {TRAINING} from '../../../server/monitoring/postings';
import type {StationForm} from '../../../server/monitoring/resultForms';
import {sampleId} from '../../../server/sample/people';
import {practice} from '../../../server/testing';
import {field, openApp, openScreen, press, pressUntil, says} from '../../app/testing';
import {ApiError, unreachableError} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {isLive} from '../../core/live/liveUpdates';
import {
  deleteOldReceivedJobs,
  discardJob,
  enqueue,
  listJobs,
  listMyJobs,
  retryNow,
  STORAGE_KEY,
  startQueue,
} from '../../core/queue/jobQueue';
import {useAuthStore} from '../../core/session/session';
import {currentOwner} from '../../core/session/WorkOwner';
import {cacheAnswer, forgetAnswer} from '../../core/storage/cachedAnswers';
import {AsyncStorage} from '../../platform/AsyncStorage';
import {SHORT_GUARD_MS, watchDoubleTaps} from '../../platform/doubleTapGuard';
import {writeCacheFile} from '../../platform/Files';
import {QMVisionModule} from '../../platform/vision/QMVisionModule';
import {stopClickClock} from '../../ui/testing';
import {useAgentStore} from './agentStore';
import {LOCATION_EXPLAINED_KEY} from './day/locationExplanationReaders';
import {checkInJob, formConfirmJob, formJob, incidentJob, isAgentJob, sendIncident, turnoutJob} from './jobs';
import {monitoringApi} from './monitoringApi';
import type {Race} from './records';
import {myIncidents} from './sentIncidents';

const agent = () => useAgentStore.getState();
/** Acts as a restart of the app for the agent's record: only what the phone has saved is left. */
const resetStore = () => useAgentStore.setState(useAgentStore.getInitialState());
/** Restarts the app as a whole, which also clears typed text from memory. */
const restartApp = async (server: ReturnType<typeof practice>) => {
  cleanup();
  useAuthStore.getState().logout();
  await server.signInAs('amina');
  await agent().load();
};

const postingId = 'post-amina-general-election';
const jpeg = () => writeCacheFile(new Blob(['photo'], {type: 'image/jpeg'}), 'jpg');

const waitADay = () => {
  vi.useFakeTimers({toFake: ['Date'], now: Date.now() + 25 * 3_600_000});
};

const expectSaved = (kind: string, count: number) => expect.poll(() => listMyJobs(kind)).toHaveLength(count);

beforeEach(async () => {
  await startQueue();
  for (const {id} of listJobs()) await discardJob(id);
});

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
  onTestFinished(() => forgetAnswer('agent.posting'));
  const general = server.world.watchedElections[1]!;
  general.status = 'READY';
  await forgetAnswer('agent.posting');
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
  onTestFinished(() => forgetAnswer('agent.posting'));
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
  onTestFinished(() => forgetAnswer('agent.posting'));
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

test('an agent with two posts at one station sees each of its forms once', async () => {
  const {signInAs, world} = practice();
  world.postings.push({...world.postings.find(({id}) => id === postingId)!, id: 'post-relief'});
  await signInAs('amina');
  await agent().load();
  openScreen('AgentForms');
  await screen.findByRole('button', {name: /34A, President/});
});

/** Puts one of the agent's forms on the server. */
function addForm(server: ReturnType<typeof practice>, race: Race, more: Partial<StationForm> = {}) {
  const form: StationForm = {
    id: `form-${race}`,
    electionId: 'general-election',
    race,
    areaCode: '047001',
    photoUrl: '',
    receivedAt: 0,
    agentFigures: {lines: [], rejectedVotes: 0, totalValidVotes: 0},
    decided: null,
    ...more,
  };
  server.world.stationForms.push(form);
  return form;
}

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

test('a rejected form can be photographed again while its numbers can’t be sent', async () => {
  const server = practice();
  await server.signInAs('amina');
  await agent().load();
  const {id} = addForm(server, 'GOVERNOR', {agentFigures: null, decided: 'REJECTED'});
  server.trouble('503', {path: `/api/monitoring/forms/${id}/confirm`, times: Number.POSITIVE_INFINITY});
  const target = {electionId: 'general-election', race: 'GOVERNOR', formType: '37A', id};
  await enqueue(
    formConfirmJob(target, {lines: [], rejectedVotes: 0, totalValidVotes: 0}, 'Hall'),
    currentOwner(),
  );
  openScreen('AgentForm', {race: 'GOVERNOR', postingId, formId: id});
  await says('Your numbers');
  await screen.findByRole('button', {name: 'Take a new photo'});
});

test('a late response to an agent’s numbers doesn’t hide that headquarters has rejected the form', async () => {
  const server = practice();
  await server.signInAs('amina');
  await agent().load();
  const form = addForm(server, 'GOVERNOR', {agentFigures: null});
  const path = `/api/monitoring/forms/${form.id}/confirm`;
  const [election] = server.world.watchedElections.filter(({id}) => id === form.electionId);
  const {candidates} = election!.races.find(({race}) => race === form.race)!;
  const lines = candidates.map(({id}) => ({candidateId: id, votes: 1}));
  const target = {electionId: form.electionId, race: form.race, formType: '37A', id: form.id};
  server.world.settings.wantsSignatures = false;
  server.trouble('lost', {path});
  await enqueue(
    formConfirmJob(target, {lines, rejectedVotes: 0, totalValidVotes: 1}, 'Hall'),
    currentOwner(),
  );
  await expect.poll(() => listMyJobs('mon.form.confirm')).toMatchObject([{status: 'failed'}]);
  form.decided = 'REJECTED';
  openScreen('AgentForm', {race: form.race, postingId, formId: form.id});
  await says('Your numbers');
  await retryNow();
  await expect.poll(() => listMyJobs('mon.form.confirm')).toMatchObject([{status: 'received'}]);
  await screen.findByRole('button', {name: 'Take it again'});
});

function fakeCamera() {
  const context = document.createElement('canvas').getContext('2d')!;
  const redraw = setInterval(() => context.fillRect(0, 0, 9, 9), 50);
  onTestFinished(() => clearInterval(redraw));
  onTestFinished(replaceCamera(async () => context.canvas.captureStream()));
}

function tap(control: HTMLElement) {
  const {left, right, top, bottom} = control.getBoundingClientRect();
  const at = {clientX: (left + right) / 2, clientY: (top + bottom) / 2};
  const click = new MouseEvent('click', {...at, detail: 1, bubbles: true, cancelable: true});
  document.elementFromPoint(at.clientX, at.clientY)!.dispatchEvent(click);
}

test('a form’s photo that is saved while another page covers the camera can’t be sent twice', async () => {
  fakeCamera();
  await practice().signInAs('amina');
  await agent().load();
  const {navigation, route} = openScreen('AgentFormCamera', {race: 'GOVERNOR', postingId});
  await pressUntil('button', 'Take photo', () => screen.getByRole('button', {name: 'Send anyway'}));
  const storage = Promise.withResolvers<void>();
  void navigator.locks.request(STORAGE_KEY, () => storage.promise);
  await press('button', 'Send anyway');
  navigation.navigate('AgentIncidents');
  await says('Report a problem');
  storage.resolve();
  await expectSaved('mon.form', 1);
  expect(route()?.name).toBe('AgentIncidents');
  navigation.goBack();
  await waitFor(() => expect(route()?.name).toBe('AgentForm'));
});

test('an agent who goes back while her quiz is being marked still sees her score', async () => {
  const server = practice();
  await server.signInAs('omondi');
  await agent().load();
  openScreen('AgentTraining');
  await press('button', 'Start');
  for (const _ of TRAINING.modules) await press('button', /^(Next|Start the quiz)$/);
  server.trouble('slow', {path: '/api/monitoring/elections'});
  for (const {options, correctOption} of TRAINING.quiz) await press('button', options[correctOption]!);
  await says('Sending…');
  await press('button', 'Back');
  await says('Learn the day');
  await says('100%');
  await expect.poll(() => agent().me?.agent?.trainingScore).toBe(100);
});

test.each([
  ['VERIFIED', 'asks for nothing', 0],
  ['REJECTED', 'can be photographed again', 1],
] as const)('without signal, a form with the status %s %s', async (decided, _, buttons) => {
  const server = practice();
  await server.signInAs('amina');
  const {id: formId} = addForm(server, 'GOVERNOR', {decided});
  await agent().load();
  server.trouble('cut', {path: '/api/monitoring/forms', times: Number.POSITIVE_INFINITY});
  openScreen('AgentForm', {race: 'GOVERNOR', postingId, formId});
  await says('Governor');
  expect(screen.queryByText('Type the numbers')).toBeNull();
  expect(screen.queryAllByRole('button', {name: 'Take it again'})).toHaveLength(buttons);
});

test('an agent without signal can retake a rejected form, and reads the reason once there is signal', async () => {
  const server = practice();
  await server.signInAs('amina');
  await agent().load();
  const form = addForm(server, 'MNA', {agentFigures: null});
  const target = {electionId: 'general-election', race: 'MNA', formType: '35A', id: form.id};
  const lines = ['mna-1', 'mna-2'].map(candidateId => ({candidateId, votes: 1}));
  await enqueue(
    formConfirmJob(target, {lines, rejectedVotes: 0, totalValidVotes: 2}, 'Hall'),
    currentOwner(),
  );
  await expect.poll(() => listMyJobs('mon.form.confirm')[0]?.status).toBe('received');
  form.decided = 'REJECTED';
  await agent().load();
  const formRequest = vi.spyOn(monitoringApi, 'form').mockRejectedValue(unreachableError());
  openScreen('AgentForm', {race: 'MNA', postingId, formId: form.id});
  await screen.findByRole('button', {name: 'Take it again'});
  // Three requests: as the page opens, for the numbers sent, and as live updates connect.
  await expect.poll(() => formRequest.mock.calls.length).toBe(3);
  formRequest.mockRestore();
  await screen.findByText('The station’s stamp is not in the photo.', undefined, {timeout: 10_000});
});

test('a form that headquarters has verified needs no new photo, although the last one was refused', async () => {
  const server = practice();
  await server.signInAs('amina');
  await agent().load();
  addForm(server, 'SENATOR', {decided: 'VERIFIED'});
  const fields = {race: 'SENATOR', formType: '38A', areaCode: '047001', postingId, level: 'STATION'} as const;
  const photo = {uri: await jpeg(), type: 'image/jpeg'};
  const jobId = await enqueue(formJob('general-election', fields, photo, 'Hall'), currentOwner());
  const {navigation} = openScreen('AgentForm', {race: 'SENATOR', postingId, jobId});
  await says('This form is verified already. It needs no new photo.');
  await says('Checked by headquarters.');
  expect(screen.queryByRole('button', {name: /photo|again/})).toBeNull();

  // A screen reader says on home, too, that a report was refused.
  navigation.navigate('AgentHome');
  await screen.findByRole('button', {name: 'Sending, Not everything was accepted, 1 refused'});
});

test('a refused photo can be taken again at once, also on a dead line', async () => {
  const server = practice();
  await server.signInAs('amina');
  await agent().load();
  vi.spyOn(apiClient, 'uploadFile').mockRejectedValueOnce(new ApiError('Too dark.', 422));
  await sendFormPhoto();
  server.trouble('silent', {path: '/api', times: Number.POSITIVE_INFINITY});
  openScreen('AgentForm', {race: 'MNA', postingId});
  await says('Too dark.');
  await screen.findByRole('button', {name: 'Take it again'}, {timeout: 5000});
});

test('the page of a form that is being read polls only while it is visible', async () => {
  vi.useFakeTimers({toFake: ['setInterval', 'clearInterval']});
  const server = practice();
  await server.signInAs('amina');
  await agent().load();
  const {id} = addForm(server, 'MCA', {receivedAt: Date.now() + 60_000});
  openScreen('AgentForm', {race: 'MCA', postingId, formId: id});
  await says('Reading');
  const requestCount = () => server.requestsTo(`/api/monitoring/forms/${id}`).length;
  const before = requestCount();
  const visibility = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  vi.advanceTimersByTime(60_000);
  expect(requestCount()).toBe(before);
  visibility.mockRestore();
  vi.advanceTimersByTime(6000);
  await expect.poll(requestCount).toBe(before + 1);
});

test('numbers that have waited too long for signal can be sent by SMS without typing them again', async () => {
  const server = practice();
  await server.signInAs('amina');
  await agent().load();
  server.trouble('cut', {path: '/api', times: Number.POSITIVE_INFINITY});
  const figures = {
    lines: [
      {candidateId: 'mna-1', votes: 120},
      {candidateId: 'mna-2', votes: 85},
    ],
    rejectedVotes: 4,
    totalValidVotes: 205,
  };
  const {id} = addForm(server, 'MNA', {agentFigures: null});
  const target = {electionId: 'general-election', race: 'MNA', formType: '35A', id};
  vi.useFakeTimers({toFake: ['Date'], now: Date.now() - 200_000});
  await enqueue(formConfirmJob(target, figures, 'Hall'), currentOwner());
  vi.useRealTimers();
  openScreen('AgentForm', {race: 'MNA', postingId, formId: id});
  await press('button', 'Send numbers by SMS');
  await says('QM 047001 M 120 85 R 4');
  await press('button', 'Back');
  await press('button', 'Send numbers by SMS');
  // The queue delivers the numbers while the SMS page is still open.
  server.endTrouble();
  await retryNow();
  await expect.poll(() => listMyJobs('mon.form.confirm')).toMatchObject([{status: 'received'}]);
  await says('QM 047001 M 120 85 R 4');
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

test('once headquarters has verified a form, the page no longer says why its numbers were refused', async () => {
  const server = practice();
  await server.signInAs('amina');
  await agent().load();
  const form = addForm(server, 'MNA', {agentFigures: null});
  const target = {electionId: 'general-election', race: 'MNA', formType: '35A', id: form.id};
  const figures = {lines: [], rejectedVotes: 4, totalValidVotes: 205};
  await enqueue(formConfirmJob(target, figures, 'Hall'), currentOwner());
  await retryNow();
  const {navigation} = openScreen('AgentForm', {race: 'MNA', postingId, formId: form.id});
  await says('A candidate’s votes are missing.');
  form.decided = 'VERIFIED';
  navigation.navigate('AgentSending');
  await screen.findByRole('button', {name: /^Numbers/});
  navigation.goBack();
  await says('Checked by headquarters.');
  expect(screen.queryByText('A candidate’s votes are missing.')).toBeNull();
});

const sendFormPhoto = async () => {
  const fields = {race: 'MNA', formType: '35A', areaCode: '047001', postingId, level: 'STATION'} as const;
  const photo = {uri: await jpeg(), type: 'image/jpeg'};
  await enqueue(formJob('general-election', fields, photo, 'Hall'), currentOwner());
  await retryNow();
};

test('the page of a form shows at once that its numbers have been sent from another phone', async () => {
  const server = practice();
  server.world.settings.wantsSignatures = false;
  await server.signInAs('amina');
  await agent().load();
  const {id} = addForm(server, 'MNA', {agentFigures: null});
  openScreen('AgentForm', {race: 'MNA', postingId, formId: id});
  await field('Joy Cherono votes');
  await expect.poll(isLive).toBe(true);
  const lines = [212, 145].map((votes, index) => ({candidateId: `mna-${index + 1}`, votes}));
  const figures = {lines, rejectedVotes: 4, totalValidVotes: 357};
  await apiClient.call('POST', `/monitoring/forms/${id}/confirm`, figures);
  await says('Your numbers and the photo agree.');
});

test.each([
  ['for the first photo', false],
  ['for a new one after a refusal', true],
])('an agent whose camera gives no picture %s can send her numbers by SMS', async (_, isRefused) => {
  const server = practice();
  await server.signInAs('amina');
  await agent().load();
  if (isRefused) {
    vi.spyOn(apiClient, 'uploadFile').mockRejectedValueOnce(new ApiError('Too dark.', 422));
    await sendFormPhoto();
  }
  onTestFinished(
    replaceCamera(() => {
      throw new DOMException('Taken', 'NotReadableError');
    }),
  );
  const {route} = openScreen('AgentFormCamera', {race: 'MNA', postingId});
  await press('button', 'Send numbers by SMS');
  await expect.poll(() => route()?.name).toBe('AgentForm');
  const figures = {'Joy Cherono votes': 120, 'Ben Ochieng votes': 85, 'Rejected votes': 4};
  for (const [label, votes] of Object.entries(figures)) {
    fireEvent.change(await field(label), {target: {value: String(votes)}});
  }
  await says('QM 047001 M 120 85 R 4');
});

test('SMS isn’t offered while an agent corrects her numbers: it would carry the old ones', async () => {
  const server = practice();
  await server.signInAs('amina');
  const lines = [120, 145].map((votes, place) => ({candidateId: `mna-${place + 1}`, votes}));
  addForm(server, 'MNA', {agentFigures: {lines, rejectedVotes: 4, totalValidVotes: 265}});
  await agent().load();
  openScreen('AgentForm', {race: 'MNA', postingId, withoutPhoto: true});
  await press('button', 'Back to the photo');
  await says('Send numbers by SMS');
  await press('button', 'Check my numbers again');
  await says('Check the paper again');
  expect(screen.queryByText('Send numbers by SMS')).toBeNull();
});

test('confirmed numbers can’t be sent by SMS, even if the camera doesn’t work', async () => {
  const server = practice();
  await server.signInAs('amina');
  const lines = [212, 145].map((votes, place) => ({candidateId: `mna-${place + 1}`, votes}));
  addForm(server, 'MNA', {agentFigures: {lines, rejectedVotes: 4, totalValidVotes: 357}});
  await agent().load();
  openScreen('AgentForm', {race: 'MNA', postingId, withoutPhoto: true});
  await says('Confirmed');
  expect(screen.queryByText('Numbers for the SMS')).toBeNull();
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

test('a screen reader says that a report is saved', async () => {
  const say = vi.spyOn(AccessibilityInfo, 'announceForAccessibility');
  await practice().signInAs('amina');
  await agent().load();
  openScreen('AgentIncidentNew');
  await press('button', 'Late opening');
  await press('button', 'Send');
  await expect.poll(() => say.mock.calls).toContainEqual(['Report saved']);
});

/** Leaves the page and opens "Report a problem" anew. */
const leaveAndReport = async () => {
  await press('tab', /^Home/);
  await press('button', 'Agent mode');
  await press('button', /^Incidents/);
  await press('button', 'Report a problem');
};

test('a report that an agent is writing is kept for its own posting until it is sent', async () => {
  const server = practice();
  await server.signInAs('amina');
  openApp();
  await leaveAndReport();
  await press('button', 'Other');
  fireEvent.change(await field('Title'), {target: {value: 'Gate blocked'}});
  fireEvent.change(await field('What happened, optional'), {target: {value: 'By two buses'}});

  await leaveAndReport();
  expect(await field('Title')).toHaveProperty('value', 'Gate blocked');
  await restartApp(server);
  openApp();
  await leaveAndReport();
  expect(await field('Title')).toHaveProperty('value', 'Gate blocked');
  agent().choose('post-amina-by-election-kangemi');
  await leaveAndReport();
  await press('button', 'Late opening');
  await says('Gate blocked · Kangemi Social Hall, stream 2');
  await press('button', 'Cancel');
  agent().choose(postingId);
  await leaveAndReport();
  expect(await field('What happened, optional')).toHaveProperty('value', 'By two buses');

  // Simulates a phone that is slow to save.
  const storage = Promise.withResolvers<void>();
  void navigator.locks.request(STORAGE_KEY, () => storage.promise);
  await press('button', 'Send');
  await leaveAndReport();
  fireEvent.click(await screen.findByRole('button', {name: 'Send'}));
  storage.resolve();
  await screen.findByRole('button', {name: 'Late opening'});
  await retryNow();
  expect(listMyJobs('mon.incident')).toHaveLength(1);
});

test('an agent who has only chosen what to report is asked again later, when something else may have happened', async () => {
  const server = practice();
  await server.signInAs('amina');
  openApp();
  await leaveAndReport();
  await press('button', 'Late opening');
  await field('Title');
  await leaveAndReport();
  await press('button', 'Violence');
  expect(await field('Title')).toHaveProperty('value', 'Violence');
  await restartApp(server);
  openApp();
  await leaveAndReport();
  await screen.findByRole('button', {name: 'Late opening'});
});

test('a report begun in an older version of the app is still there when the agent comes back to it', async () => {
  await practice().signInAs('amina');
  await agent().load();
  const draft = {postingId, category: 'VIOLENCE', severity: 'HIGH', title: 'Fight', text: 'Three are hurt'};
  await cacheAnswer('agent.incident', {draft});
  for (const _ of ['first visit', 'second visit']) {
    openScreen('AgentIncidentNew');
    expect(await field('Title')).toHaveProperty('value', 'Fight');
    cleanup();
  }
});

test('once a refused turnout is corrected, home no longer says that a report was refused', async () => {
  const server = practice();
  await server.signInAs('amina');
  await agent().load();
  const turnout = turnoutJob('general-election', {postingId, votersSoFar: 9999, at: ''}, 'Hall');
  await enqueue(turnout, currentOwner());
  await retryNow();
  const {navigation} = openScreen('AgentHome');
  await screen.findByRole('button', {name: /^Sending.* 1 refused$/});
  navigation.navigate('AgentTurnout');
  await press('button', '9');
  await press('button', 'Send');
  navigation.goBack();
  await screen.findByRole('button', {name: 'Sending, All sent'});
});

const typeMnaNumbers = async (rejected = 4) => {
  const figures = {'Joy Cherono votes': 212, 'Ben Ochieng votes': 145, 'Rejected votes': rejected};
  for (const [label, votes] of Object.entries({...figures, 'Total valid votes': 357})) {
    fireEvent.change(await field(label), {target: {value: String(votes)}});
  }
};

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

test('the browser asks before a reload that would lose a report’s photos', async () => {
  await practice().signInAs('amina');
  await agent().load();
  openScreen('AgentIncidentNew');
  await press('button', 'Other');
  await field('Title');
  const isAsked = () => !dispatchEvent(new Event('beforeunload', {cancelable: true}));
  expect(isAsked()).toBe(false);
  agent().addMedia({uri: 'file:///one.jpg', type: 'image/jpeg', kind: 'PHOTO'});
  await expect.poll(isAsked).toBe(true);
});

test('a member who signs in while somebody else’s report is being saved sees no alert about it', async () => {
  const {signInAs} = practice();
  await signInAs('amina');
  openApp();
  await press('button', 'Agent mode');
  await press('button', /^Incidents/);
  await press('button', 'Report a problem');
  await press('button', 'Late opening');
  agent().addMedia({uri: 'file:///gone.jpg', type: 'image/jpeg', kind: 'PHOTO'});
  const storage = Promise.withResolvers<void>();
  void navigator.locks.request(STORAGE_KEY, () => storage.promise);
  await press('button', 'Send');
  useAuthStore.getState().logout();
  await field('Phone number');
  await signInAs('brian');
  storage.resolve();
  await expect.poll(() => listJobs('mon.incident')).toHaveLength(1);
  await new Promise(resolve => setTimeout(resolve, 300));
  expect(screen.queryByRole('alertdialog')).toBeNull();
});

test('after a report is cancelled with the phone’s back button, the next report starts empty', async () => {
  await practice().signInAs('amina');
  openApp();
  await press('button', 'Agent mode');
  await press('button', /^Incidents/);
  await press('button', 'Report a problem');
  await press('button', 'Other');
  await field('Title');
  history.back();
  await screen.findByRole('button', {name: 'Late opening'});
  await new Promise(resolve => setTimeout(resolve, SHORT_GUARD_MS));
  history.back();
  await waitFor(() => expect(screen.queryByRole('button', {name: 'Late opening'})).toBeNull());
  await press('button', 'Report a problem');
  await screen.findByRole('button', {name: 'Late opening'});
});

test('a push message switches an open incident page to the incident that it is about', async () => {
  const server = practice();
  const {profile} = await server.signInAs('amina');
  for (const title of ['Long queue', 'No ink']) {
    server.world.incidents.push({id: title, title, memberId: profile.id} as ReportedIncident);
  }
  const {navigation} = openScreen('AgentIncident', {incidentId: 'Long queue'});
  await says('Long queue');
  navigation.navigate('AgentIncident', {incidentId: 'No ink'});
  await says('No ink');
});

test('the push message about an agent’s first posting doesn’t open a page that says "No post yet"', async () => {
  const {world, signInAs, trouble} = practice();
  const postings = world.postings.splice(0);
  await signInAs('omondi');
  await agent().load();
  world.postings.push(...postings);
  trouble('slow', {path: '/api/monitoring/me'});
  void agent().load();
  openScreen('AgentPost');
  await says('My post');
  expect(screen.queryByText('No post yet')).toBeNull();
  await says('Accept your post');
});

test('an agent who returns to the check-ins sees the one that she made on her other phone', async () => {
  const server = practice();
  const {profile} = await server.signInAs('amina');
  await AsyncStorage.setItem(LOCATION_EXPLAINED_KEY, JSON.stringify([profile.id]));
  await agent().load();
  openScreen('AgentCheckIn');
  await screen.findByRole('button', {name: /^Arrived/});
  await expect.poll(() => agent().pendingLoad).toBeNull();
  server.world.agentCheckIns.push({
    postingId,
    kind: 'OPENED',
    at: '2026-12-26T03:05:00.000Z',
    lat: null,
    lng: null,
  });
  returnToApp();
  await says(/06:05/);
});

test('a check-in that is waiting for the location is saved without it when the app is hidden', async () => {
  const server = practice();
  const {profile} = await server.signInAs('amina');
  await AsyncStorage.setItem(LOCATION_EXPLAINED_KEY, JSON.stringify([profile.id]));
  await agent().load();
  vi.spyOn(PermissionsAndroid, 'check').mockResolvedValue(true);
  vi.spyOn(navigator.geolocation, 'getCurrentPosition').mockImplementation(() => {});
  openScreen('AgentCheckIn');
  await press('button', /^Left/);
  await says('Finding your place…');
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.poll(() => listMyJobs('mon.checkin')[0]?.fields).toMatchObject({kind: 'LEFT', lat: null});
});

const returnToApp = () => document.dispatchEvent(new Event('visibilitychange'));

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
  // Earlier tests may have left a chosen posting.
  await forgetAnswer('agent.posting');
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

test('home loads what makes photos smaller, because there may be no signal at the station', async () => {
  const load = vi.spyOn(QMVisionModule, 'prepareToResize');
  await practice().signInAs('amina');
  openScreen('AgentHome');
  await expect.poll(() => load).toHaveBeenCalled();
});

test('what checks a form’s photo is kept ready while the agent sees the camera', async () => {
  fakeCamera();
  vi.useFakeTimers({toFake: ['setInterval', 'clearInterval']});
  const start = vi.spyOn(NativeModules.QMVisionModule!, 'startLineCounter').mockResolvedValue(undefined);
  const starts = () => start.mock.calls.length;
  const startsWithinAMinute = () => {
    start.mockClear();
    vi.advanceTimersByTime(59_000);
    return starts();
  };
  await practice().signInAs('amina');
  await agent().load();
  openScreen('AgentFormCamera', {race: 'GOVERNOR', postingId});
  await expect.poll(starts).toBe(1);
  expect(startsWithinAMinute()).toBe(1);

  const visibility = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  returnToApp();
  await expect.poll(startsWithinAMinute).toBe(0);
  visibility.mockRestore();
  returnToApp();
  await expect.poll(starts).toBe(1);

  await pressUntil('button', 'Take photo', () => screen.getByRole('button', {name: 'Send anyway'}));
  await expect.poll(startsWithinAMinute).toBe(0);
  screen.getAllByRole('button', {name: 'Retake'})[0]!.click();
  await expect.poll(starts).toBe(1);
});

test('home updates an agent’s postings when she returns to the app or refreshes the page', async () => {
  const server = practice();
  await server.signInAs('amina');
  const {postings} = server.world;
  server.world.postings = [];
  openApp();
  await expect.poll(agent).toMatchObject({loadedAt: expect.any(Number), pendingLoad: null});
  expect(screen.queryByRole('button', {name: 'Agent mode'})).toBeNull();
  server.world.postings = postings;
  returnToApp();
  // The record was loaded a moment ago, so it isn't requested again.
  await expect.poll(() => agent().pendingLoad).toBeNull();
  expect(server.requestsTo('/api/monitoring/me')).toHaveLength(1);
  vi.useFakeTimers({toFake: ['Date'], now: Date.now() + 31_000});
  returnToApp();
  await screen.findByRole('button', {name: 'Agent mode'});
  vi.useRealTimers();
  await expect.poll(() => agent().pendingLoad).toBeNull();
  server.world.postings = [];
  await press('button', 'Refresh');
  await expect.poll(() => screen.queryByRole('button', {name: 'Agent mode'})).toBeNull();
});

test('returning to the list of incidents shows their current status', async () => {
  const server = practice();
  const {profile} = await server.signInAs('amina');
  const incident = {id: 'queue', title: 'Long queue', status: 'REPORTED', memberId: profile.id};
  server.world.incidents.push(incident as ReportedIncident);
  await cacheAnswer('agent.incidents', [incident]);
  openScreen('AgentIncidents');
  await says('Sent');
  server.world.incidents[0]!.status = 'RESOLVED';
  returnToApp();
  await says('Resolved');
});

test('a received incident stays in the list on a phone whose storage is full', async () => {
  const server = practice();
  await server.signInAs('amina');
  await agent().load();
  vi.spyOn(AsyncStorage, 'setItem').mockRejectedValue(new Error('The phone is full.'));
  openScreen('AgentIncidentNew');
  await press('button', 'Late opening');
  await press('button', 'Send');
  await screen.findByRole('button', {name: /^Late opening, .*, Sent$/});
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

test('after a lost response, an application and an accepted posting show their real state', async () => {
  const server = practice();
  await server.signInAs('brian');
  openScreen('AgentHome');
  server.trouble('lost', {path: '/api/monitoring/agents/apply'});
  await press('button', 'Apply');
  await says('Application sent');
  expect(screen.queryByRole('alertdialog')).toBeNull();

  await server.signInAs('omondi');
  openScreen('AgentPost');
  await screen.findByRole('button', {name: 'Accept'});
  // The agent's record can't be read either, so nobody knows whether she has accepted.
  server.trouble('lost', {path: '/api/monitoring', times: 2});
  await press('button', 'Accept');
  expect((await screen.findByRole('alertdialog')).textContent).toMatch(/^No answer yet/);
  await press('button', 'OK');
  server.trouble('lost', {path: '/api/monitoring/postings'});
  await press('button', 'Accept');
  await says('Accepted');
  expect(screen.queryByRole('alertdialog')).toBeNull();
});

test.each([
  ['an application', 'brian', 'AgentHome', 'Apply'],
  ['a posting', 'omondi', 'AgentPost', 'Accept'],
] as const)(
  'after the server has accepted %s, nothing says that it hasn’t if the agent’s record can’t be read',
  async (_, member, page, name) => {
    const {signInAs, trouble} = practice();
    await signInAs(member);
    openScreen(page);
    await screen.findByRole('button', {name});
    trouble('cut', {path: '/api/monitoring/me'});
    await press('button', name);
    await expect.poll(() => screen.queryByRole('button', {name})).toBeNull();
    expect(screen.queryByRole('alertdialog')).toBeNull();
  },
);

test('a member of an organisation without agents reads that agent mode is not on', async () => {
  const server = practice();
  const member = await server.signInAs('amina');
  member.profile.organizationId = 'another';
  openScreen('AgentHome');
  await says('Agent mode is not on');
  expect(agent()).toMatchObject({failed: false, unavailable: true});
});

test('if the organisation has no training for its agents, the page says so until the agent returns and there is one', async () => {
  const server = practice();
  await server.signInAs('omondi');
  await agent().load();
  server.trouble('403', {path: '/api/monitoring/elections', times: Number.POSITIVE_INFINITY});
  openScreen('AgentTraining');
  await says(/^Your organisation has not switched this on/);
  expect(screen.queryByRole('button', {name: 'Retry'})).toBeNull();
  server.endTrouble();
  document.dispatchEvent(new Event('visibilitychange'));
  await screen.findByRole('button', {name: 'Start'});
});

/** Makes the server do what is requested, but answer without an id. */
function answerWithoutIds(paths: RegExp) {
  const {fetch} = globalThis;
  globalThis.fetch = async (input, init) => {
    const answer = await fetch(input, init);
    return answer.ok && paths.test(String(input)) ? Response.json({success: true, data: {}}) : answer;
  };
}

test('figures reach their form even if the response to its photo has no id', async () => {
  const server = practice();
  await server.signInAs('amina');
  await agent().load();
  const fields = {
    race: 'GOVERNOR',
    formType: '37A',
    areaCode: '047001',
    postingId,
    level: 'STATION',
  } as const;
  const sendPhoto = async (before?: string) =>
    enqueue(
      formJob('general-election', fields, {uri: await jpeg(), type: 'image/jpeg'}, 'Hall', before),
      currentOwner(),
    );
  answerWithoutIds(/\/forms$/);
  const afterJobId = await sendPhoto();
  const {candidates} = agent()
    .me!.elections.flatMap(({racesAtStation}) => racesAtStation)
    .find(({race}) => race === 'GOVERNOR')!;
  const figures = {
    lines: candidates.map(({id}) => ({candidateId: id, votes: 1})),
    rejectedVotes: 0,
    totalValidVotes: candidates.length,
  };
  const about = {electionId: 'general-election', formType: '37A', race: 'GOVERNOR'};
  await enqueue(formConfirmJob({...about, afterJobId}, figures, 'Hall'), currentOwner());
  await retryNow();
  const form = server.world.stationForms.at(-1)!;
  expect(form.agentFigures).toMatchObject({totalValidVotes: candidates.length});

  // This form already existed, so it belongs to an earlier photo.
  server.world.stationForms = [form];
  answerWithoutIds(/\/monitoring\/elections\/.*\/forms$/);
  server.world.stationForms.push = () => 1;
  const lost = await sendPhoto(form.id);
  await retryNow();
  openScreen('AgentForm', {race: 'GOVERNOR', postingId, jobId: lost});
  await says('This photo may have arrived, but nobody can tell. Take it again.');
  await screen.findByRole('button', {name: 'Take it again'});
});

test('home keeps its tile for an agent whose last report arrives before her record', async () => {
  const server = practice();
  await server.signInAs('amina');
  await forgetAnswer('agent.me');
  server.trouble('cut', {path: '/api/monitoring', times: Infinity});
  await enqueue(turnoutJob('general-election', {postingId, votersSoFar: 9, at: ''}, 'Hall'), currentOwner());
  openApp();
  const tile = await screen.findByRole('button', {name: 'Agent mode'});
  server.endTrouble();
  server.trouble('silent', {path: '/api/monitoring/me', times: Infinity});
  await retryNow();
  await expect.poll(() => listMyJobs('mon.turnout')).toMatchObject([{status: 'received'}]);
  expect(tile.isConnected).toBe(true);
});

test('an agent without a posting still finds a refused incident, and is asked before it’s deleted with its photo', async () => {
  const server = practice();
  await server.signInAs('amina');
  server.world.postings = [];
  await sendIncident(
    job => enqueue(job, currentOwner()),
    'general-election',
    {
      category: 'OTHER',
      severity: 'HIGH',
      title: 'Agents beaten',
      stationCode: null,
      postingId,
      occurredAt: '',
    },
    [{uri: await jpeg(), type: 'image/jpeg', kind: 'PHOTO'}],
    'Hall',
  );
  await retryNow();
  openApp();
  await press('button', 'Agent mode');
  await press('button', 'Sending, Not everything was accepted, 2 refused');
  await says('Not everything was accepted. Tap a report to clear it.');
  for (const answer of ['Cancel', 'Delete']) {
    await press('button', /^Agents beaten/);
    await press('button', answer);
  }
  await says('Everything is sent.');
});

test('a refused report and its reason are shown whole, with a hint that a tap clears it, while another report waits', async () => {
  await page.viewport(360, 740);
  const server = practice();
  await server.signInAs('amina');
  const reason =
    'An earlier report from this station counts more voters. Ask the presiding officer, and send it anew.';
  const {fetch} = globalThis;
  globalThis.fetch = async (input, init) =>
    String(input).endsWith('/turnout') ? Response.json({message: reason}, {status: 422}) : fetch(input, init);
  server.trouble('cut', {path: '/api/monitoring/elections', times: 99});
  const checkIn = {postingId, kind: 'ARRIVED', at: '', lat: null, lng: null, accuracyM: null};
  const where = 'Kangemi Boys’ High School, the hall behind the library, stream 2';
  await enqueue(turnoutJob('general-election', {postingId, votersSoFar: 9, at: ''}, where), currentOwner());
  await enqueue(checkInJob('general-election', checkIn, 'Hall'), currentOwner());
  await retryNow();
  openScreen('AgentSending');
  for (const text of [`Turnout 9 · ${where}`, reason]) {
    const {scrollHeight, clientHeight} = await says(text);
    expect(scrollHeight).toBe(clientHeight);
  }
  await says('1 on the phone. They send by themselves when there is signal.');
  await says('Not everything was accepted. Tap a report to clear it.');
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

/** Sends a photo of the same form as `sendFormPhoto`, but from a colleague's phone. */
async function sendColleaguesPhoto({world}: ReturnType<typeof practice>) {
  const photo = new FormData();
  for (const [name, value] of Object.entries({race: 'MNA', areaCode: '047001', postingId})) {
    photo.set(name, value);
  }
  photo.set('photo', new Blob(['photo'], {type: 'image/jpeg'}));
  world.settings.wantsSignatures = false;
  await apiClient.uploadFile('/monitoring/elections/general-election/forms', photo);
  return world.stationForms.at(-1)!;
}

test('an agent who is typing numbers goes on when a colleague photographs the same form', async () => {
  const server = practice();
  await server.signInAs('amina');
  await sendFormPhoto();
  await agent().load();
  openScreen('AgentForm', {race: 'MNA', postingId});
  await typeMnaNumbers();
  await expect.poll(isLive).toBe(true);
  const newer = await sendColleaguesPhoto(server);
  await says('A newer photo of this form counts instead. Send its numbers.');
  await press('button', 'Send numbers');
  await expect.poll(() => newer.agentFigures).toMatchObject({totalValidVotes: 357});
  await says('Numbers in. Checking them against the photo…');
});

test('numbers that an agent is correcting stay when a colleague photographs the form again', async () => {
  const server = practice();
  await server.signInAs('amina');
  addForm(server, 'MNA');
  await agent().load();
  openScreen('AgentForm', {race: 'MNA', postingId});
  await press('button', 'Check my numbers again');
  await typeMnaNumbers();
  await expect.poll(isLive).toBe(true);
  const newer = await sendColleaguesPhoto(server);
  await says('A newer photo of this form counts instead. Send its numbers.');
  await press('button', 'Send numbers');
  await expect.poll(() => newer.agentFigures).toMatchObject({totalValidVotes: 357});
});

test.each([
  ['her own', sendFormPhoto],
  ['a colleague’s', sendColleaguesPhoto],
])('an agent’s numbers for %s photo can be sent again for a newer one', async (_, sendFirstPhoto) => {
  const server = practice();
  await server.signInAs('amina');
  // The page learns of the newer photo neither by polling nor by a live update.
  server.world.settings.formReadingSeconds = 0;
  server.trouble('cut', {path: '/api/realtime', times: Number.POSITIVE_INFINITY});
  await sendFirstPhoto(server);
  await agent().load();
  const {navigation} = openScreen('AgentForm', {race: 'MNA', postingId});
  await typeMnaNumbers();
  const newer = await sendColleaguesPhoto(server);
  await press('button', 'Send numbers');
  await says('A newer photo of this form counts instead. Send its numbers.');
  expect(screen.queryByText('This form takes no numbers any more.')).toBeNull();
  await press('button', 'Send numbers');
  await expect.poll(() => newer.agentFigures).toMatchObject({totalValidVotes: 357});
  navigation.navigate('AgentHome');
  await screen.findByRole('button', {name: 'Sending, All sent'});
});

test('without signal, an agent corrects her numbers for the colleague’s photo, not for her own replaced one', async () => {
  const server = practice();
  await server.signInAs('amina');
  server.world.settings.formReadingSeconds = 0;
  await sendFormPhoto();
  const newer = await sendColleaguesPhoto(server);
  await agent().load();
  openScreen('AgentForm', {race: 'MNA', postingId});
  await says('A newer photo of this form counts instead. Send its numbers.');
  await typeMnaNumbers(5);
  await press('button', 'Send numbers');
  await says('Differs from the photo');
  cleanup();

  server.trouble('cut', {path: '/api', times: Number.POSITIVE_INFINITY});
  openScreen('AgentForm', {race: 'MNA', postingId});
  await press('button', 'Check my numbers again');
  await typeMnaNumbers(4);
  await press('button', 'Send numbers');
  await expectSaved('mon.form.confirm', 2);
  server.endTrouble();
  await retryNow();
  await expect.poll(() => newer.agentFigures).toMatchObject({rejectedVotes: 4});
});

test('a confirmed form is shown as replaced although the newer one can’t be loaded', async () => {
  const server = practice();
  await server.signInAs('amina');
  server.world.settings.formReadingSeconds = 0;
  await sendFormPhoto();
  await agent().load();
  openScreen('AgentForm', {race: 'MNA', postingId});
  await typeMnaNumbers();
  await press('button', 'Send numbers');
  await says('Your numbers and the photo agree.');
  await expect.poll(isLive).toBe(true);
  server.trouble('503', {path: '/api/monitoring/me', times: Number.POSITIVE_INFINITY});
  await sendColleaguesPhoto(server);
  await says('A newer photo of this form counts instead.');
});

test('an agent whose photo was replaced finds the colleague’s form in the list', async () => {
  const server = practice();
  await server.signInAs('amina');
  await sendFormPhoto();
  await agent().load();
  openScreen('AgentForm', {race: 'MNA', postingId});
  await typeMnaNumbers();
  await press('button', 'Send numbers');
  await expect.poll(() => listMyJobs('mon.form.confirm')).toMatchObject([{status: 'received'}]);
  cleanup();

  const newer = await sendColleaguesPhoto(server);
  openScreen('AgentForms');
  await press('button', /35A, MP/);
  await says('Type the numbers');
  cleanup();
  newer.decided = 'REJECTED';
  openScreen('AgentForms');
  await press('button', /35A, MP/);
  await says('The station’s stamp is not in the photo.');
});

test('a form with a newer photo doesn’t say why yesterday’s photo was refused', async () => {
  const server = practice();
  await server.signInAs('amina');
  await agent().load();
  vi.spyOn(apiClient, 'uploadFile').mockRejectedValueOnce(new ApiError('Too dark.', 422));
  await sendFormPhoto();
  await sendFormPhoto();
  waitADay();
  await deleteOldReceivedJobs();
  await agent().load();
  openScreen('AgentForm', {race: 'MNA', postingId});
  await says('Type the numbers');
  expect(screen.queryByText('Too dark.')).toBeNull();
});

test('a photo that has waited for signal since yesterday shows why it was refused', async () => {
  const server = practice();
  await server.signInAs('amina');
  await agent().load();
  server.trouble('cut', {path: '/api/monitoring/elections', times: 99});
  await sendFormPhoto();
  waitADay();
  vi.spyOn(apiClient, 'uploadFile').mockRejectedValueOnce(new ApiError('Too dark.', 422));
  await retryNow();
  openScreen('AgentForm', {race: 'MNA', postingId});
  await says('Too dark.');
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

test('a tap just as a form’s photo or numbers have been sent doesn’t press what has moved under the finger', async () => {
  await page.viewport(414, 896);
  const server = practice();
  await server.signInAs('amina');
  await agent().load();
  server.trouble('cut', {path: '/api/monitoring/elections'});
  await sendFormPhoto();
  const {route} = openScreen('AgentForm', {race: 'MNA', postingId});
  await says('Saved on phone');
  await retryNow();
  await waitFor(() => expect(screen.queryByText('Saved on phone')).toBeNull());
  const votes = screen.getByLabelText('Joy Cherono votes');
  const {x, y} = votes.getBoundingClientRect();
  expect(document.elementFromPoint(x + 30, y + 30)).not.toBe(votes);

  for (const input of screen.getAllByRole('textbox')) fireEvent.change(input, {target: {value: '0'}});
  await press('button', 'Send numbers');
  await waitFor(() => expect(screen.queryByText('Type the numbers')).toBeNull());
  tap(screen.getByRole('button', {name: 'Take a new photo'}));
  await says('Numbers in. Checking them against the photo…');
  expect(route()?.name).toBe('AgentForm');
});

test('a double tap on "Record" doesn’t end the recording', async () => {
  onTestFinished(watchDoubleTaps());
  fakeCamera();
  await practice().signInAs('amina');
  openScreen('AgentMediaCamera');
  await press('tab', 'Video');
  const shutter = await screen.findByRole('button', {name: 'Record'});
  await waitFor(() => expect(shutter.ariaDisabled).not.toBe('true'));
  stopClickClock();
  tap(shutter);
  await says('Recording 0s');
  tap(shutter);
  await says(/^Recording [2-9]/);
  expect(agent().draftMedia).toEqual([]);
});

test('a video that the agent ends by closing the camera joins her report, also on a phone that starts to record late', async () => {
  fakeCamera();
  const {arrayBuffer} = Blob.prototype;
  vi.spyOn(Blob.prototype, 'arrayBuffer').mockImplementationOnce(async function (this: Blob) {
    await new Promise(resolve => setTimeout(resolve, 1500));
    return arrayBuffer.call(this);
  });
  await practice().signInAs('amina');
  openScreen('AgentHome').navigation.navigate('AgentMediaCamera');
  await press('tab', 'Video');
  await pressUntil('button', 'Record', () => screen.getByText(/^Recording [1-9]/));
  await press('button', 'Close');
  await expect.poll(() => agent().draftMedia).toMatchObject([{kind: 'VIDEO'}]);
});

test('a photo that the phone is still taking when the agent closes the camera joins her report', async () => {
  fakeCamera();
  const cameraStates: string[] = [];
  const {getPhotoCapabilities} = ImageCapture.prototype;
  vi.spyOn(ImageCapture.prototype, 'getPhotoCapabilities').mockImplementation(async function (
    this: ImageCapture,
  ) {
    await new Promise(resolve => setTimeout(resolve, 500));
    cameraStates.push(this.track.readyState);
    return getPhotoCapabilities.call(this);
  });
  await practice().signInAs('amina');
  openScreen('AgentHome').navigation.navigate('AgentMediaCamera');
  const shutter = await screen.findByRole('button', {name: 'Take photo'});
  const close = await screen.findByRole('button', {name: 'Close'});
  await waitFor(() => expect(shutter.ariaDisabled).not.toBe('true'));
  shutter.click();
  close.click();
  await expect.poll(() => agent().draftMedia).toMatchObject([{kind: 'PHOTO'}]);
  expect(cameraStates).toEqual(['live']);
  await waitFor(() => expect(screen.queryByRole('button', {name: 'Close'})).toBeNull());
});

test('the job of an incident leaves out what is undefined, and the job of figures waits for their photo', () => {
  const incident = {
    category: 'OTHER',
    severity: 'LOW',
    title: 'Long queue',
    description: undefined,
    stationCode: null,
    postingId,
    occurredAt: '2026-12-23T06:00:00.000Z',
  };
  const {fields} = incidentJob('a b', incident, 0, 'Hall');
  expect(fields).toMatchObject({stationCode: null});
  expect(fields).not.toHaveProperty('description');
  const figures = {lines: [{candidateId: 'a', votes: 1}], rejectedVotes: 0, totalValidVotes: 1};
  const about = {electionId: 'e', formType: '34A', race: 'PRESIDENT'};
  expect(formConfirmJob({...about, afterJobId: 'j1'}, figures, 'Hall')).toMatchObject({
    path: '/monitoring/forms/:formId/confirm',
    after: {jobId: 'j1', idPath: 'id', placeholder: ':formId'},
  });
  expect(formConfirmJob({...about, id: 'f 1'}, figures, 'Hall').path).toBe('/monitoring/forms/f%201/confirm');
});
