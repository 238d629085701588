import {PermissionsAndroid} from 'react-native';
import {expect, test, vi} from 'vitest';
import {practice} from '../../server/testing';
import {getLocation, requestLocationPermission} from './location';

test('a late refusal counts for the member who was asked, not for the one who is signed in by then', async () => {
  const server = practice();
  vi.spyOn(PermissionsAndroid, 'check').mockResolvedValue(false);
  const locate = vi.spyOn(navigator.geolocation, 'getCurrentPosition');
  const find = (found: PositionCallback) =>
    found({coords: {latitude: -1.26, longitude: 36.74}} as GeolocationPosition);
  locate.mockImplementation(find);
  for (const member of ['omondi', 'amina'] as const) {
    await server.signInAs(member);
    await requestLocationPermission();
  }
  let refuse: PositionErrorCallback | null | undefined;
  locate.mockImplementation((_, failed) => {
    refuse = failed;
  });
  void getLocation();
  await expect.poll(() => refuse).toBeTruthy();
  await server.signInAs('omondi');
  refuse!({code: 1} as GeolocationPositionError);
  locate.mockImplementation(find);
  expect(await getLocation()).toMatchObject({lat: -1.26});
});
