import {backoffDelay} from '../../platform/backoff';
import {ApiError, sessionEndedError} from '../api/ApiError';
import {apiClient} from '../api/apiClient';
import {isFinalRefusal} from '../api/finalRefusal';
import {type FilePart, multipart} from '../api/multipart';
import {now} from '../clock';
import {sessionNumber} from '../session/session';
import {wentUnsigned} from '../signing/appKey';
import {patchJob, type QueueEntry, type QueueFile} from './QueueJob';

const BACKOFF_START_MS = 5000;
const BACKOFF_MAX_MS = 300_000;
/** The longest time for which a job is put off. */
export const MAX_WAIT_MS = 1.2 * BACKOFF_MAX_MS;
/** A signed job is given up after this many refused signatures. */
const MAX_SIGNATURE_REFUSALS = 5;

/** Makes form fields of a job's fields. A form holds only text, so records and lists become JSON, and null is left out. */
export function stringFields(fields: Record<string, unknown>): Record<string, string> {
  const present = Object.entries(fields).filter(([, value]) => value !== undefined && value !== null);
  return Object.fromEntries(
    present.map(([name, value]) => [name, typeof value === 'object' ? JSON.stringify(value) : String(value)]),
  );
}

function fileParts(files: QueueFile[]) {
  const parts: Record<string, FilePart[]> = {};
  for (const {field, ...file} of files) parts[field] = [...(parts[field] ?? []), file];
  return parts;
}

/** Sends a job, unless the session in which it was picked has ended: it would go out under another member's name. */
export async function sendJob({job, idempotencyKey}: QueueEntry, session: number): Promise<unknown> {
  const {path, signed, files} = job;
  const fields = stringFields(job.fields);
  const form = files.length > 0 && (await multipart({...fields, ...fileParts(files)}));
  if (session !== sessionNumber()) throw sessionEndedError();
  if (!form) return apiClient.call('POST', path, job.fields, {sign: signed, idempotencyKey});
  const digestSpec = {fields, files: files.map(({field, uri}) => ({fieldname: field, uri}))};
  return apiClient.uploadFile(path, form, signed ? digestSpec : undefined, idempotencyKey);
}

export const markReceived = (entry: QueueEntry, answer: unknown): QueueEntry => ({
  ...patchJob(entry, {status: 'received', response: answer ?? null, error: null}),
  receivedAt: now(),
});

/** Returns a job's entry after a failed send: to be tried again later, or given up if the server would refuse it again. */
export function markFailed(entry: QueueEntry, error: unknown): QueueEntry {
  const message = (error instanceof Error && error.message) || 'Could not send. It will try again.';
  const failed = patchJob(entry, {status: 'failed', error: message});
  const later = {
    ...failed,
    nextAt: now() + backoffDelay(entry.job.attempts, BACKOFF_START_MS, BACKOFF_MAX_MS),
  };

  if (entry.job.signed && refusesSignature(error)) {
    // The request went out unsigned, for lack of a key, a nonce or a connection. No signature was refused.
    if (wentUnsigned(entry.job.path)) return later;
    const signRefusals = (entry.signRefusals ?? 0) + 1;
    if (signRefusals < MAX_SIGNATURE_REFUSALS) return {...later, signRefusals};
  }
  return isFinalRefusal(error) ? patchJob(failed, {rejected: true}) : later;
}

const refusesSignature = (error: unknown) =>
  error instanceof ApiError &&
  error.status === 403 &&
  (error.code === 'identity_app_only' || error.code === 'app_signature_invalid');
