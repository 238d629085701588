import {screen, waitFor} from '@testing-library/react';
import {expect, test} from 'vitest';
import {practice} from '../../../server/testing';
import {openScreen, says} from '../../app/testing';
import {readBiometricRecords} from './biometricRecords';

test('only elections in which the member voted are counted, and after a failure no number is shown', async () => {
  const server = practice();
  await server.signInAs('amina');
  const voted = server.world.elections[0]!;
  server.world.elections = [
    voted,
    {...voted, id: 'off-roll'},
    {...voted, id: 'to-come', status: 'PUBLISHED'},
  ];
  server.trouble('503', {path: '/api/voting/off-roll'});
  openScreen('PersonalInfo');
  const row = (await says('Ballots cast')).parentElement!;
  await waitFor(() => expect(row.textContent).toBe('Ballots castNot known just now'));

  server.trouble('403', {path: '/api/voting/off-roll'});
  // As if the member had come back to the app.
  document.dispatchEvent(new Event('visibilitychange'));
  await waitFor(() => expect(row.textContent).toBe('Ballots cast1'));
  expect(server.requestsTo('/api/voting/to-come/status')).toEqual([]);
});

test('if one of the biometric records can’t be read, the other still is', async () => {
  const server = practice();
  await server.signInAs('amina');
  server.trouble('503', {path: '/api/biometric/enrollment-status'});
  expect(await readBiometricRecords()).toEqual({fingerprints: null, faceEnrolled: true});
});

test('the profile has no row for a face and fingerprints that the organisation doesn’t use', async () => {
  const server = practice();
  await server.signInAs('amina');
  server.trouble('403', {path: '/api/biometric', times: Infinity});
  openScreen('PersonalInfo');
  await says('Identity check');
  await waitFor(() => expect(screen.queryByText(/^(Face for re-checks|Fingerprints)$/)).toBeNull());
});
