import type {MiddlewareHandler} from 'hono';
import type {World} from '../world';
import {Refusal} from './answers';
import {carriesBallot} from './ballotSecrecy';
import type {RequestEnv} from './server';

/** A request with an `Idempotency-Key`, and its response. */
export interface StoredResponse {
  /** Method, path and body. The body is missing for ballots, which stay secret, and for forms with files. */
  request: string;
  /** Null if the response wasn't final, such as a 503: the same key may then try again. */
  answer: Promise<{status: number; type: string; body: ArrayBuffer} | null>;
}

const isFinal = (status: number) => status < 500 && ![401, 408, 429].includes(status);

/** Answers a repeated request (same key) with the first response, so that nothing is done twice. */
export const replayFirstResponse =
  (world: World): MiddlewareHandler<RequestEnv> =>
  async (context, next) => {
    const key = context.req.header('Idempotency-Key');
    if (!key) return next();
    const name = `${context.var.member?.profile.id} ${key}`;
    const {method, path} = context.req;
    const isForm = context.req.header('Content-Type')?.startsWith('multipart/');
    const body = isForm || carriesBallot(path) ? '' : await context.req.text();
    const request = `${method} ${path} ${body}`;

    for (let stored = world.responsesByKey[name]; stored; stored = world.responsesByKey[name]) {
      if (stored.request !== request) {
        throw new Refusal(422, 'idempotency_key_reused', 'This key was used for another request.');
      }
      const earlier = await stored.answer;
      if (earlier) {
        const headers = {'Content-Type': earlier.type, 'Idempotent-Replayed': 'true'};
        return new Response(earlier.body, {status: earlier.status, headers});
      }
    }

    let resolve: (answer: Awaited<StoredResponse['answer']>) => void = () => {};
    const answer: StoredResponse['answer'] = new Promise(settle => {
      resolve = settle;
    });
    world.responsesByKey[name] = {request, answer};
    await next();
    const {status, headers} = context.res;
    if (!isFinal(status)) {
      delete world.responsesByKey[name];
      return resolve(null);
    }
    const answered = await context.res.clone().arrayBuffer();
    resolve({status, type: headers.get('Content-Type') ?? '', body: answered});
  };
