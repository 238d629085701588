import {cleanup, screen} from '@testing-library/react';
import {afterEach, expect, test} from 'vitest';
import {userEvent} from 'vitest/browser';
import {practice} from '../../server/testing';
import {field, openApp, press, says} from '../app/testing';
import {readDataRequest, statusLine} from './myData/dataRequests';

afterEach(cleanup);

test('consent that could not be read is not taken for none; withdrawn consent is', async () => {
  const server = practice();
  const amina = await server.signInAs('amina');
  openApp();
  await press('tab', 'Profile');
  // The app itself asks once when it starts.
  await expect.poll(() => server.requestsTo('/api/users/me/consent')).toHaveLength(1);
  server.trouble('503', {path: '/api/users/me/consent'});
  await press('button', /^My data/);
  await says('This could not be read');
  expect(screen.queryByText('Nothing agreed')).toBeNull();
  await press('button', /^This could not be read/);
  await press('button', /^Withdraw consent, Agreed 11 Feb 2026/);
  await press('button', 'Withdraw');
  await says('Your consent is withdrawn.');
  await press('button', 'OK');
  await says('Nothing agreed');
  expect(server.world.consents.byMember[amina.profile.id]).toBeUndefined();
});

test('a purpose that the member did not agree to says so', async () => {
  const {world, signInAs} = practice();
  const {profile} = await signInAs('amina');
  const consent = world.consents.byMember[profile.id]!;
  consent.purposes = consent.purposes.filter(key => key !== 'organisation_messages');
  openApp();
  await press('tab', 'Profile');
  await press('button', /^My data/);
  await says(/^Not agreed · News and alerts/);
});

test('a request goes to the organisation with its details, and its answer comes back', async () => {
  const server = practice();
  await server.signInAs('amina');
  openApp();
  await press('tab', 'Profile');
  await press('button', /^My data/);
  await userEvent.type(await field('Details (optional)'), ' My ward is Kangemi. ');
  await press('button', /^Correct my data/);
  await press('button', 'Send');
  await says('Sent. The answer comes here.');
  expect(server.world.dataRequests).toMatchObject([{type: 'CORRECTION', details: 'My ward is Kangemi.'}]);
  await press('button', 'OK');
  await says(/^Received · by /);
  expect(screen.getByLabelText('Details (optional)')).toHaveProperty('value', '');
});

test('a request whose answer was lost is told as sent once the organisation has it', async () => {
  const server = practice();
  await server.signInAs('amina');
  openApp();
  await press('tab', 'Profile');
  await press('button', /^My data/);
  await expect.poll(() => server.requestsTo('/api/privacy/me/requests')[0]?.status).toBe(200);
  server.trouble('lost', {path: '/api/privacy/me/requests'});
  await press('button', /^Correct my data/);
  await press('button', 'Send');
  await says('Sent. The answer comes here.');
  expect(server.world.dataRequests).toHaveLength(1);
  await press('button', 'OK');
});

const clock = {dueAt: '2026-03-05T08:00:00Z'};
test.each([
  [{status: 'IN_PROGRESS', clock}, 'Being handled · by 5 Mar 2026'],
  [{status: 'IN_PROGRESS', clock, letter: 'Done.'}, 'Being handled'],
  [{status: 'ESCALATED'}, 'ESCALATED'],
])('the request %j reads "%s"', (answer, line) => expect(statusLine(readDataRequest(answer))).toBe(line));

test('a withdrawal whose answer was lost is told as done once the organisation has it on record', async () => {
  const server = practice();
  await server.signInAs('amina');
  openApp();
  await press('tab', 'Profile');
  server.trouble('503', {path: '/api/privacy/me/requests'});
  await press('button', /^My data/);
  await press('button', /^These could not be read/);
  await expect.poll(() => screen.queryByText('These could not be read')).toBeNull();
  server.trouble('lost', {path: '/api/users/me/consent/withdraw'});
  await press('button', /^Withdraw consent/);
  await press('button', 'Withdraw');
  await says('Your consent is withdrawn.');
  await says('Nothing agreed');
  expect(screen.queryByText(/^No answer came/)).toBeNull();
});
