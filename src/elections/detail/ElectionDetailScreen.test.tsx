import {cleanup, screen, waitFor} from '@testing-library/react';
import {AccessibilityInfo} from 'react-native';
import {expect, onTestFinished, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import {openScreen, press, says} from '../../app/testing';
import {ApiError} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {forgetRecentAnswers} from '../../core/requests/dedupeRequest';
import {quickRetries} from '../testing';

test('when an election’s page opens another election, nothing of the first one stays on it', async () => {
  const server = practice();
  await server.signInAs('amina');
  const idOf = (title: string) => server.world.elections.find(one => one.title === title)!.id;
  const {navigation} = openScreen('ElectionDetail', {id: idOf('Party leaders 2026')});
  await says('Re-check face and vote');
  // The member has voted in this election, and it fails to load.
  const id = idOf('Elders’ council');
  server.trouble('503', {path: `/api/elections/${id}`, times: 99});
  navigation.navigate('ElectionDetail', {id});
  await says("Couldn't load this election");
});

test('if the page can’t check whether a member has voted, it says so instead of "not cast", and asks again by itself', async () => {
  const server = practice();
  await server.signInAs('amina');
  const {id} = server.world.elections.find(({title}) => title === 'Party leaders 2026')!;
  server.trouble('503', {path: `/api/voting/${id}/status`, times: 99});
  quickRetries();
  openScreen('ElectionDetail', {id});
  await says(/^Couldn't check whether you have voted/);
  expect(screen.queryByText(/^Not cast yet|^You can vote/)).toBeNull();
  server.endTrouble();
  await screen.findByRole('button', {name: 'Re-check face and vote'});
});

test('a member whom an officer has verified meanwhile can vote when she returns to the election’s page', async () => {
  const server = practice();
  const {profile} = await server.signInAs('brian');
  const {id} = server.world.elections.find(({title}) => title === 'Party leaders 2026')!;
  openScreen('ElectionDetail', {id});
  await screen.findByRole('button', {name: 'Verify your identity'});
  await server.allAnswered();
  const returnToApp = () => document.dispatchEvent(new Event('visibilitychange'));
  const path = `/api/voting/${id}/status`;
  const before = server.requestsTo(path).length;
  returnToApp();
  await server.allAnswered();
  // Until she is verified, she is on no roll.
  expect(server.requestsTo(path)).toHaveLength(before);
  profile.verificationLevel = 'ENHANCED';
  returnToApp();
  await screen.findByRole('button', {name: 'Re-check face and vote'});
});

test('a member who has just been put on the roll doesn’t read any more that she isn’t on it', async () => {
  const server = practice();
  await server.signInAs('amina');
  const election = server.world.elections.find(({title}) => title === 'Coast women’s league')!;
  openScreen('ElectionDetail', {id: election.id});
  await says(/^You don’t seem to be on the roll/);
  election.county = undefined;
  document.dispatchEvent(new Event('visibilitychange'));
  await waitFor(() => expect(screen.queryByText(/^You don’t seem to be on the roll/)).toBeNull());
});

test('a member who saw an election before it opened can vote once it opens, although she wasn’t on the roll before', async () => {
  const server = practice();
  await server.signInAs('amina');
  const election = server.world.elections.find(({title}) => title === 'Youth league')!;
  const path = `/api/voting/${election.id}/status`;
  server.trouble('403', {path, times: 99});
  const {navigation} = openScreen('ElectionDetail', election);
  await says('Voting not yet open');
  server.endTrouble();
  election.status = 'VOTING_OPEN';
  navigation.navigate('Dashboard');
  await screen.findByRole('button', {name: /^Vote by .*, Youth league/});
});

test('results that home has just loaded show on the election’s page too', async () => {
  const server = practice();
  await server.signInAs('amina');
  const {id} = server.world.elections.find(({title}) => title === 'County coordinators')!;
  const {navigation} = openScreen('Dashboard');
  await screen.findByRole('button', {name: /^County coordinators\. /});
  navigation.navigate('ElectionDetail', {id});
  await says('Provisional');
});

test('results show which of two candidates of the same name was elected', async () => {
  const server = practice();
  await server.signInAs('amina');
  const {id, candidates} = server.world.elections.find(({title}) => title === 'County coordinators')!;
  candidates[0]!.fullName = candidates[1]!.fullName = 'Mary Wanjiku';
  openScreen('ElectionDetail', {id});
  await says('Mary Wanjiku · No. 001');
  await says('Mary Wanjiku · No. 002');
});

test('provisional results aren’t called official while the certified ones are still missing', async () => {
  const server = practice();
  await server.signInAs('amina');
  const election = server.world.elections.find(({title}) => title === 'County coordinators')!;
  openScreen('ElectionDetail', {id: election.id});
  await says('Provisional');
  const getResults = vi.spyOn(apiClient, 'getElectionResults').mockResolvedValueOnce({positions: []});
  onTestFinished(() => getResults.mockRestore());
  election.status = 'CERTIFIED';
  const returnToApp = () => {
    forgetRecentAnswers();
    document.dispatchEvent(new Event('visibilitychange'));
  };
  returnToApp();
  await says('Results certified by the board.');
  await vi.waitFor(() => expect(getResults).toHaveBeenCalled());
  expect(screen.queryByText('Official results')).toBeNull();
  await says('Provisional');
  returnToApp();
  await says('Official results');
});

test('certified results that were counted anew show when the member returns to the app', async () => {
  const server = practice();
  await server.signInAs('amina');
  const {id, count, candidates} = server.world.elections.find(
    ({title}) => title === 'Branch officials 2026',
  )!;
  openScreen('ElectionDetail', {id});
  await says('Official results');
  vi.useFakeTimers({toFake: ['Date'], now: Date.now() + 3_700_000});
  count[candidates[0]!.id] = 9999;
  document.dispatchEvent(new Event('visibilitychange'));
  await says('9,999');
});

test('the page says that the results didn’t load, and "Retry" loads them', async () => {
  const server = practice();
  await server.signInAs('amina');
  const {id} = server.world.elections.find(({title}) => title === 'County coordinators')!;
  server.trouble('503', {path: `/api/elections/${id}/results`});
  openScreen('ElectionDetail', {id});
  await says("Couldn't load the results");
  await press('button', 'Retry');
  await says('Provisional');
  expect(screen.queryByText("Couldn't load the results")).toBeNull();
});

test('the page offers no retry for the turnout and the candidates if the organisation doesn’t use them', async () => {
  const server = practice();
  await server.signInAs('amina');
  const {id} = server.world.elections.find(({title}) => title === 'Campus chapters')!;
  const paths = [`/api/voting/${id}/turnout-summary`, '/api/candidates'];
  for (const path of paths) server.trouble('503', {path, times: Infinity});
  openScreen('ElectionDetail', {id});
  await says("Couldn't load the turnout");
  await says("Couldn't load the candidates");
  const notUsed = new ApiError('Not found.', 404);
  vi.spyOn(apiClient, 'getTurnoutSummary').mockRejectedValue(notUsed);
  vi.spyOn(apiClient, 'getCandidates').mockRejectedValue(notUsed);
  screen.getAllByRole('button', {name: 'Retry'})[0]!.click();
  await says(/^Your organisation has not switched this on/);
  await waitFor(() => expect(screen.queryByRole('button', {name: 'Retry'})).toBeNull());
});

test('if only the response to a tally was lost, the officer isn’t told to press again: her next press would release the results', async () => {
  const announce = vi.spyOn(AccessibilityInfo, 'announceForAccessibility');
  const server = practice();
  await server.signInAs('lekishon');
  const {id} = server.world.elections.find(({title}) => title === 'Elders’ council')!;
  openScreen('ElectionDetail', {id});
  server.trouble('cut', {path: `/api/elections/${id}/tally`});
  await press('button', 'Tally votes');
  await says(/^No answer came/);
  server.trouble('lost', {path: `/api/elections/${id}/tally`});
  await press('button', 'Tally votes');
  await screen.findByRole('button', {name: 'Release provisional results'});
  expect(screen.queryByText(/^No answer came/)).toBeNull();
  await expect.poll(() => announce.mock.lastCall).toEqual(['Counting']);
});

test('an officer whose step a colleague has just taken reads no refusal beside the next step', async () => {
  const server = practice();
  await server.signInAs('lekishon');
  const election = server.world.elections.find(({title}) => title === 'Elders’ council')!;
  election.status = 'TALLYING';
  openScreen('ElectionDetail', {id: election.id});
  await screen.findByRole('button', {name: 'Release provisional results'});
  election.status = 'RESULTS_ANNOUNCED';
  await press('button', 'Release provisional results');
  await screen.findByRole('button', {name: 'Certify official results', busy: false});
  expect(screen.queryByText('This step does not follow where the election stands.')).toBeNull();
});

test('an officer can release the results although the candidates load slowly after her tally', async () => {
  const server = practice();
  await server.signInAs('lekishon');
  const {id} = server.world.elections.find(({title}) => title === 'Elders’ council')!;
  openScreen('ElectionDetail', {id});
  await screen.findByRole('button', {name: 'Tally votes'});
  await server.allAnswered();
  server.trouble('silent', {path: '/api/candidates', times: Infinity});
  await press('button', 'Tally votes');
  await screen.findByRole('button', {name: 'Release provisional results', busy: false}, {timeout: 10_000});
  expect(server.requestsTo(`/api/elections/${id}`)).toHaveLength(2);
});

test('after a tally the next step appears by itself, even if the election fails to reload at first', async () => {
  const server = practice();
  await server.signInAs('lekishon');
  const {id} = server.world.elections.find(({title}) => title === 'Elders’ council')!;
  openScreen('ElectionDetail', {id});
  const {tallyElection} = apiClient;
  vi.spyOn(apiClient, 'tallyElection').mockImplementationOnce(async (...args) => {
    const answer = await tallyElection(...args);
    server.trouble('503', {path: `/api/elections/${id}`});
    return answer;
  });
  quickRetries();
  await press('button', 'Tally votes');
  await screen.findByRole('button', {name: 'Release provisional results'});
});

test('an officer is offered no step while the election comes from the cache; when the step’s button appears, it doesn’t catch a press meant for another button', async () => {
  const server = practice();
  await server.signInAs('lekishon');
  const {id} = server.world.elections.find(({title}) => title === 'Elders’ council')!;
  openScreen('ElectionDetail', {id});
  await screen.findByRole('button', {name: 'Tally votes'});
  cleanup();
  forgetRecentAnswers();
  server.trouble('503', {path: `/api/elections/${id}`, times: 99});
  openScreen('ElectionDetail', {id});
  await says(/^Last updated/);
  expect(screen.queryByRole('button', {name: 'Tally votes'})).toBeNull();

  const write = screen.getByRole('button', {name: 'Write to the electoral board'});
  write.scrollIntoView({block: 'center'});
  const {left, top} = write.getBoundingClientRect();
  server.endTrouble();
  document.dispatchEvent(new Event('visibilitychange'));
  const tally = await screen.findByRole('button', {name: 'Tally votes'});
  expect(tally.contains(document.elementFromPoint(left + 60, top + 25))).toBe(false);
});
