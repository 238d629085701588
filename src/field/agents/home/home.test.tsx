import {screen} from '@testing-library/react';
import {expect, test, vi} from 'vitest';
import {page} from 'vitest/browser';
import {practice} from '../../../../server/testing';
import {openApp, openScreen, press, says} from '../../../app/testing';
import {enqueue, listMyJobs, retryNow} from '../../../core/queue/jobQueue';
import {currentOwner} from '../../../core/session/WorkOwner';
import {QMVisionModule} from '../../../platform/vision/QMVisionModule';
import {checkInJob, sendIncident, turnoutJob} from '../jobs';
import {agent, jpeg, postingId, returnToApp} from '../testing';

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

test('home loads what makes photos smaller, because there may be no signal at the station', async () => {
  const load = vi.spyOn(QMVisionModule, 'prepareToResize');
  await practice().signInAs('amina');
  openScreen('AgentHome');
  await expect.poll(() => load).toHaveBeenCalled();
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

test('home keeps its tile for an agent whose last report arrives before her record', async () => {
  const server = practice();
  await server.signInAs('amina');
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
