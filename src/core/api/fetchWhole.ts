import {mustHavePlace} from '../../platform/OneWindow';
import {BODILESS, postTelling} from '../../platform/upload';
import {API_BASE_URL} from '../build/config';
import {hearTime} from '../clock';

/** The answer didn't arrive, whole, in the time allowed. */
export class TimedOut extends Error {}

/** Gives up what has been still for so long; each call of `moved` begins the time anew, or another one. */
export async function unlessStill<Answer>(
  stillMs: number | undefined,
  send: (signal: AbortSignal, moved: (stillMs?: number) => void) => Promise<Answer>,
): Promise<Answer> {
  const abort = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const moved = (nextMs = stillMs) => {
    clearTimeout(timer);
    if (nextMs !== undefined) timer = setTimeout(() => abort.abort(), nextMs);
  };
  moved();
  try {
    mustHavePlace();
    return await send(abort.signal, moved);
  } catch (error) {
    throw abort.signal.aborted ? new TimedOut() : error;
  } finally {
    clearTimeout(timer);
  }
}

/**
 * A fetch whose time-out covers the reading of the body too: an answer that stalls half-way would
 * otherwise hang its caller, and everybody who waits for that one, for good.
 */
export const fetchWhole = (url: string, request: RequestInit, timeoutMs?: number): Promise<Response> =>
  unlessStill(timeoutMs, async (signal, moved) => {
    const askedAt = Date.now();
    // Not with `cache`: browsers would ask another address for leave before each request.
    const answer = await fetch(url, {...request, signal});
    if (url.startsWith(API_BASE_URL)) hearTime(answer.headers.get('Date'), askedAt);
    // A long answer may take as long as it needs on a weak line.
    const told = new TransformStream({
      transform: (part, out) => {
        moved();
        out.enqueue(part);
      },
    });
    const body = await new Response(answer.body?.pipeThrough(told)).arrayBuffer();
    const {status, statusText, headers} = answer;
    return new Response(BODILESS.includes(status) ? null : body, {status, statusText, headers});
  });

/** As much as phones take over at once, and how slowly it leaves them on a crowded cell. */
const MOST_TAKEN_OVER = 512 * 1024;
const BYTES_PER_MS = 4;

/** The bytes of all uploads under way: on one line each waits for the others too. */
let underWay = 0;

const sizeOf = (form: FormData) =>
  [...form.values()].reduce((size, part) => size + (part instanceof Blob ? part.size : 0), 0);

/**
 * A file may take as long as it needs on a weak line: only one that no longer moves is given up. Browsers tell nothing
 * of what the phone has taken over until the answer comes. So once anything has gone out, that has its time as well,
 * until an answer begins: given up, it would go out all the same, beside the next try.
 */
export async function uploadWhole(
  url: string,
  form: {headers?: Record<string, string>; body: FormData},
  stillMs: number,
) {
  const size = sizeOf(form.body);
  underWay += size;
  const takenOverMs = () => Math.min(underWay, MOST_TAKEN_OVER) / BYTES_PER_MS;
  try {
    return await unlessStill(stillMs, (signal, moved) =>
      postTelling(url, form, signal, way => moved(way === 'there' ? stillMs + takenOverMs() : stillMs)),
    );
  } finally {
    underWay -= size;
  }
}
