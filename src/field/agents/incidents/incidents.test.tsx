import {cleanup, fireEvent, screen, waitFor} from '@testing-library/react';
import {AccessibilityInfo} from 'react-native';
import {expect, test, vi} from 'vitest';
import type {ReportedIncident} from '../../../../server/monitoring/incidents';
import {practice} from '../../../../server/testing';
import {field, openApp, openScreen, press, says} from '../../../app/testing';
import {listJobs, listMyJobs, retryNow, STORAGE_KEY} from '../../../core/queue/jobQueue';
import {useAuthStore} from '../../../core/session/session';
import {cacheAnswer} from '../../../core/storage/cachedAnswers';
import {AsyncStorage} from '../../../platform/AsyncStorage';
import {SHORT_GUARD_MS} from '../../../platform/doubleTapGuard';
import {agent, postingId, restartApp, returnToApp} from '../testing';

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
