import type {World} from '../world';
import {SECOND} from './clock';
import type {Handler} from './requestLog';

/**
 * What can go wrong between a phone and its server. After `cut`, the server knows nothing of the request; after `lost`,
 * it has done what was asked. The phone can't tell one from the other.
 */
export const TROUBLES = [
  ['slow', 'The answer takes {seconds} seconds'],
  ['silent', 'No answer ever comes'],
  ['cut', 'The line breaks before the server gets the request'],
  ['lost', 'The server does it, but the answer is lost'],
  ['stalled', 'The answer begins and never ends'],
  ['proxy', 'A proxy on the way answers with a page of its own, as a 404'],
  ['200', '200, and yet a refusal'],
  ['401', '401: the access token is not accepted'],
  ['403', '403: not allowed'],
  ['429', '429: too many requests'],
  ['503', '503: the server is overloaded'],
] as const;

export interface Trouble {
  kind: (typeof TROUBLES)[number][0];
  /** Only requests to paths that begin with this text are affected, such as "/api/auth". Empty: all requests. */
  path: string;
  /** How many more requests are affected. Infinity: until the trouble is switched off. */
  left: number;
  seconds: number;
}

const refusals: Partial<Record<Trouble['kind'], {code: string; message: string}>> = {
  200: {code: 'refused', message: 'This is not possible now.'},
  401: {code: 'unauthorized', message: 'Please sign in.'},
  403: {code: 'forbidden', message: 'Insufficient permissions for this action.'},
  429: {code: 'too_many_requests', message: 'Too many requests.'},
  503: {code: 'unavailable', message: 'Quillmere is busy. Try again in a few minutes.'},
};

function nextTrouble(world: World, path: string): Trouble | undefined {
  const trouble = world.troubles.find(known => path.startsWith(known.path));
  if (trouble) trouble.left -= 1;
  world.troubles = world.troubles.filter(({left}) => left > 0);
  return trouble;
}

/** Returns the first half of a response. After that, the connection breaks or nothing more comes. */
async function firstHalf(answer: Response, after: 'break' | 'silence') {
  const whole = new Uint8Array(await answer.arrayBuffer());
  const body = new ReadableStream({
    start: stream => stream.enqueue(whole.slice(0, Math.ceil(whole.length / 2))),
    pull: async stream => {
      // Wait before breaking the connection, so that the first half still gets to the app.
      await new Promise(resolve => after === 'break' && setTimeout(resolve, 20));
      stream.error(new TypeError('The line broke.'));
    },
  });
  return new Response(body, {status: answer.status, headers: answer.headers});
}

/** Answers a request with the trouble that is switched on for its path, if any. The practice page never has trouble. */
export const withTrouble =
  (world: World, answer: Handler): Handler =>
  async request => {
    const {pathname} = new URL(request.url);
    const trouble = pathname.startsWith('/practice') ? undefined : nextTrouble(world, pathname);
    if (!trouble) return answer(request);
    switch (trouble.kind) {
      case 'slow':
        await new Promise(resolve => setTimeout(resolve, trouble.seconds * SECOND));
        return answer(request);
      case 'silent':
        return new Promise(() => {});
      case 'cut':
        return firstHalf(Response.json({}), 'break');
      case 'lost':
        return firstHalf(await answer(request), 'break');
      case 'stalled':
        return firstHalf(await answer(request), 'silence');
      case 'proxy':
        return new Response('<h1>Not found</h1>', {status: 404, headers: {'Content-Type': 'text/html'}});
      default:
        return Response.json(
          {success: false, error: refusals[trouble.kind]},
          {status: Number(trouble.kind), headers: {'Retry-After': String(trouble.seconds)}},
        );
    }
  };
