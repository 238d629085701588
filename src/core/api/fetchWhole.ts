import {mustHavePlace} from '../../platform/OneWindow';
import {hearTime} from '../clock';

/** Statuses whose answers may carry no body. */
const BODILESS = [101, 204, 205, 304];

/** The answer didn't arrive, whole, in the time allowed. */
export class TimedOut extends Error {}

/**
 * A fetch whose time-out covers the reading of the body too: an answer that stalls half-way would
 * otherwise hang its caller, and everybody who waits for that one, for good.
 */
export async function fetchWhole(url: string, request: RequestInit, timeoutMs?: number): Promise<Response> {
  const abort = new AbortController();
  let late = false;
  const timer =
    timeoutMs === undefined
      ? undefined
      : setTimeout(() => {
          late = true;
          abort.abort();
        }, timeoutMs);
  const askedAt = Date.now();
  try {
    mustHavePlace();
    const answer = await fetch(url, {...request, signal: abort.signal});
    hearTime(answer.headers.get('Date'), askedAt);
    const body = await answer.arrayBuffer();
    const {status, statusText, headers} = answer;
    return new Response(BODILESS.includes(status) ? null : body, {status, statusText, headers});
  } catch (error) {
    throw late ? new TimedOut() : error;
  } finally {
    clearTimeout(timer);
  }
}
