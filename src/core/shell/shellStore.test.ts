import {expect, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import '../../app/features';
import {useShellStore} from './shellStore';

const shell = () => useShellStore.getState();

test('the unread count is requested at most every 20 seconds, and stays if no response comes', async () => {
  const server = practice();
  await server.signInAs('amina');
  const countRequests = () => server.requestsTo('/api/chat/unread').length;
  await shell().refreshUnread();
  await shell().refreshUnread();
  expect(countRequests()).toBe(1);
  expect(shell().unread).toBe(0);

  shell().setUnread(3);
  server.trouble('cut', {path: '/api', times: 2});
  vi.useFakeTimers({toFake: ['Date'], now: Date.now() + 21_000});
  await shell().refreshUnread();
  expect(countRequests()).toBe(2);
  expect(shell().unread).toBe(3);

  vi.setSystemTime(Date.now() - 3_600_000);
  await shell().refreshUnread();
  expect(countRequests()).toBe(3);
});

test.each([
  ['403', false],
  ['503', true],
  ['cut', true],
] as const)('after the response "%s" the member can still give: %s', async (kind, stays) => {
  const server = practice();
  await server.signInAs('amina');
  useShellStore.setState({givingOn: true});
  server.trouble(kind, {path: '/api/fundraising'});
  await shell().refreshGiving();
  expect(shell().givingOn).toBe(stays);
});
