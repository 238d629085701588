import {StackActions} from '@react-navigation/native';
import {act, cleanup, fireEvent, screen} from '@testing-library/react';
import {AccessibilityInfo, PermissionsAndroid} from 'react-native';
import {beforeEach, expect, onTestFinished, test, vi} from 'vitest';
import {page, userEvent} from 'vitest/browser';
import {practice} from '../../../server/testing';
import {field, openApp, openScreen, press, says} from '../../app/testing';
import {apiClient} from '../../core/api/apiClient';
import {discardJob, enqueue, listJobs, listMyJobs, retryNow, startQueue} from '../../core/queue/jobQueue';
import {useAuthStore} from '../../core/session/session';
import {currentOwner} from '../../core/session/WorkOwner';
import {cacheAnswer, cachedAnswer} from '../../core/storage/cachedAnswers';
import {watchDoubleTaps} from '../../platform/doubleTapGuard';
import {untilDrawn} from '../../ui/testing';
import {doorDraftName, useCanvassStore} from './canvassStore';
import {attemptBody, CANVASS_JOB, knockJob} from './knocks';

const canvass = () => useCanvassStore.getState();

beforeEach(async () => {
  await startQueue();
  for (const {id} of listJobs()) await discardJob(id);
});

test('a double tap on "Skip" skips only one question', async () => {
  onTestFinished(watchDoubleTaps());
  const server = practice();
  await server.signInAs('omondi');
  await canvass().openList('walk-1');
  openScreen('CanvassDoor', {listId: 'walk-1', doorId: 'door-1-1'});
  await press('button', 'Spoke');
  await userEvent.dblClick(await screen.findByRole('button', {name: 'Skip'}));
  await says('Question 2 of 2');
});

test('a canvasser can say that nobody is home as soon as she sees the next door', async () => {
  const server = practice();
  await server.signInAs('omondi');
  await canvass().openList('walk-1');
  openScreen('CanvassDoor', {listId: 'walk-1', doorId: 'door-1-1'});
  const {x, y} = (await screen.findByRole('button', {name: 'Not home'})).getBoundingClientRect();
  fireEvent.click(document.elementFromPoint(x + 30, y + 30)!);
  await screen.findByRole('button', {name: 'Save'});
});

test('knocks recorded without signal arrive once each', async () => {
  const say = vi.spyOn(AccessibilityInfo, 'announceForAccessibility');
  const server = practice();
  await server.signInAs('omondi');
  await canvass().loadMe();
  await canvass().openList('walk-1');
  server.trouble('cut', {path: '/api', times: Number.POSITIVE_INFINITY});

  const {route, navigation} = openScreen('CanvassList', {listId: 'walk-1'});
  await says('No signal · saved on phone');
  await press('button', 'Next door');
  await press('button', 'Spoke');
  await press('button', 'Yes');
  await press('button', 'Skip');
  await press('button', 'Save');
  await expect.poll(() => route()?.params).toMatchObject({doorId: 'door-1-2'});
  expect(say).toHaveBeenLastCalledWith(`Next door: ${server.world.walkLists[0]!.doors[1]!.name}`);
  await press('button', 'Not home');
  await press('button', 'Save');
  await expect.poll(() => route()?.params).toMatchObject({doorId: 'door-1-3'});
  expect(server.world.knocks).toEqual([]);
  navigation.navigate('CanvassHome');
  await says(/^2 of 6 done · /);

  server.endTrouble();
  server.trouble('lost', {path: '/api/canvass/attempts'});
  await expect
    .poll(async () => {
      await retryNow();
      return listMyJobs(CANVASS_JOB).map(({status}) => status);
    })
    .toEqual(['received', 'received']);
  const byDoor = server.world.knocks.toSorted((one, other) => one.doorId.localeCompare(other.doorId));
  expect(byDoor).toMatchObject([
    {doorId: 'door-1-1', outcome: 'SPOKE', answers: [{questionId: 'q1', choice: 'Yes'}]},
    {doorId: 'door-1-2', outcome: 'NOT_HOME', answers: []},
  ]);
  // The saved list has the knocks, so that no door is offered again once the queue has deleted their jobs.
  await expect
    .poll(() => canvass().lists['walk-1']!.pkg.doors.filter(door => door.lastOutcome).length)
    .toBe(2);
});

test('neighbours with the same name are numbered, so that the next door doesn’t look like the one just saved', async () => {
  const server = practice();
  const {doors} = server.world.walkLists[1]!;
  const name = 'Mohamed Abdirahman Ibrahim Abdullahi Hassan';
  doors[0]!.name = doors[1]!.name = name;
  await server.signInAs('amina');
  await canvass().openList('walk-2');
  await page.viewport(360, 740);
  openScreen('CanvassList', {listId: 'walk-2'});
  const {scrollHeight, clientHeight} = await says(`${name} (1 of 2)`);
  expect(scrollHeight).toBe(clientHeight);
  await press('button', 'Next door');
  await screen.findByRole('heading', {name: `${name} (1 of 2)`});
  await press('button', 'Not home');
  await press('button', 'Save');
  await screen.findByRole('heading', {name: `${name} (2 of 2)`});
});

test('a member who is no longer a canvasser still finds her refused knock', async () => {
  await practice().signInAs('brian');
  const attempt = attemptBody({doorId: 'gone', outcome: 'SPOKE'});
  await enqueue(knockJob('walk-1', {id: 'gone', name: 'Atieno'}, attempt), currentOwner());
  await retryNow();
  openApp();
  await press('button', 'Canvass');
  await press('button', /^1 not accepted/);
  await says(/tap to clear$/);
});

test('a refused knock is gone once the canvasser has recorded that door again', async () => {
  const server = practice();
  await server.signInAs('omondi');
  await canvass().openList('walk-1');
  const {id: doorId, name} = server.world.walkLists[0]!.doors[4]!;
  const statuses = () =>
    listMyJobs(CANVASS_JOB).flatMap(({meta, status}) => (meta.doorId === doorId ? status : []));
  const {navigation} = openScreen('CanvassDoor', {listId: 'walk-1', doorId});
  const knock = async () => {
    await screen.findByRole('heading', {name});
    await press('button', 'Not home');
    await press('button', 'Save');
  };
  server.trouble('403', {path: '/api/canvass/attempts'});
  await knock();
  await expect.poll(statuses).toEqual(['failed']);
  navigation.dispatch(StackActions.replace('CanvassDoor', {listId: 'walk-1', doorId}));
  await knock();
  await expect.poll(statuses).toEqual(['received']);
});

test('"No signal" disappears by itself once the connection is back', async () => {
  const server = practice();
  await server.signInAs('omondi');
  await canvass().loadMe();
  await canvass().openList('walk-1');
  server.trouble('cut', {path: '/api/canvass', times: Number.POSITIVE_INFINITY});
  const {navigation} = openScreen('CanvassHome');
  await says(/^No signal/);
  navigation.navigate('CanvassList', {listId: 'walk-1'});
  await says('No signal · saved on phone');
  server.endTrouble();
  window.dispatchEvent(new Event('online'));
  await expect.poll(() => screen.queryByText(/^No signal · /)).toBeNull();
  navigation.goBack();
  await expect.poll(() => screen.queryByText(/^No signal/)).toBeNull();
});

/** Lets the server answer only after `resolve` is called. */
function holdBackAnswers() {
  const latest = Promise.withResolvers<void>();
  const call = apiClient.call.bind(apiClient);
  vi.spyOn(apiClient, 'call').mockImplementation(async (...request) => {
    await latest.promise;
    return call(...request);
  });
  return latest;
}

test('a door that "No signal" moves under the finger isn’t opened', async () => {
  const server = practice();
  await server.signInAs('omondi');
  await canvass().openList('walk-1');
  server.trouble('cut', {path: '/api/canvass', times: 9});
  const latest = holdBackAnswers();
  const {route} = openScreen('CanvassList', {listId: 'walk-1'});
  await screen.findByRole('button', {name: /^Baraka/});
  await untilDrawn();
  latest.resolve();
  await vi.waitUntil(() => screen.queryByText('No signal · saved on phone'), {interval: 1});
  const {x, y} = screen.getByRole('button', {name: /^Baraka/}).getBoundingClientRect();
  (document.elementFromPoint(x + 60, y + 30) as HTMLElement).click();
  await new Promise(resolve => setTimeout(resolve, 300));
  expect(route()?.name).toBe('CanvassList');
});

test('all doors of a long walk list stay on the page', async () => {
  const server = practice();
  const {doors} = server.world.walkLists[0]!;
  const [sample] = doors;
  while (doors.length < 50) {
    const position = doors.length + 1;
    doors.push({...sample!, id: `door-${position}`, name: `Neighbour ${position}`, position});
  }
  await server.signInAs('omondi');
  const {route} = openScreen('CanvassList', {listId: 'walk-1'});
  const last = await screen.findByRole('button', {name: /^Neighbour 50/});
  last.scrollIntoView();
  expect(screen.getAllByRole('button', {name: /Not knocked yet$/})).toHaveLength(50);
  last.click();
  await expect.poll(() => route()?.params).toMatchObject({doorId: 'door-50'});
});

test('back from a door, a canvasser doesn’t open the neighbour’s when the list changes under her finger', async () => {
  const server = practice();
  const {doors} = server.world.walkLists[0]!;
  await server.signInAs('omondi');
  await canvass().openList('walk-1');
  const {route, navigation} = openScreen('CanvassList', {listId: 'walk-1'});
  await screen.findByRole('button', {name: 'Next door'});
  await untilDrawn();
  await press('button', 'Next door');
  await press('button', 'Not home');
  await press('button', 'Save');
  await expect.poll(() => server.world.knocks).toHaveLength(1);
  // The knock changes the list while it is hidden.
  await new Promise(resolve => setTimeout(resolve, 500));
  doors.unshift({...doors[0]!, id: 'new', name: 'Wanjiku'});
  const latest = holdBackAnswers();
  act(() => navigation.goBack());
  await untilDrawn();
  latest.resolve();
  await vi.waitUntil(() => screen.queryByRole('button', {name: /^Wanjiku/}), {interval: 1});
  const {x, y} = screen.getByRole('button', {name: /^Baraka/}).getBoundingClientRect();
  (document.elementFromPoint(x + 60, y + 30) as HTMLElement).click();
  await new Promise(resolve => setTimeout(resolve, 300));
  expect(route()?.name).toBe('CanvassList');
});

test('without signal, a canvasser reads that only lists she has opened are on her phone', async () => {
  const server = practice();
  await server.signInAs('amina');
  await canvass().loadMe();
  server.trouble('cut', {path: '/api/canvass', times: Number.POSITIVE_INFINITY});
  openScreen('CanvassHome');
  await says('No signal. Only lists that you have opened are saved on your phone.');
});

test('a knock that is saved while another page covers the door’s page can’t be saved again', async () => {
  const server = practice();
  await server.signInAs('omondi');
  await canvass().openList('walk-1');
  canvass().setShareLocation(true);
  vi.spyOn(PermissionsAndroid, 'check').mockResolvedValue(true);
  let find: PositionCallback | undefined;
  vi.spyOn(navigator.geolocation, 'getCurrentPosition').mockImplementation(found => {
    find = found;
  });
  const doorId = 'door-1-4';
  const {navigation} = openScreen('CanvassDoor', {listId: 'walk-1', doorId});
  await press('button', 'Not home');
  await press('button', 'Save');
  await expect.poll(() => find).toBeTruthy();
  navigation.navigate('CanvassHome');
  await says('Your walk lists');
  // Another page for the same door can't save the knock either.
  navigation.dispatch(StackActions.push('CanvassDoor', {listId: 'walk-1', doorId}));
  await press('button', 'Not home');
  await screen.findByRole('button', {name: 'Save', busy: true});
  navigation.goBack();
  await says('Your walk lists');
  find!({
    coords: {latitude: -1.27, longitude: 36.74, accuracy: 9},
    timestamp: Date.now(),
  } as GeolocationPosition);
  await expect.poll(() => listMyJobs(CANVASS_JOB)[0]?.meta).toMatchObject({doorId});
  navigation.goBack();
  await says(/^Not home · /);
  expect(screen.queryByRole('button', {name: 'Save'})).toBeNull();
});

test('answers and a note at a door outlast a restart, until they are saved', async () => {
  const server = practice();
  // Restarts the app: only what the phone has saved is left.
  const open = async () => {
    cleanup();
    useAuthStore.getState().logout();
    await server.signInAs('omondi');
    await canvass().openList('walk-1');
    openScreen('CanvassDoor', {listId: 'walk-1', doorId: 'door-1-1'});
  };
  await open();
  await press('button', 'Spoke');
  await press('button', 'Yes');
  await press('button', 'Skip');
  fireEvent.change(await field('Note'), {target: {value: 'Needs a lift to the station'}});
  await open();
  (await screen.findByRole('button', {name: 'Spoke', pressed: true})).click();
  (await screen.findByRole('button', {name: 'Yes', pressed: true})).click();
  await press('button', 'Skip');
  expect(await field('Note')).toHaveProperty('value', 'Needs a lift to the station');
  await press('button', 'Save');
  // An earlier test may have left a knock that is sent only now.
  await expect.poll(() => server.world.knocks.map(({doorId}) => doorId)).toContain('door-1-1');
  await open();
  await press('button', 'Not home');
  expect(await field('Note')).toHaveProperty('value', '');
});

test('a note stays if the canvasser only opens its door again, and is deleted if she goes back without saving it', async () => {
  const server = practice();
  await server.signInAs('omondi');
  await canvass().openList('walk-1');
  const noteAtDoor = async () => {
    await press('button', 'Next door');
    await press('button', 'Not home');
    return field('Note');
  };
  const leave = async () => {
    await screen.findByRole('button', {name: 'Not home', pressed: true});
    await press('button', 'Back');
  };
  openScreen('CanvassList', {listId: 'walk-1'});
  fireEvent.change(await noteAtDoor(), {target: {value: 'Needs a lift to the station'}});
  // Closes the pages, as a tap on the tab does.
  cleanup();
  openScreen('CanvassList', {listId: 'walk-1'});
  await press('button', 'Next door');
  await leave();
  expect(await noteAtDoor()).toHaveProperty('value', 'Needs a lift to the station');
  await press('button', 'Back');
  await leave();
  expect(await noteAtDoor()).toHaveProperty('value', '');
});

test('the questions stay the same until the canvasser leaves the door, even if the script is shortened', async () => {
  const server = practice();
  await server.signInAs('omondi');
  await canvass().openList('walk-1');
  openScreen('CanvassDoor', {listId: 'walk-1', doorId: 'door-1-6'});
  await press('button', 'Spoke');
  await press('button', 'Yes');
  await says(/^Question 2 of/);
  const {pkg, savedAt} = canvass().lists['walk-1']!;
  const campaign = {...pkg.campaign, script: pkg.campaign.script.slice(0, 1)};
  useCanvassStore.setState({lists: {'walk-1': {pkg: {...pkg, campaign}, savedAt}}});
  await press('button', 'Not yet');
  await field('Note');
  cleanup();
  openScreen('CanvassDoor', {listId: 'walk-1', doorId: 'door-1-6'});
  await press('button', 'Spoke');
  await press('button', 'No');
  await press('button', 'Save');
  await expect
    .poll(() => server.world.knocks.find(({doorId}) => doorId === 'door-1-6')?.answers)
    .toEqual([{questionId: 'q1', choice: 'No'}]);
});

test('after the office has taken people off a list, home no longer counts the knocks at their doors', async () => {
  const server = practice();
  await server.signInAs('omondi');
  await canvass().openList('walk-1');
  const {doors} = server.world.walkLists[0]!;
  for (const door of doors.slice(0, 4)) {
    await enqueue(knockJob('walk-1', door, attemptBody({doorId: door.id, outcome: 'SPOKE'})), currentOwner());
  }
  await retryNow();
  doors.splice(0, 3);
  openScreen('CanvassHome');
  await says(/^1 of 3 done · /);
});

test('knocks that wait for signal still count after the office has added somebody to the list', async () => {
  const server = practice();
  await server.signInAs('omondi');
  await canvass().openList('walk-1');
  server.trouble('cut', {path: '/api/canvass/attempts', times: Number.POSITIVE_INFINITY});
  const {doors} = server.world.walkLists[0]!;
  const door = doors[0]!;
  await enqueue(knockJob('walk-1', door, attemptBody({doorId: door.id, outcome: 'SPOKE'})), currentOwner());
  doors.push({...door, id: 'new'});
  openScreen('CanvassHome');
  await says(/^1 of 7 done · /);
});

test('walk lists saved by an older version are checked like a response from the server', async () => {
  const server = practice();
  await server.signInAs('omondi');
  await cacheAnswer('canvass.lists', {'walk-1': {pkg: {list: {id: 1}, doors: [{id: 7}, null]}}, old: null});
  server.trouble('cut', {path: '/api/canvass', times: 9});
  await canvass().openList('walk-1');
  expect(Object.keys(canvass().lists)).toEqual(['walk-1']);
  expect(canvass().lists['walk-1']!.pkg).toMatchObject({
    list: {id: '1', name: ''},
    doors: [{id: '7', name: ''}],
  });
});

test('an empty response doesn’t remove a canvasser’s walk lists', async () => {
  await practice().signInAs('omondi');
  await canvass().loadMe();
  await canvass().openList('walk-1');
  const {me, lists} = canvass();
  globalThis.fetch = async () => new Response(null, {status: 204});
  await canvass().loadMe();
  await canvass().openList('walk-1');
  expect(canvass()).toMatchObject({me, lists, failed: true, offline: {'walk-1': true}});
});

test('a list given to somebody else is deleted from the phone, and no other member sees it', async () => {
  const server = practice();
  await server.signInAs('omondi');
  await canvass().openList('walk-1');
  await cacheAnswer(doorDraftName('door-1-1'), {note: 'Votes for the other side'});
  server.world.walkLists[0]!.assignedTo = null;
  openScreen('CanvassList', {listId: 'walk-1'});
  await says('Not your list now');
  expect(canvass().lists).toEqual({});
  await expect.poll(() => cachedAnswer(doorDraftName('door-1-1'))).toBeNull();

  // A response for one member that arrives after the next has signed in.
  server.trouble('slow', {path: '/api/canvass/me', seconds: 0.3});
  const late = canvass().loadMe();
  await expect.poll(() => server.requestsTo('/api/canvass/me').length).toBe(1);
  await server.signInAs('brian');
  await late;
  expect(canvass().me).toBeNull();
  await canvass().loadMe();
  expect(canvass().me).toEqual({canWalk: false, lists: []});
  expect(screen.queryByText('Kangemi, upper side')).toBeNull();
});
