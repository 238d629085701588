import {expect, test} from 'vitest';
import {practice} from '../../../server/testing';
import {asList} from '../readers';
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
