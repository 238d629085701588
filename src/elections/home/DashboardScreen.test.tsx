import {screen, waitFor} from '@testing-library/react';
import {expect, test, vi} from 'vitest';
import {addMessage} from '../../../server/messaging/conversations';
import {sampleConversationId} from '../../../server/messaging/sampleChat';
import {sampleId} from '../../../server/sample/people';
import {practice} from '../../../server/testing';
import {openApp, press, says} from '../../app/testing';
import {forgetRecentAnswers} from '../../core/requests/dedupeRequest';
import {fmtLongDay} from '../../i18n/dates';
import {useChatUnread} from '../../messaging';
import {faceEngine} from '../../platform/vision/faceEngine';
import {quickRetries} from '../testing';

test('without a connection, home says what it couldn’t check, and shows neither counts nor "Verify" to a verified member', async () => {
  const server = practice();
  await server.signInAs('amina');
  server.trouble('cut', {times: 999});
  openApp();
  await says("Couldn't load your elections");
  await says("Couldn't check everything");
  expect(screen.queryByText(/Verify/)).toBeNull();
  expect(screen.getByRole('button', {name: 'Elections'})).toBeTruthy();
  expect(screen.getByRole('button', {name: 'Messages'})).toBeTruthy();

  server.endTrouble();
  (await screen.findAllByRole('button', {name: 'Retry'}))[0]!.click();
  await says('Voting is open');
  await waitFor(() => expect(screen.queryByText(/^Couldn't/)).toBeNull());
  screen.getByRole('button', {name: 'Elections, 4 open to vote'});
});

test('while home can’t load the elections, it retries less and less often, and requests no voter statuses or messages', async () => {
  const server = practice();
  await server.signInAs('amina');
  server.trouble('503', {times: 999});
  const waits = quickRetries();
  openApp();
  await says("Couldn't load your elections");
  server.world.requests = [];
  await expect.poll(() => waits).toContain(88_000);
  const requestedPaths = server.world.requests.map(({path}) => path);
  expect(requestedPaths.filter(path => /voting|support|chat/.test(path))).toEqual([]);
  server.endTrouble();
  await says('Voting is open');
  await waitFor(() => expect(screen.queryByText(/^Couldn't/)).toBeNull());
});

test('while home can’t load the messages, it doesn’t request the elections again', async () => {
  const server = practice();
  await server.signInAs('amina');
  for (const path of ['/api/chat', '/api/support']) server.trouble('503', {path, times: Infinity});
  const waits = quickRetries();
  openApp();
  await says("Couldn't check everything");
  await server.allAnswered();
  const requestCount = () => server.requestsTo('/api/elections').length;
  const countBefore = requestCount();
  const waitsSoFar = () => {
    // The real waits are so long that no earlier answer counts as recent.
    forgetRecentAnswers();
    return waits;
  };
  await expect.poll(waitsSoFar).toContain(176_000);
  expect(requestCount()).toBe(countBefore);
});

test('home says that it couldn’t check the messages if they fail to load, but not if the organisation doesn’t use them', async () => {
  const server = practice();
  await server.signInAs('amina');
  server.trouble('403', {path: '/api/chat', times: Infinity});
  server.trouble('503', {path: '/api/support', times: Infinity});
  openApp();
  await says("Couldn't check everything");
  server.endTrouble();
  for (const path of ['/api/chat', '/api/support']) server.trouble('403', {path, times: Infinity});
  await press('button', 'Retry');
  await waitFor(() => expect(screen.queryByText("Couldn't check everything")).toBeNull());
});

test('"Retry" stays busy until the voter statuses are loaded', async () => {
  const server = practice();
  await server.signInAs('amina');
  server.trouble('503', {path: '/api/voting', times: 99});
  openApp();
  const retry = await screen.findByRole('button', {name: 'Retry'});
  server.endTrouble();
  server.trouble('slow', {path: '/api/voting', times: 99, seconds: 2});
  retry.click();
  await new Promise(resolve => setTimeout(resolve, 1000));
  expect(retry.getAttribute('aria-disabled')).toBe('true');
  await waitFor(() => expect(retry.isConnected).toBe(false));
});

test('a member sees her elections while her messages are still being counted', async () => {
  const server = practice();
  await server.signInAs('brian');
  server.trouble('silent', {path: '/api/chat/unread', times: 99});
  server.trouble('silent', {path: '/api/support', times: 99});
  openApp();
  await says('Party leaders 2026');
  await press('button', 'Verify to vote');
  await screen.findByRole('tab', {name: /^Identity/, selected: true});
});

test('a member who isn’t on the roll of the only open election reads this on its page, before she starts the checks', async () => {
  const server = practice();
  for (const election of server.world.elections) {
    if (!election.county && election.status === 'VOTING_OPEN') election.status = 'CERTIFIED';
  }
  await server.signInAs('amina');
  openApp();
  await press('button', 'Open the election');
  await says(/^You don’t seem to be on the roll/);
  expect(screen.queryByText('You can vote')).toBeNull();
  screen.getByRole('button', {name: 'Re-check face and vote'});
});

test('a member who is verified while home is open can vote at once, although she was on no roll before', async () => {
  const server = practice();
  const {profile} = await server.signInAs('brian');
  openApp();
  await screen.findByRole('button', {name: 'Verify to vote'});
  await server.allAnswered();
  const kycVerifiedAt = new Date().toISOString();
  Object.assign(profile, {kycStatus: 'VERIFIED', verificationLevel: 'ENHANCED', kycVerifiedAt});
  document.dispatchEvent(new Event('visibilitychange'));
  await screen.findByRole('button', {name: 'Vote now'}, {timeout: 5000});
});

test('if the app doesn’t know an election’s voting method, the election’s page says this before the member starts the checks', async () => {
  const server = practice();
  for (const election of server.world.elections) election.votingMethod = 'UNKNOWN_METHOD';
  await server.signInAs('amina');
  openApp();
  await press('button', 'Open the election');
  await says(/^This election uses a way of voting/);
});

/**
 * Disturbs the next voter status request for "Party leaders 2026", the election that home shows first because it closes
 * first.
 */
function disturbVoterStatus(
  server: ReturnType<typeof practice>,
  kind: '503' | 'silent' | 'slow',
  seconds?: number,
) {
  const {id} = server.world.elections.find(({title}) => title === 'Party leaders 2026')!;
  server.trouble(kind, {path: `/api/voting/${id}/status`, seconds});
}

test('a failed voter status request hides no election and removes nothing that was known', async () => {
  const server = practice();
  await server.signInAs('amina');
  disturbVoterStatus(server, '503');
  openApp();
  await screen.findByRole('button', {name: /^Closes .*, Party leaders 2026 · couldn't be checked$/});
  screen.getByText("Couldn't check everything");
  // She can still vote in another election.
  screen.getByText('Policy council');
  screen.getByRole('button', {name: 'Vote now'});
  await press('button', 'Retry');
  await says('Party leaders 2026');
  await waitFor(() => expect(screen.queryByText("Couldn't check everything")).toBeNull());

  disturbVoterStatus(server, '503');
  (await screen.findByRole('button', {name: 'Refresh', busy: false})).click();
  await says("Couldn't check everything");
  screen.getByText('Party leaders 2026');
  screen.getByRole('button', {name: 'Vote now'});
  screen.getByRole('button', {name: 'Elections, 4 open to vote'});
});

test('a member who belongs to no organisation reads this before she writes a message, which nobody would get', async () => {
  await practice().signInAs('hamisi');
  openApp();
  await press('button', 'Write to us');
  await says('Not in an organisation yet');
});

test('a member whose organisation uses no messages reads this before she writes one, which would be refused', async () => {
  const server = practice();
  for (const path of ['/api/chat', '/api/support']) server.trouble('403', {path, times: Infinity});
  await server.signInAs('amina');
  openApp();
  await expect.poll(() => server.requestsTo('/api/chat/unread')[0]?.status).toBe(403);
  await server.allAnswered();
  await press('button', 'Write to us');
  await says(/^Your organisation has not switched this on/);
});

test('home doesn’t say "Couldn’t check everything" because of an election that is over', async () => {
  const server = practice();
  const {id} = server.world.elections.find(({title}) => title === 'County coordinators')!;
  const path = `/api/voting/${id}/status`;
  server.trouble('503', {path, times: Infinity});
  await server.signInAs('amina');
  openApp();
  await screen.findByRole('button', {name: /^County coordinators/});
  await expect.poll(() => server.requestsTo(path)[0]?.status).toBe(503);
  await new Promise(resolve => setTimeout(resolve, 300));
  expect(screen.queryByText("Couldn't check everything")).toBeNull();
});

test('after a lost response, the latest result still says that the member’s vote was counted', async () => {
  const server = practice();
  const {id} = server.world.elections.find(({title}) => title === 'County coordinators')!;
  server.trouble('cut', {path: `/api/voting/${id}/status`});
  await server.signInAs('amina');
  quickRetries();
  openApp();
  await says('You voted · counted');
});

test('while home offers "Vote now", the face detector loads for the check before the ballot', async () => {
  const load = vi.spyOn(faceEngine, 'preload').mockReturnValue(() => {});
  await practice().signInAs('amina');
  openApp();
  await screen.findByRole('button', {name: 'Vote now'});
  await expect.poll(() => load.mock.calls).toHaveLength(1);
});

test('on a weak connection, home loads no face detector, which would hold up the servers’ answers', async () => {
  const phone = navigator as Navigator & {connection: object};
  vi.spyOn(phone, 'connection', 'get').mockReturnValue({type: 'cellular', downlink: 0.15});
  const load = vi.spyOn(faceEngine, 'preload').mockReturnValue(() => {});
  await practice().signInAs('amina');
  openApp();
  await screen.findByRole('button', {name: 'Vote now'});
  await new Promise(resolve => setTimeout(resolve, 500));
  expect(load).not.toHaveBeenCalled();
});

test('a voter status request that never ends doesn’t hold up home', async () => {
  const server = practice();
  await server.signInAs('amina');
  disturbVoterStatus(server, 'silent');
  const start = Date.now();
  openApp();
  await screen.findByRole('button', {name: 'Vote now'});
  expect(Date.now() - start).toBeLessThan(10_000);
});

test('home waits only for the voter statuses of open elections', async () => {
  const server = practice();
  await server.signInAs('amina');
  for (const {id, status} of server.world.elections) {
    if (status !== 'VOTING_OPEN') server.trouble('silent', {path: `/api/voting/${id}/status`});
  }
  // Timers of a second or more never fire: otherwise home would stop waiting by itself, and this test couldn't fail.
  const {setTimeout: realSetTimeout} = globalThis;
  vi.spyOn(globalThis, 'setTimeout').mockImplementation(((run: () => void, ms = 0) =>
    ms < 1000 ? realSetTimeout(run, ms) : 0) as typeof setTimeout);
  openApp();
  await screen.findByRole('button', {name: 'Vote now'});
});

test('home already loads the voter statuses of archived elections, which the receipts page would wait for', async () => {
  const server = practice();
  const {id} = server.world.elections.find(({status}) => status === 'ARCHIVED')!;
  await server.signInAs('amina');
  openApp();
  await expect.poll(() => server.requestsTo(`/api/voting/${id}/status`)).toHaveLength(1);
});

test('when a late response puts another election on top, a press meant for the first one doesn’t hit the new one’s button', async () => {
  const server = practice();
  await server.signInAs('amina');
  disturbVoterStatus(server, 'slow', 3);
  openApp();
  await says('Policy council');
  const before = await screen.findByRole('button', {name: 'Vote now'});
  const {x, y, width, height} = before.getBoundingClientRect();
  const underFinger = () =>
    document.elementFromPoint(x + width / 2, y + height / 2)?.closest('button, [role=button]');
  expect(await waitFor(() => underFinger() ?? Promise.reject())).toBe(before);
  await waitFor(() => expect(before.isConnected).toBe(false), {interval: 1});
  expect(underFinger()).toBeFalsy();
});

test('home drops an election that closes, both while the page is open and after the app was in the background', async () => {
  vi.spyOn(Math, 'random').mockReturnValue(0);
  const server = practice();
  await server.signInAs('amina');
  const [leaders, council] = ['Party leaders 2026', 'Policy council'].map(
    title => server.world.elections.find(election => election.title === title)!,
  );
  openApp();
  await screen.findByRole('button', {name: 'Vote now'});
  vi.useFakeTimers({toFake: ['Date'], now: Date.now()});
  leaders!.timeline.votingCloses = new Date(Date.now() + 1000).toISOString();
  await press('button', 'Refresh');
  await screen.findByRole('button', {name: 'Refresh', busy: false});
  leaders!.status = 'VOTING_CLOSED';
  server.world.requests = [];
  vi.setSystemTime(Date.now() + 1000);
  await waitFor(() => expect(screen.queryByText('Party leaders 2026')).toBeNull());
  const requestedPaths = server.world.requests.map(({path}) => path);
  expect(requestedPaths.filter(path => /elections|voting|support|chat/.test(path))).toEqual([
    '/api/elections',
  ]);

  council!.status = 'VOTING_CLOSED';
  const returnToApp = () => document.dispatchEvent(new Event('visibilitychange'));
  const requestCount = () => server.requestsTo('/api/elections').length;
  returnToApp();
  expect(requestCount()).toBe(1);
  vi.setSystemTime(Date.now() + 31_000);
  returnToApp();
  await waitFor(() => expect(screen.queryByText('Policy council')).toBeNull());
  expect(requestCount()).toBe(2);
});

test('a member who is told that voting has just opened finds it open on the election’s page and on home', async () => {
  const server = practice();
  const election = server.world.elections.find(({title}) => title === 'Party leaders 2026')!;
  server.world.elections = [election];
  election.status = 'PUBLISHED';
  await server.signInAs('amina');
  openApp();
  await press('button', 'Read the election');
  await says('Voting not yet open');
  election.status = 'VOTING_OPEN';
  const returnToApp = () => document.dispatchEvent(new Event('visibilitychange'));
  returnToApp();
  await screen.findByRole('button', {name: 'Re-check face and vote'});
  await press('button', 'Back');
  const canVote = () => {
    returnToApp();
    return screen.queryByRole('button', {name: 'Vote now'}) !== null;
  };
  await expect.poll(canVote, {timeout: 10_000, interval: 500}).toBe(true);
});

test('after a day in the background, home shows the new date at once', async () => {
  await practice().signInAs('amina');
  openApp();
  await says(fmtLongDay(new Date()));
  vi.useFakeTimers({toFake: ['Date'], now: Date.now() + 86_400_000});
  document.dispatchEvent(new Event('visibilitychange'));
  await says(fmtLongDay(new Date()));
});

test('a message that a member has read isn’t marked as new when she returns to home, however slow the connection', async () => {
  const server = practice();
  const {world} = server;
  await server.signInAs('amina');
  const staff = world.members.find(({profile}) => profile.id === sampleId('khadija'))!;
  const desk = world.conversations.find(({id}) => id === sampleConversationId.desk)!;
  addMessage(world, desk, staff, {body: 'Please bring your card'});
  openApp();
  await press('button', 'My branch, unread, Please bring your card');
  await waitFor(() => expect(useChatUnread.getState().readAt).toHaveProperty(desk.id));
  server.trouble('silent', {path: '/api/support/messages/mine'});
  screen.getAllByRole('button', {name: 'Back'}).at(-1)!.click();
  await screen.findByRole('button', {name: 'My branch, Please bring your card'});
});
