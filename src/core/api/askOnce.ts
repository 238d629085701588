import {tr} from '../../i18n';
import {whoseWork} from '../session/WorkOwner';
import {uuid} from '../uuid';
import {ApiError} from './ApiError';
import {isFinalRefusal} from './finalRefusal';

/** Later, the same press means a new request. */
const SAME_REQUEST_MS = 15 * 60_000;

type Request = [method: string, path: string, body?: unknown];

interface Asked {
  request: Request;
  key: string;
  since: number;
  underWay: Promise<unknown> | null;
}

/** No answer came, so nobody knows whether the server has acted. */
export const isUnanswered = (error: unknown): error is ApiError =>
  error instanceof ApiError && error.status === 0;

const asked = new Map<string, Asked>();

/** What was done by one method and then undone by another, such as a reply, can be done again. */
function forgetOpposites([method, path]: Request) {
  for (const [name, {request, underWay}] of asked) {
    if (!underWay && request[1] === path && request[0] !== method) asked.delete(name);
  }
}

/**
 * After a lost answer nobody knows whether the server has acted. So an unchanged request goes out again with
 * the same `Idempotency-Key`, until a readable answer or a refusal comes: the server then tells what became of the
 * first one. A second tap joins the request that is on its way.
 */
export async function askOnce<Answer>(request: Request, send: (key: string) => Promise<Answer>) {
  const name = JSON.stringify([whoseWork().turn, ...request]);
  const earlier = asked.get(name);
  if (earlier?.underWay) return earlier.underWay as Promise<Answer>;

  const isSame = earlier && performance.now() - earlier.since < SAME_REQUEST_MS;
  const mine: Asked = isSame ? earlier : {request, key: uuid(), since: performance.now(), underWay: null};
  asked.set(name, mine);
  const answer = send(mine.key).catch(error => {
    throw isUnanswered(error) ? new ApiError(tr('common.noAnswer'), 0, error.code) : error;
  });
  mine.underWay = answer;
  try {
    await answer;
    asked.delete(name);
    forgetOpposites(request);
  } catch (error) {
    if (isFinalRefusal(error)) asked.delete(name);
  } finally {
    mine.underWay = null;
  }
  return answer;
}
