import {expect, test} from 'vitest';
import {uploadStatusText} from './shownStatus';
import {summariseUploads} from './summariseUploads';
import type {UploadJob} from './uploadQueue';

const job = (fields: Partial<UploadJob>) =>
  ({key: 'selfie:s1', attempts: 0, maxAttempts: 3, status: 'queued', ...fields}) as UploadJob;

test.each([
  [{}, 'Waiting its turn'],
  [{attempts: 1, notBefore: 10_000 + 2200}, 'The connection dropped. Trying again in 3 s'],
  [{attempts: 1, notBefore: 10_000 + 300}, 'The connection dropped. Trying again in 1 s'],
  [{attempts: 1, notBefore: 9000}, 'Sending…'],
  [{status: 'running', attempts: 2}, 'Sending · try 2 of 3'],
  [{status: 'failed'}, 'Not sent.'],
  [{status: 'failed', error: 'Too large'}, 'Not sent: Too large'],
  [{status: 'done'}, 'Sent to Quillmere'],
] as const)('for the upload %j, the member reads "%s"', (fields, line) => {
  expect(uploadStatusText(job(fields), 10_000)).toBe(line);
});

test('one failed upload makes its whole step count as failed, even while others are being sent', () => {
  const {byStep, busy, failed} = summariseUploads([
    job({key: 'doc-back:s1', status: 'failed'}),
    job({key: 'doc-front:s1', status: 'running'}),
    job({key: 'selfie:s1'}),
  ]);
  expect(byStep).toEqual({document_capture: 'failed', selfie_with_id: 'sending'});
  expect([busy.length, failed.length]).toEqual([2, 1]);
});
