import {expect, test} from 'vitest';
import {ApiError} from '../api/ApiError';
import type {QueueEntry} from './QueueJob';
import {markFailed} from './sendJob';

const entry = (signed: boolean, signRefusals?: number): QueueEntry => ({
  job: {
    id: 'job_1_a',
    kind: 'test',
    method: 'POST',
    path: '/reports',
    fields: {},
    files: [],
    signed,
    label: '',
    meta: {},
    status: 'sending',
    attempts: 3,
    createdAt: '2026-09-01T08:00:00.000Z',
    lastAttemptAt: null,
    response: null,
    error: null,
    rejected: false,
  },
  userId: 'amina',
  idempotencyKey: 'key',
  nextAt: 0,
  receivedAt: null,
  dir: null,
  signRefusals,
});
const answer = (status: number, code: string | null = null) =>
  new ApiError('Said by the server.', status, code);

test.each([
  ['no answer', entry(false), answer(0, 'network')],
  ['an expired token', entry(false), answer(401)],
  ['a timeout', entry(false), answer(408)],
  ['too many requests', entry(false), answer(429)],
  ['a server error', entry(false), answer(500)],
  ['an unexpected error', entry(false), new TypeError()],
  ['the fourth refused signature', entry(true, 3), answer(403, 'app_signature_invalid')],
])('after %s the job is tried again', (_, before, error) => {
  const {job, nextAt} = markFailed(before, error);
  expect(job).toMatchObject({status: 'failed', rejected: false});
  expect(job.error).toBe(error.message || 'Could not send. It will try again.');
  // The wait after the third try is 20 seconds, give or take a fifth.
  expect((nextAt - Date.now()) / 1000).toBeGreaterThan(15.5);
  expect((nextAt - Date.now()) / 1000).toBeLessThan(24.5);
});

test.each([
  ['400', entry(false), answer(400)],
  ['403', entry(true), answer(403, 'forbidden')],
  ['404', entry(false), answer(404)],
  ['409', entry(false), answer(409)],
  ['422', entry(false), answer(422)],
  ['the fifth refused signature', entry(true, 4), answer(403, 'app_signature_invalid')],
  ['a refused signature of a job that isn’t signed', entry(false), answer(403, 'identity_app_only')],
])('after %s the job is never sent again', (_, before, error) => {
  expect(markFailed(before, error).job).toMatchObject({
    status: 'failed',
    rejected: true,
    error: 'Said by the server.',
  });
});
