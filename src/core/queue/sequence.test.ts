import {expect, test} from 'vitest';
import type {QueueEntry, QueueJob} from './QueueJob';
import {isItsTurn, MAX_TRIES} from './sequence';

const message = (id: string, attempts: number, after?: QueueJob['after']) =>
  ({job: {id, attempts, after, sequence: 'a conversation', status: 'failed'}}) as QueueEntry;
const photo = (id: string, attempts: number) => ({job: {id, attempts}}) as QueueEntry;

test.each([
  ['may pass a message that keeps failing', true, [message('one', MAX_TRIES)]],
  ['waits for a message that has failed only a few times', false, [message('one', MAX_TRIES - 1)]],
  ['may pass several that keep failing', true, [message('one', MAX_TRIES), message('two', MAX_TRIES)]],
  [
    'waits for one that wasn’t tried yet, even if the photo of the message in between keeps failing',
    false,
    [message('one', 0), photo('photo', MAX_TRIES), message('two', 0, {jobId: 'photo', idPath: 'file.id'})],
  ],
])('the next message of a conversation %s', (_, expected, ahead) => {
  const next = message('next', 0);
  expect(isItsTurn(next, [...ahead, next])).toBe(expected);
});
