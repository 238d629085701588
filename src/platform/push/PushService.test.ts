import {expect, test} from 'vitest';
import {readMessage} from './PushService';

test.each([
  ['{"notification": {"title": 7, "body": "Vote now"}, "data": {"screen": "chat"}}', 'Vote now', 'chat'],
  ['{"notification": "Vote now", "data": "chat"}', undefined, undefined],
  ['null', undefined, undefined],
])('readMessage takes only valid fields from %s', (sent, body, screen) => {
  const {notification, data} = readMessage(sent);
  expect([notification?.title, notification?.body, data?.screen]).toEqual([undefined, body, screen]);
});
