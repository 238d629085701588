import {PermissionsAndroid} from 'react-native';
import {beforeEach, expect, test, vi} from 'vitest';
import {practice} from '../../server/testing';
import {getLocation, requestLocationPermission} from './location';

const find = (found: PositionCallback) =>
  found({coords: {latitude: -1.26, longitude: 36.74}} as GeolocationPosition);
beforeEach(() => {
  vi.spyOn(navigator.geolocation, 'getCurrentPosition').mockImplementation(find);
});

test('a late refusal counts for the member who was asked, not for the one who is signed in by then', async () => {
  const server = practice();
  vi.spyOn(PermissionsAndroid, 'check').mockResolvedValue(false);
  for (const member of ['omondi', 'amina'] as const) {
    await server.signInAs(member);
    await requestLocationPermission();
  }
  let refuse: PositionErrorCallback | null | undefined;
  const locate = vi.spyOn(navigator.geolocation, 'getCurrentPosition').mockImplementation((_, failed) => {
    refuse = failed;
  });
  void getLocation();
  await expect.poll(() => refuse).toBeTruthy();
  await server.signInAs('omondi');
  refuse!({code: 1} as GeolocationPositionError);
  locate.mockImplementation(find);
  expect(await getLocation()).toMatchObject({lat: -1.26});
});

test('a member who allows the location after all is located after a restart, too', async () => {
  await practice().signInAs('amina');
  const check = vi.spyOn(PermissionsAndroid, 'check').mockResolvedValue(true);
  vi.spyOn(navigator.geolocation, 'getCurrentPosition').mockImplementationOnce((_, failed) =>
    failed?.({code: 1} as GeolocationPositionError),
  );
  expect(await getLocation()).toBeNull();
  await getLocation();
  // The restarted browser has forgotten her yes.
  check.mockResolvedValue(false);
  expect(await getLocation()).toMatchObject({lat: -1.26});
});
