import {screen} from '@testing-library/react';
import {PermissionsAndroid} from 'react-native';
import {expect, test, vi} from 'vitest';
import {practice} from '../../../../server/testing';
import {openScreen, press, says} from '../../../app/testing';
import {listMyJobs} from '../../../core/queue/jobQueue';
import {AsyncStorage} from '../../../platform/AsyncStorage';
import {agent, postingId, returnToApp} from '../testing';
import {LOCATION_EXPLAINED_KEY} from './locationExplanationReaders';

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

test('on a phone that forgets her yes, an agent’s check-ins carry her location until she refuses', async () => {
  const server = practice();
  await server.signInAs('amina');
  await agent().load();
  await AsyncStorage.removeItem(LOCATION_EXPLAINED_KEY);
  vi.spyOn(PermissionsAndroid, 'check').mockResolvedValue(false);
  const locate = vi.spyOn(navigator.geolocation, 'getCurrentPosition');
  locate.mockImplementation(found =>
    found({coords: {latitude: -1.26, longitude: 36.74}} as GeolocationPosition),
  );
  openScreen('AgentCheckIn');
  await press('button', 'Continue');
  const checkIn = async (name: RegExp, fields: object) => {
    await press('button', name);
    await expect.poll(() => listMyJobs('mon.checkin')[0]?.fields).toMatchObject(fields);
  };
  await checkIn(/^Opened/, {kind: 'OPENED', lat: -1.26});
  locate.mockImplementation((_, failed) => failed?.({code: 1} as GeolocationPositionError));
  await checkIn(/^Closed/, {kind: 'CLOSED', lat: null});
  locate.mockClear();
  await checkIn(/^Left/, {kind: 'LEFT', lat: null});
  expect(locate).not.toHaveBeenCalled();
});
