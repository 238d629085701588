import {assertActiveWindow} from '../../platform/OneWindow';
import {NULL_BODY_STATUSES, postWithProgress} from '../../platform/upload';
import {API_BASE_URL} from '../build/config';
import {syncClock} from '../clock';

/** Thrown when a request has made no progress for the time allowed. */
export class TimedOut extends Error {}

/** Aborts `send` after `stallMs` without progress. `onProgress` restarts the timer, if needed with another time. */
export async function abortWhenStalled<Answer>(
  stallMs: number | undefined,
  send: (signal: AbortSignal, onProgress: (stallMs?: number) => void) => Promise<Answer>,
): Promise<Answer> {
  const abort = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const onProgress = (nextMs = stallMs) => {
    clearTimeout(timer);
    if (nextMs !== undefined) timer = setTimeout(() => abort.abort(), nextMs);
  };
  onProgress();
  try {
    assertActiveWindow();
    return await send(abort.signal, onProgress);
  } catch (error) {
    throw abort.signal.aborted ? new TimedOut() : error;
  } finally {
    clearTimeout(timer);
  }
}

/**
 * A `fetch` whose timeout also covers the body: a response that stalls half-way would otherwise keep its caller
 * waiting for ever.
 */
export const fetchWhole = (url: string, request: RequestInit, timeoutMs?: number): Promise<Response> =>
  abortWhenStalled(timeoutMs, async (signal, onProgress) => {
    const askedAt = Date.now();
    // Don't set `cache` here: on another origin, browsers would send a CORS preflight before every request.
    const answer = await fetch(url, {...request, signal});
    if (url.startsWith(API_BASE_URL)) syncClock(answer.headers.get('Date'), askedAt);
    // Each part restarts the timeout, so a long response may take its time on a weak connection.
    const tracked = new TransformStream({
      transform: (part, out) => {
        onProgress();
        out.enqueue(part);
      },
    });
    const body = await new Response(answer.body?.pipeThrough(tracked)).arrayBuffer();
    const {status, statusText, headers} = answer;
    return new Response(NULL_BODY_STATUSES.includes(status) ? null : body, {status, statusText, headers});
  });

/** How much data phones buffer at once, and how slowly it leaves them on a crowded mobile network. */
const BUFFER_BYTES = 512 * 1024;
const BYTES_PER_MS = 4;

/** The bytes of all uploads under way: on one connection, each waits for the others too. */
let bytesUnderWay = 0;

export const isUploading = () => bytesUnderWay > 0;

const sizeOf = (form: FormData) =>
  [...form.values()].reduce((size, part) => size + (part instanceof Blob ? part.size : 0), 0);

/**
 * Uploads a form, and aborts only when nothing moves any more: on a weak connection a file takes long. Browsers count
 * data as sent once the phone has buffered it, and then report nothing until the response. So the timeout includes the
 * time in which that buffer empties: if the upload were aborted earlier, its data would still go out, beside the retry.
 */
export async function uploadWhole(
  url: string,
  form: {headers?: Record<string, string>; body: FormData},
  stallMs: number,
) {
  const size = sizeOf(form.body);
  bytesUnderWay += size;
  const bufferEmptiesInMs = () => Math.min(bytesUnderWay, BUFFER_BYTES) / BYTES_PER_MS;
  try {
    return await abortWhenStalled(stallMs, (signal, onProgress) =>
      postWithProgress(url, form, signal, direction =>
        onProgress(direction === 'sent' ? stallMs + bufferEmptiesInMs() : stallMs),
      ),
    );
  } finally {
    bytesUnderWay -= size;
  }
}
