import {cleanup, fireEvent, screen, waitFor} from '@testing-library/react';
import {expect, test, vi} from 'vitest';
import {page} from 'vitest/browser';
import {practice} from '../../../../server/testing';
import {field, openScreen, press, says} from '../../../app/testing';
import {ApiError, unreachableError} from '../../../core/api/ApiError';
import {apiClient} from '../../../core/api/apiClient';
import {isLive} from '../../../core/live/liveUpdates';
import {deleteOldReceivedJobs, enqueue, listMyJobs, retryNow} from '../../../core/queue/jobQueue';
import {currentOwner} from '../../../core/session/WorkOwner';
import {formConfirmJob, formJob} from '../jobs';
import {monitoringApi} from '../monitoringApi';
import {agent, expectSaved, jpeg, postingId, tap, waitADay} from '../testing';
import {addForm, sendColleaguesPhoto, sendFormPhoto, typeMnaNumbers} from './testing';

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
