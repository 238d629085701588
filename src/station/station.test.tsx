import {NavigationContainer} from '@react-navigation/native';
import {act, render, screen, waitFor, within} from '@testing-library/react';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {beforeEach, expect, onTestFinished, test, vi} from 'vitest';
import {cdp, userEvent} from 'vitest/browser';
import {cameraShowing} from '../../practice/specimens/cardCamera';
import {pictureOfQrCode} from '../../practice/specimens/pictureOfQrCode';
import {replaceCamera} from '../../practice/specimens/replaceCamera';
import {practice} from '../../server/testing';
import {StationNavigator} from '../app/navigators';
import {field, openScreen, press, says} from '../app/testing';
import {ApiError, unreachableError} from '../core/api/ApiError';
import {apiClient} from '../core/api/apiClient';
import {stationSignerActive} from '../core/signing/appKey';
import {useUpdateStore} from '../core/update/useUpdateStore';
import {stepCounter, uploadQueue, useKYCStore} from '../identity';
import {keepMarks, takeMarks} from '../voting/ballot/keptMarks';
import {findMembers} from './findMembers';
import {endCheck, startCheck} from './identityCheck';
import {closeStation} from './stationMode';
import {useApproval, useStationStore} from './stationStore';
import {cancelVote, finishVote, handOver, openVote, updateVote} from './stationVote';
import {atStation, IN_PERSON} from './testing';

const station = () => useStationStore.getState();

beforeEach(closeStation);

test('two members checked in a row never get each other’s data, and the officer’s own data stays untouched', async () => {
  const {server, find} = await atStation();
  useKYCStore.setState({sessionId: 'own', selfieUri: 'file:///own.jpg'});
  const brian = await startCheck(await find('Brian'), IN_PERSON);
  expect(stepCounter(2)).toEqual({current: 1, total: 3});
  useKYCStore.getState().setSelfie('file:///brian.jpg');

  // The response that opens the next member's check is still on its way when the officer leaves.
  const imani = await find('Imani');
  server.trouble('slow', {path: '/api/station/sessions', seconds: 0.3});
  const late = startCheck(imani, IN_PERSON);
  await expect.poll(() => server.requestsTo('/api/station/sessions').length).toBe(2);
  closeStation();
  expect(await late).toBeNull();
  expect(useKYCStore.getState()).toMatchObject({sessionId: 'own', selfieUri: 'file:///own.jpg'});
  expect(stepCounter(2)).toEqual({current: 2, total: 6});
  expect(brian).not.toBeNull();
  expect(station()).toMatchObject({member: null, sessionId: null, active: false});
});

test('closing a station without a check leaves the officer’s own identity check alone', async () => {
  await atStation();
  useKYCStore.setState({sessionId: 'own'});
  closeStation();
  expect(useKYCStore.getState().sessionId).toBe('own');
});

test('after her checks a member gets her ballot, and late responses about her don’t change the next member’s vote', async () => {
  const {server, find, optionOf} = await atStation();
  const vote = (await openVote(await find('Amina'), optionOf('Policy council'), IN_PERSON))!;
  await expect(handOver()).rejects.toMatchObject({code: 'station_checks_missing'});
  const known = server.world.stationVotes[0]!;
  Object.assign(known, {facePassed: true, documentPassed: true});
  expect(await handOver()).toMatchObject({token: known.token, electionTitle: 'Policy council'});

  // A repeated hand-over, as after a lost response, gives the same token.
  expect(await handOver()).toMatchObject({token: known.token});
  await cancelVote();
  expect(known.state).toBe('cancelled');
  const next = await openVote(await find('Esther'), optionOf('Policy council'), IN_PERSON);
  expect(updateVote(vote.checkId, {facePassed: true})).toBeNull();
  finishVote(vote.checkId);
  expect(station().vote).toBe(next);
});

test('if the officer quickly presses two elections, the progress indicator is on the one that opens', async () => {
  const {server, find} = await atStation();
  openScreen('StationVoteElection', {member: await find('Amina'), confirmation: IN_PERSON});
  const [first, second] = await screen.findAllByRole('button', {name: /Can vote/});
  server.trouble('slow', {path: '/api/station/vote', seconds: 1});
  first!.click();
  second!.click();
  await within(first!).findByRole('progressbar');
  expect(within(second!).queryByRole('progressbar')).toBeNull();
});

test.each([
  ['StationHome', '/api/station/status', "Couldn't load today"],
  ['StationVoteElection', '/api/station/vote/elections', 'Which election?'],
] as const)(
  '%s says once why the server refuses it for good, and offers no retry',
  async (route, path, title) => {
    const {server, find} = await atStation();
    const params = {member: await find('Amina'), confirmation: IN_PERSON};
    server.trouble('403', {path, times: Infinity});
    openScreen(route, params);
    await says(title);
    await says('Your account does not have access to this.');
    expect(screen.queryByRole('button', {name: 'Retry'})).toBeNull();
  },
);

test('an officer’s own marks never appear on a member’s ballot, and are back afterwards', async () => {
  const {find, optionOf} = await atStation();
  const option = optionOf('Policy council');
  const own = {marks: {chair: ['amina']}, raceIndex: 1};
  keepMarks(option.id, own);
  await openVote(await find('Amina'), option, IN_PERSON);
  expect(takeMarks(option.id).marks).toEqual({});
  await cancelVote();
  expect(takeMarks(option.id)).toMatchObject(own);
});

test('typing the next member’s name hides the members found before', async () => {
  await atStation();
  openScreen('StationHome');
  const search = await field('Member number, phone or name');
  await userEvent.fill(search, 'Brian');
  await press('button', 'Find member');
  await screen.findByRole('button', {name: /^Brian/});
  await userEvent.fill(search, 'Amina');
  await waitFor(() => expect(screen.queryByRole('button', {name: /^Brian/})).toBeNull());
  await press('button', 'Find member');
  await screen.findByRole('button', {name: /^Amina/});
});

test('the next search doesn’t wait for the response to the one before', async () => {
  const {server} = await atStation();
  openScreen('StationHome');
  const search = await field('Member number, phone or name');
  server.trouble('slow', {path: '/api/station/members/search', seconds: 3});
  await userEvent.fill(search, 'Brian');
  await press('button', 'Find member');
  await userEvent.fill(search, 'Amina');
  await press('button', 'Find member');
  await screen.findByRole('button', {name: /^Amina/}, {timeout: 5000});
});

test('after stopping a vote, the officer starts again from the member without another search', async () => {
  const {find, optionOf} = await atStation();
  openScreen('StationHome');
  await userEvent.fill(await field('Member number, phone or name'), 'Amina');
  await press('button', 'Find member');
  await screen.findByRole('button', {name: /^Amina/});
  await openVote(await find('Amina'), optionOf('Policy council'), IN_PERSON);
  await cancelVote();
  screen.getByRole('button', {name: /^Amina/});
});

test('after a member’s check, the search no longer shows an old result that offers another check', async () => {
  const {find} = await atStation();
  openScreen('StationHome');
  const search = await field('Member number, phone or name');
  await userEvent.fill(search, 'Brian');
  await press('button', 'Find member');
  await screen.findByRole('button', {name: /^Brian.*Check$/});
  await startCheck(await find('Brian'), IN_PERSON);
  endCheck();
  await waitFor(() => expect(search).toHaveProperty('value', ''));
  await userEvent.fill(search, 'Brian');
  expect(screen.queryByRole('button', {name: /^Brian/})).toBeNull();
});

test.each([
  ['0700 000 002', 'Brian Otieno Mutua'],
  ['Amina Barasa', 'Amina Wekesa Barasa'],
  // A member number that looks like a phone number.
  ['0012345678', 'Imani'],
])('a search for %s finds %s', async (typed, name) => {
  const {server} = await atStation();
  const imani = server.world.members.find(({profile}) => profile.fullName?.startsWith('Imani'))!;
  imani.profile.memberNumber = '0012345678';
  const found = await findMembers(typed);
  expect(found.map(({fullName}) => fullName)).toEqual([expect.stringContaining(name)]);
});

test('a search for a number finds both the member with this member number and the member with this phone number', async () => {
  const {server} = await atStation();
  const imani = server.world.members.find(({profile}) => profile.fullName?.startsWith('Imani'))!;
  imani.profile.memberNumber = '0700000002';
  const found = await findMembers('0700 000 002');
  expect(found.map(({fullName}) => fullName.split(' ')[0]).sort()).toEqual(['Brian', 'Imani']);
});

test('a member number typed with spaces, as on the card, is found even if the server stores it without them', async () => {
  const {server} = await atStation();
  const {memberNumber} = server.world.members.find(({profile}) =>
    profile.fullName?.startsWith('Brian'),
  )!.profile;
  const search = vi.spyOn(apiClient, 'stationSearch');
  onTestFinished(() => search.mockRestore());
  const asShown = memberNumber!.replaceAll('-', ' ');
  expect(await findMembers(asShown)).toHaveLength(1);
  search.mockImplementation(async typed => ({members: /[ -]/.test(typed) ? [] : [{id: 'brian'}]}));
  expect(await findMembers(asShown)).toMatchObject([{id: 'brian'}]);
});

test('an SMS code can be typed even if the response to "Send the code" was lost', async () => {
  const {server, find} = await atStation();
  const member = await find('Brian');
  server.trouble('lost', {path: `/api/station/members/${member.id}/code`});
  const {route} = openScreen('StationMember', {member, purpose: 'check'});
  await press('button', 'Send the code');
  await field("The member's code");
  const {text} = server.world.messages.at(-1)!;
  await userEvent.keyboard(`${/\d{6}/.exec(text)![0]}{Enter}`);
  await waitFor(() => expect(route()?.name).toBe('StationCheck'));
});

test('once the officer confirms in person, the refusal of the code is gone', async () => {
  const {find} = await atStation();
  openScreen('StationMember', {member: await find('Brian'), purpose: 'check'});
  await press('button', 'Send the code');
  await userEvent.fill(await field("The member's code"), '123456');
  await press('button', 'Start the check');
  await says(/^That is not the code/);
  await press('radio', 'In person');
  await waitFor(() => expect(screen.queryByText(/^That is not the code/)).toBeNull());
});

test('once the officer confirms in person, nothing says that the code couldn’t be sent', async () => {
  const {find} = await atStation();
  const sms = Promise.withResolvers<unknown>();
  const sendCode = vi.spyOn(apiClient, 'stationSendCode').mockReturnValue(sms.promise);
  onTestFinished(() => sendCode.mockRestore());
  openScreen('StationMember', {member: await find('Brian'), purpose: 'check'});
  await press('button', 'Send the code');
  await press('radio', 'In person');
  await act(async () => sms.reject(new ApiError('Too many codes', 429)));
  expect(screen.queryByText('Too many codes')).toBeNull();
});

test('while an SMS code takes long to be sent, the officer can go on by confirming in person', async () => {
  const {server, find} = await atStation();
  const member = await find('Amina');
  server.trouble('silent', {path: `/api/station/members/${member.id}/code`});
  const {route} = openScreen('StationMember', {member, purpose: 'vote'});
  await press('button', 'Send the code');
  await press('radio', 'In person');
  await userEvent.type(await field('Why you confirm in person'), 'I know her');
  await press('button', 'Choose the election');
  await waitFor(() => expect(route()?.name).toBe('StationVoteElection'));
});

test('if a voter’s code turns out to be wrong, the officer is led back to it', async () => {
  const {find} = await atStation();
  const {route} = openScreen('StationMember', {member: await find('Amina'), purpose: 'vote'});
  await press('button', 'Send the code');
  await userEvent.fill(await field("The member's code"), '123456');
  await press('button', 'Choose the election');
  await press('button', /^Policy council.*Can vote/);
  await says(/^That is not the code/);
  await press('button', 'Confirm the voter');
  await waitFor(() => expect(route()?.name).toBe('StationMember'));
  const code = await field("The member's code");
  await userEvent.click(code);
  await userEvent.keyboard('654321');
  expect(code).toHaveProperty('value', '654321');
});

test('an officer whose reason is too short reads why the button stays disabled', async () => {
  const {find} = await atStation();
  openScreen('StationMember', {member: await find('Brian'), purpose: 'vote'});
  await press('radio', 'In person');
  await userEvent.type(await field('Why you confirm in person'), 'Lost');
  await says(/at least 5 characters/);
});

test('a code that the keyboard underlines while it is typed isn’t doubled', async () => {
  await practice().signInAs('muthoni');
  useApproval.setState({enrolment: null, loaded: true});
  openScreen('StationEntry');
  const code = await field('Enrolment code');
  code.focus();
  for (const text of ['j', 'jk', 'jkm', 'jkmn', 'jkmnp']) {
    const end = text.length;
    await cdp().send('Input.imeSetComposition', {text, selectionStart: end, selectionEnd: end});
  }
  code.blur();
  await waitFor(() => expect(code).toHaveProperty('value', 'JKMN-P'));
});

test('a scanned code appears in the code field', async () => {
  await practice().signInAs('muthoni');
  useApproval.setState({enrolment: null, loaded: true});
  const picture = await pictureOfQrCode('QMSTATION:JKMNPQRS');
  onTestFinished(replaceCamera(() => cameraShowing(picture)));
  openScreen('StationEntry');
  await press('button', /^Scan the code/);
  const code = await screen.findByDisplayValue('JKMN-PQRS', undefined, {timeout: 40_000});
  expect(code).toBe(await field('Enrolment code'));
});

test('an officer has the tablet approved, finds a member and confirms him; a revoked tablet says so', async () => {
  const server = practice();
  await server.signInAs('muthoni');
  const {organizationId} = server.world.members[0]!.profile;
  server.world.stationCodes.push({
    code: 'JKMNPQRS',
    label: 'Stream 2',
    organizationId: organizationId!,
    endsAt: Infinity,
  });
  useApproval.setState({enrolment: null, loaded: true});
  const {route, navigation} = openScreen('StationEntry');
  await userEvent.type(await field('Enrolment code'), 'jkmnpqrs');
  await press('button', 'Approve this tablet');
  await says('Today on this tablet');
  await userEvent.type(screen.getByRole('textbox'), 'Brian{Enter}');
  await press('button', /^Brian Otieno Mutua/);
  await waitFor(() => expect(document.activeElement?.textContent).toBe('Confirm the member'));
  await press('button', 'Send the code');
  await says(/^Sent to/);
  const {text} = server.world.messages.at(-1)!;
  await userEvent.keyboard(`${/\d{6}/.exec(text)![0]}{Enter}`);
  await waitFor(() => expect(route()?.name).toBe('StationCheck'));
  await says('0 of 3 done');

  for (const key of server.world.appKeys) key.revoked = true;
  await press('button', 'Stop');
  within(await screen.findByRole('alertdialog'))
    .getByRole('button', {name: 'Stop'})
    .click();
  await says('This tablet is no longer approved');
  await says('This tablet is no longer approved. Ask your administrator.');
  expect(screen.getByRole('textbox')).toHaveProperty('value', '');

  await press('button', 'Leave');
  // Otherwise the officer's own signed reports would never be sent.
  expect(stationSignerActive()).toBe(false);
  navigation.navigate('StationEntry');
  await says('No longer approved');
  await press('button', 'Forget this tablet');
  await field('Enrolment code');
});

/** Opens a member's check, ready to be sent: the server has all photos. */
async function readyToSend() {
  const {server, find} = await atStation();
  const id = (await startCheck(await find('Brian'), IN_PERSON))!;
  const session = server.world.verificationSessions.find(known => known.id === id)!;
  const photo = {url: '/photo', at: Date.now(), finding: 'fine'} as const;
  session.evidence = {front: photo, back: photo, selfie: photo, recording: photo};
  server.world.settings.identityCheckSeconds = 0;
  render(
    <SafeAreaProvider>
      <NavigationContainer initialState={{routes: [{name: 'StationCheck'}, {name: 'FingerprintCapture'}]}}>
        <StationNavigator />
      </NavigationContainer>
    </SafeAreaProvider>,
  );
  return {server, id};
}

test.each([
  ['lost', /^Take the tablet back/],
  ['503', /^Quillmere is busy/],
] as const)('a check counts as sent only if the server has received it (%s)', async (kind, words) => {
  const {server, id} = await readyToSend();
  server.trouble(kind, {path: `/api/verification/sessions/${id}/process`});
  await press('button', 'Send for review');
  await says(words);
});

test('if the server has no usable photos of the ID card, the officer can have it scanned again at once', async () => {
  const {server} = await readyToSend();
  server.world.identityFinding = 'noCard';
  await press('button', 'Send for review');
  await says(/^Quillmere has no photos of your ID card/);
  await press('button', 'Scan the ID card');
  await screen.findByRole('heading', {name: 'Your ID card'});
});

test('if the server refuses the selfie, the officer reads why, and can have it taken again while other uploads are retried', async () => {
  const {id} = await readyToSend();
  const refuse = (message: string) => () => Promise.reject(new ApiError(message, 422));
  const card = vi.fn(() => Promise.reject(unreachableError()));
  // A step's record only describes the step, so its refusal needs no new photo.
  uploadQueue.enqueue(`doc-step:${id}`, 'Record', refuse('The record is not complete.'));
  uploadQueue.enqueue(`doc-front:${id}`, 'Card', card, 1);
  uploadQueue.enqueue(`selfie:${id}`, 'Selfie', refuse('The selfie shows no face.'));
  await press('button', 'Back');
  await press('button', /The selfie shows no face/);
  await screen.findByRole('heading', {name: 'Selfie with your ID'});
  expect(card).toHaveBeenCalledTimes(2);
});

test('on a silent line, a member can begin before the progress of her check has loaded', async () => {
  const {server, find} = await atStation();
  await startCheck(await find('Brian'), IN_PERSON);
  server.trouble('silent', {path: '/api/verification', times: Infinity});
  openScreen('StationCheck');
  await says('Loading…');
  const begin = await screen.findByRole('button', {name: 'Scan the ID card'});
  await waitFor(() => expect(begin).toHaveProperty('disabled', false), {timeout: 3000});
});

test('a check isn’t sent if the officer goes back while its photos are still uploading', async () => {
  const {id} = await readyToSend();
  const selfie = Promise.withResolvers<void>();
  uploadQueue.enqueue(`selfie:${id}`, 'Selfie', () => selfie.promise);
  const send = vi.spyOn(apiClient, 'processVerification');
  onTestFinished(() => send.mockRestore());
  await press('button', 'Send for review');
  await press('button', 'Back');
  await screen.findByRole('button', {name: 'Sending 1…'});
  selfie.resolve();
  await screen.findByRole('button', {name: 'Send for review'});
  expect(send).not.toHaveBeenCalled();
});

test('a late response for a member whom the officer has left doesn’t hold up the next member', async () => {
  const {server, find} = await atStation();
  const [amina, esther] = [await find('Amina'), await find('Esther')];
  const {navigation, route} = openScreen('StationHome');
  const choose = async (member: typeof amina) => {
    act(() => navigation.navigate('StationVoteElection', {member, confirmation: IN_PERSON}));
    await press('button', /^Policy council.*Can vote/);
  };
  server.trouble('slow', {path: '/api/station/vote/checks', times: 2});
  await choose(amina);
  act(() => navigation.goBack());
  await choose(esther);
  await waitFor(() => expect(route()?.name).toBe('StationVoteCapture'));
});

test('the station’s first page tells the officer that the tablet needs an update, before a member marks a ballot that can’t be cast', async () => {
  const {server} = await atStation();
  server.world.release = {
    versionName: '9.0.0',
    versionCode: 9_000_000,
    minSupportedVersionCode: 9_000_000,
    releaseNotes: '',
  };
  await useUpdateStore.getState().check();
  onTestFinished(() => useUpdateStore.setState(useUpdateStore.getInitialState(), true));
  openScreen('StationHome');
  await says('Update required — version 9.0.0');
});
