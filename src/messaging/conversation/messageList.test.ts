import {expect, test} from 'vitest';
import {type ChatMessage, readMessage} from '../records';
import {
  lastFromOthers,
  type MessageList,
  NO_MESSAGES,
  PAGE_SIZE,
  withEarlierPage,
  withEvent,
  withMessage,
  withNewestPage,
} from './messageList';

const at = (minute: number) => new Date(Date.UTC(2026, 8, 1, 8, minute)).toISOString();
const message = (minute: number, more: Partial<ChatMessage> = {}): ChatMessage => ({
  ...readMessage({id: `m${minute}`, conversationId: 'c', body: `${minute}`, createdAt: at(minute)})!,
  ...more,
});
const page = (from: number, to: number) =>
  Array.from({length: to - from + 1}, (_, index) => message(from + index));
const shown = ({messages, hasEarlier}: MessageList) => ({
  first: messages[0]?.body,
  last: messages.at(-1)?.body,
  count: messages.length,
  hasEarlier,
});
const created = (payload: unknown, type = 'chat.message.created') => ({
  type,
  channel: 'chat:c',
  at: at(0),
  payload,
});

test('when more messages came than a page holds, all of them can still be loaded', () => {
  let list = withNewestPage(NO_MESSAGES, page(1, 50), 0);
  expect(shown(list)).toEqual({first: '1', last: '50', count: 50, hasEarlier: true});
  // A live update brings the newest message before the page does. Those in between are still missing.
  list = withEvent(list, created(message(170)), 'c', 1);
  list = withNewestPage(list, page(121, 170), 2);
  expect(shown(list)).toEqual({first: '121', last: '170', count: 50, hasEarlier: true});
  list = withEarlierPage(list, page(71, 120), at(121), 3);
  list = withEarlierPage(list, page(41, 70), at(71), 4);
  expect(shown(list)).toEqual({first: '41', last: '170', count: 130, hasEarlier: false});
});

test('a page that overlaps the known messages is added to them, and earlier ones are offered only if there are any', () => {
  let list = withNewestPage(NO_MESSAGES, page(1, 49), 0);
  expect(shown(list).hasEarlier).toBe(false);
  list = withNewestPage(list, page(3, 52), 1);
  expect(shown(list)).toEqual({first: '1', last: '52', count: 52, hasEarlier: false});
});

test('an earlier page that was requested before the list was replaced is ignored, because it would leave a gap', () => {
  const before = withNewestPage(NO_MESSAGES, page(51, 100), 0);
  const replaced = withNewestPage(before, page(201, 250), 1);
  expect(withEarlierPage(replaced, page(1, 50), at(51), 0)).toBe(replaced);
});

test('a load doesn’t undo a change that was made after it began', () => {
  const list = withMessage(withNewestPage(NO_MESSAGES, page(1, 3), 0), message(2, {deleted: true}), 5);
  expect(withNewestPage(list, page(1, 3), 4).messages[1]!.deleted).toBe(true);
  expect(withNewestPage(list, page(1, 3), 6).messages[1]!.deleted).toBe(false);
});

test('a deleted message stays deleted when the news that it was written comes late or again', () => {
  const deleted = message(2, {deleted: true});
  let list = withNewestPage(NO_MESSAGES, page(1, 2), 0);
  list = withEvent(list, created(deleted, 'chat.message.updated'), 'c', 1);
  list = withEvent(list, created(message(2)), 'c', 2);
  expect(list.messages[1]!.deleted).toBe(true);
  // The news comes while the page is being loaded.
  list = withEvent(NO_MESSAGES, created(message(2)), 'c', 4);
  list = withNewestPage(list, [deleted], 3);
  expect(list.messages[0]!.deleted).toBe(true);
});

test.each([
  ['about another conversation', created(message(9, {conversationId: 'other'}))],
  ['without a message', created({id: 7})],
  ['about a changed message that isn’t loaded', created(message(99), 'chat.message.updated')],
  ['of another kind', created(message(9), 'chat.read')],
])('a live update %s doesn’t change the list', (_, event) => {
  const list = withNewestPage(NO_MESSAGES, page(1, PAGE_SIZE), 0);
  expect(withEvent(list, event, 'c', 1)).toBe(list);
});

test('the newest message of others is the one to mark as read', () => {
  expect(lastFromOthers([message(1), message(2), message(3, {mine: true})])?.id).toBe('m2');
  expect(lastFromOthers([message(3, {mine: true})])).toBeUndefined();
});
