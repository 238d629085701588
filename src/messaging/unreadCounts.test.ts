import {expect, test, vi} from 'vitest';
import {practice} from '../../server/testing';
import {apiClient} from '../core/api/apiClient';
import {asChatUnread, fetchUnreadCounts, useChatUnread} from './unreadCounts';

const store = () => useChatUnread.getState();

test('invalid numbers in an unread count are ignored', () => {
  expect(asChatUnread({total: -2, byConversation: {a: 3, b: 0, c: '4'}})).toEqual({
    total: 0,
    byConversation: {a: 3},
  });
  expect(asChatUnread({byConversation: {a: 3}})).toBeUndefined();
});

test('reading a conversation lowers the total, and changes nothing if it had no unread messages', () => {
  store().setChat({total: 5, byConversation: {a: 3, b: 2}});
  store().markConversationRead('a');
  expect(store().chat).toEqual({total: 2, byConversation: {b: 2}});
  const before = store().chat;
  store().markConversationRead('a');
  expect(store().chat).toBe(before);
});

test('unchanged counts keep their object, so that no page renders again', () => {
  // Not "a": the test above has just marked it as read, and it could still count as read here.
  store().setChat({total: 1, byConversation: {c: 1}});
  const before = store().chat;
  store().setChat({total: 1, byConversation: {c: 1}});
  expect(store().chat).toBe(before);
  store().setChat({total: 1, byConversation: {d: 1}});
  expect(store().chat?.byConversation).toEqual({d: 1});
});

test('if only one of chat and support sends its count, the other count keeps its last value', async () => {
  const server = practice();
  await server.signInAs('amina');
  store().setTickets(4);
  server.trouble('503', {path: '/api/support/unread'});
  expect(await fetchUnreadCounts()).toEqual({messages: {mine: 0}, tickets: {mine: null}});
  expect(store()).toMatchObject({chat: {total: 0}, tickets: 4});

  server.trouble('503', {path: '/api/chat/unread'});
  expect(await fetchUnreadCounts()).toEqual({messages: {mine: 0}, tickets: {mine: 0}});
  server.trouble('503', {times: 2});
  await expect(fetchUnreadCounts()).rejects.toMatchObject({status: 503});
});

test('of two simultaneous requests for the counts, the later one decides', async () => {
  await practice().signInAs('amina');
  vi.spyOn(apiClient, 'getSupportUnreadCounts').mockResolvedValue({});
  vi.spyOn(apiClient, 'call').mockResolvedValueOnce({total: 0}).mockResolvedValueOnce({total: 1});
  await Promise.all([fetchUnreadCounts(), fetchUnreadCounts()]);
  expect(store().chat?.total).toBe(1);
});

test('unread counts requested before a conversation was read leave out only that conversation', () => {
  const askedAt = performance.now();
  store().markConversationRead('read');
  store().setChat({total: 3, byConversation: {read: 1, new: 2}}, askedAt);
  expect(store().chat).toEqual({total: 2, byConversation: {new: 2}});
});
