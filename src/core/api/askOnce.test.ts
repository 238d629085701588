import {expect, test} from 'vitest';
import {practice} from '../../../server/testing';
import {asList} from '../readers';
import {turnToMember, turnToOfficer} from '../session/createUntil';
import {apiClient} from './apiClient';

test('after a lost answer the same press brings the answer to the first one, and is not done twice', async () => {
  const server = practice();
  await server.signInAs('amina');
  const ask = () => apiClient.submitDataRequest('ACCESS', 'All of it');
  const made = async () => asList(await apiClient.getMyDataRequests(), 'items');
  const before = (await made()).length;

  server.trouble('lost', {path: '/api/privacy'});
  await expect(ask()).rejects.toMatchObject({status: 0});
  await ask();
  expect(await made()).toHaveLength(before + 1);

  // Once it has been answered, the same words are a new request; two taps at once are one.
  await Promise.all([ask(), ask()]);
  expect(await made()).toHaveLength(before + 2);
});

test('what was undone since can be done again, also when the answer to the first time was lost', async () => {
  const server = practice();
  const amina = await server.signInAs('amina');
  const event = server.world.events[1]!;
  const reply = (method: string) => apiClient.callOnce(method, `/events/me/${event.id}/rsvp`);
  server.trouble('lost', {path: '/api/events'});
  await expect(reply('POST')).rejects.toMatchObject({status: 0});
  await reply('DELETE');
  expect(event.replies).not.toContain(amina.profile.id);
  await reply('POST');
  expect(event.replies).toContain(amina.profile.id);
});

test('an officer who has served a member since still presses for the same request', async () => {
  const server = practice();
  await server.signInAs('muthoni');
  const ask = () => apiClient.submitDataRequest('ACCESS', 'All of it');
  server.trouble('lost', {path: '/api/privacy'});
  await expect(ask()).rejects.toMatchObject({status: 0});
  turnToMember();
  turnToOfficer();
  await ask();
  expect(asList(await apiClient.getMyDataRequests(), 'items')).toHaveLength(1);
});
