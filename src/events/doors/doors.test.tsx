import {cleanup, screen, waitFor} from '@testing-library/react';
import {afterEach, beforeEach, expect, test, vi} from 'vitest';
import {userEvent} from 'vitest/browser';
import {cameraShowing} from '../../../practice/specimens/cardCamera';
import {pictureOfQrCode} from '../../../practice/specimens/pictureOfQrCode';
import {replaceCamera} from '../../../practice/specimens/replaceCamera';
import {practice} from '../../../server/testing';
import {field, openScreen, press, says} from '../../app/testing';
import {AsyncStorage} from '../../platform/AsyncStorage';
import {forgetDoorsInMemory} from './doorMemory';

let restoreCamera = () => {};
beforeEach(async () => {
  forgetDoorsInMemory();
  for (const key of await AsyncStorage.getAllKeys()) await AsyncStorage.removeItem(key);
});
afterEach(() => {
  cleanup();
  restoreCamera();
});

async function openDoor() {
  const server = practice();
  await server.signInAs('nekesa');
  const event = server.world.events[0]!;
  return {
    ...server,
    event,
    delegates: event.delegates,
    ...openScreen('Door', {eventId: event.id, title: event.title}),
  };
}

test('a pass held in front of the camera lets its delegate in', async () => {
  const {token} = practice().world.events[0]!.delegates[0]!;
  const picture = await pictureOfQrCode(token);
  const {delegates, world} = await openDoor();
  Object.assign(delegates[0]!, {token});
  restoreCamera = replaceCamera(() => cameraShowing(picture));
  await says('0 / 5');
  await press('button', 'Scan a pass');
  // The camera page and the code reader must load first.
  await screen.findByText('Let them in', undefined, {timeout: 40_000});
  await says('Amina Wekesa Barasa · Westlands');
  await says('1 / 5');
  expect(world.doorScans).toHaveLength(1);

  // The delegate still holds up her phone when the officer scans for the next person.
  await press('button', 'Scan a pass');
  await says('Already in');
  await says('Amina Wekesa Barasa · Westlands');
});

test('while another app has the camera, the scanner offers to type the code, and reads once the camera is free', async () => {
  const picture = await pictureOfQrCode(practice().world.events[0]!.delegates[0]!.token);
  const {route} = await openDoor();
  let isTaken = true;
  restoreCamera = replaceCamera(() => {
    if (isTaken) throw new DOMException('Taken', 'NotReadableError');
    return cameraShowing(picture);
  });
  await press('button', 'Scan a pass');
  await screen.findByRole('button', {name: 'Type the code instead'}, {timeout: 40_000});
  expect(screen.getByRole('alert').textContent).toMatch(/^The camera does not open/);
  isTaken = false;
  await expect.poll(() => route()?.name).toBe('Door');
});

test('an officer who opens another page while a pass is checked comes back to the door', async () => {
  const picture = await pictureOfQrCode(practice().world.events[0]!.delegates[0]!.token);
  const {world, trouble, navigation, route} = await openDoor();
  restoreCamera = replaceCamera(() => cameraShowing(picture));
  trouble('slow', {path: '/api/events/org', times: 9, seconds: 2});
  await press('button', 'Scan a pass');
  await screen.findByText('Checking…', undefined, {timeout: 40_000});
  navigation.navigate('EventsList');
  await expect.poll(() => world.doorScans).toHaveLength(1);
  await new Promise(resolve => setTimeout(resolve, 300));
  expect(route()?.name).toBe('EventsList');
  navigation.goBack();
  await expect.poll(() => route()?.name).toBe('Door');
});

test('an officer who leaves the scanner while a pass is checked doesn’t find "Let them in" for the person before', async () => {
  const picture = await pictureOfQrCode(practice().world.events[0]!.delegates[0]!.token);
  const {delegates, trouble, navigation} = await openDoor();
  restoreCamera = replaceCamera(() => cameraShowing(picture));
  await userEvent.type(await field('Door code'), `${delegates[1]!.doorCode}{Enter}`);
  await says('Let them in');
  trouble('slow', {path: '/api/events/org', times: 9, seconds: 3});
  await press('button', 'Scan a pass');
  await screen.findByText('Checking…', undefined, {timeout: 40_000});
  navigation.goBack();
  await waitFor(() => expect(screen.queryByText('Checking…')).toBeNull());
  expect(screen.queryByText('Let them in')).toBeNull();
  await says('Not a valid pass');
});

test('a code typed while another one is being checked stays in the field', async () => {
  const {delegates, trouble} = await openDoor();
  await says('0 / 5');
  trouble('slow', {path: '/api/events', seconds: 2, times: 1});
  const code = await field('Door code');
  await userEvent.type(code, `${delegates[1]!.doorCode}{Enter}`);
  await userEvent.fill(code, delegates[2]!.doorCode);
  await says('Let them in');
  expect(code).toHaveProperty('value', delegates[2]!.doorCode);
});

test('"Let them in" for one person stays until the next code is checked, even if that code is too short', async () => {
  const {delegates, trouble} = await openDoor();
  const code = await field('Door code');
  await userEvent.type(code, `${delegates[1]!.doorCode}{Enter}`);
  await says('Let them in');
  await userEvent.keyboard('{Enter}');
  await userEvent.type(code, 'AAAA');
  await says('Let them in');
  await userEvent.keyboard('{Enter}');
  expect(screen.queryByText('Let them in')).toBeNull();

  await userEvent.fill(code, delegates[2]!.doorCode);
  await userEvent.keyboard('{Enter}');
  await says('Let them in');
  trouble('slow', {path: '/api/events', seconds: 1, times: 1});
  await userEvent.fill(code, 'AAAA-AAAA');
  await userEvent.keyboard('{Enter}');
  expect(screen.queryByText('Let them in')).toBeNull();
  await says('Not a valid pass');
});

test('without signal a typed code is saved, and shown as saved until it is sent', async () => {
  const {delegates, trouble, endTrouble} = await openDoor();
  await says('0 / 5');
  trouble('cut', {times: 999});
  await userEvent.type(await field('Door code'), `${delegates[1]!.doorCode.toLowerCase()}{Enter}`);
  await says('Saved on phone');
  await says('1 saved on phone');
  await says('No signal');
  await waitFor(() => expect(screen.getByLabelText('Door code')).toHaveProperty('value', ''));
  endTrouble();
  window.dispatchEvent(new Event('online'));
  await waitFor(() => expect(delegates[1]!.accreditedAt).not.toBeNull());
  await waitFor(() => expect(screen.queryByText('1 saved on phone')).toBeNull());
  await waitFor(() => expect(screen.queryByText('No signal')).toBeNull());
  // The answer stays on the page, because the delegate is still waiting.
  await says('Saved on phone');
});

test('an answer that comes while the officer is on another page is shown once, when she returns', async () => {
  const {delegates, trouble, navigation, event} = await openDoor();
  await says('0 / 5');
  trouble('slow', {path: `/api/events/org/${event.organizationId}/${event.id}/accredit`, seconds: 0.5});
  await userEvent.type(await field('Door code'), `${delegates[2]!.doorCode}{Enter}`);
  navigation.navigate('DoorList');
  await waitFor(() => expect(delegates[2]!.accreditedAt).not.toBeNull());
  await says('Accredit');
  expect(screen.queryByText('Let them in')).toBeNull();
  navigation.goBack();
  await says('Let them in');

  navigation.navigate('DoorList');
  navigation.goBack();
  cleanup();
  openScreen('Door', {eventId: event.id, title: event.title});
  await says('1 / 5');
  expect(screen.queryByText('Let them in')).toBeNull();
});

test('an answer that came while the phone was locked is given again if the app was ended before anybody saw it', async () => {
  const {delegates, trouble, event} = await openDoor();
  await says('0 / 5');
  trouble('slow', {path: `/api/events/org/${event.organizationId}/${event.id}/accredit`, seconds: 0.5});
  await userEvent.type(await field('Door code'), `${delegates[2]!.doorCode}{Enter}`);
  const visibility = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  document.dispatchEvent(new Event('visibilitychange'));
  await says('Let them in');
  cleanup();
  forgetDoorsInMemory();
  visibility.mockRestore();

  openScreen('Door', {eventId: event.id, title: event.title});
  await userEvent.type(await field('Door code'), `${delegates[2]!.doorCode}{Enter}`);
  await says('Let them in');
});

test('a closed door is marked as closed, in the list and on its own page', async () => {
  const server = practice();
  await server.signInAs('nekesa');
  server.world.events[0]!.isDoorOpen = false;
  openScreen('DoorList');
  await press('button', /^National delegates.*Closed$/);
  await says('Door closed');
});

test('the door’s count isn’t loaded while the phone is locked, but at once when it is unlocked', async () => {
  vi.useFakeTimers({toFake: ['setInterval', 'clearInterval']});
  const {event, world} = await openDoor();
  await says('0 / 5');
  const countRequests = () => world.requests.filter(({path}) => path.endsWith('/accreditation')).length;
  const before = countRequests();
  const visibility = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  document.dispatchEvent(new Event('visibilitychange'));
  vi.advanceTimersByTime(60_000);
  event.delegates[0]!.accreditedAt = new Date().toISOString();
  visibility.mockRestore();
  document.dispatchEvent(new Event('visibilitychange'));
  await says('1 / 5');
  expect(countRequests()).toBe(before + 1);
});

test('a member who is no longer an officer doesn’t see "Accredit" in the settings', async () => {
  const server = practice();
  const {profile} = await server.signInAs('nekesa');
  openScreen('SettingsMain');
  await screen.findByRole('button', {name: /^Accredit/});
  profile.role = 'MEMBER';
  document.dispatchEvent(new Event('visibilitychange'));
  await waitFor(() => expect(screen.queryByRole('button', {name: /^Accredit/})).toBeNull());

  // The row stays hidden when the connection breaks.
  server.trouble('cut', {path: '/api/events', times: 99});
  document.dispatchEvent(new Event('visibilitychange'));
  await new Promise(resolve => setTimeout(resolve, 300));
  expect(screen.queryByRole('button', {name: /^Accredit/})).toBeNull();
});
