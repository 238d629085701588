import {screen} from '@testing-library/react';
import {expect, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import {openScreen, press, says} from '../../app/testing';
import {apiClient} from '../../core/api/apiClient';

test('a member under review is never told to do her steps, even if her attempts can’t be read', async () => {
  const server = practice();
  await server.signInAs('chebet');
  const read = apiClient.getVerificationSessions;
  const responses = [Promise.withResolvers<void>(), Promise.withResolvers<void>()];
  let requestCount = 0;
  vi.spyOn(apiClient, 'getVerificationSessions').mockImplementation(async options => {
    await responses[requestCount++]!.promise;
    return read(options);
  });
  const expectNoClaims = () => expect(screen.queryByText(/steps done|Not yet|Finish your/)).toBeNull();

  openScreen('VerificationStatus');
  await says('Reading your status');
  expectNoClaims();
  responses[0]!.reject(new Error('No connection'));
  await says('Status not known');
  expectNoClaims();
  await press('button', 'Retry');
  await expect.poll(() => requestCount).toBe(2);
  await says('Status not known');
  screen.getByText("Couldn't load your verification");
  expectNoClaims();
  responses[1]!.resolve();
  await says('Sent · checks finished');
});

test('a member who was rejected still reads this if the organisation has switched off the identity steps', async () => {
  const server = practice();
  await server.signInAs('daudi');
  server.trouble('403', {path: '/api/verification', times: Infinity});
  openScreen('VerificationStatus');
  await says(/^Your organisation has not switched this on/);
  screen.getByText('Not approved');
  expect(screen.queryByRole('button', {name: 'Capture again'})).toBeNull();
});
