import {asJson} from '../../src/core/readers';
import type {World} from '../world';
import {carriesBallot} from './ballotSecrecy';
import {isoNow} from './clock';

export interface LoggedRequest {
  at: string;
  method: string;
  /** With the server's base path: "/api/users/me". */
  path: string;
  query: string;
  /** Of a ballot, only the `Idempotency-Key` is logged. */
  headers: Record<string, string>;
  /** The parsed JSON body. Forms with files and ballots are not logged. */
  body: unknown;
  /** Missing until the request is answered. */
  status?: number;
}

export type Handler = (request: Request) => Promise<Response>;

const MAX_LOGGED = 500;
const KEY_HEADER = 'idempotency-key';

export const withRequestLog =
  (world: World, answer: Handler): Handler =>
  async request => {
    const {pathname, search} = new URL(request.url);
    if (pathname.startsWith('/practice')) return answer(request);
    const isBallot = carriesBallot(pathname);
    const headers = [...request.headers].filter(([name]) => !isBallot || name === KEY_HEADER);
    const entry: LoggedRequest = {
      at: isoNow(world),
      method: request.method,
      path: pathname,
      query: search,
      headers: Object.fromEntries(headers),
      body: undefined,
    };
    world.requests.push(entry);
    if (world.requests.length > MAX_LOGGED) world.requests.shift();
    if (!isBallot && /json/.test(request.headers.get('Content-Type') ?? '')) {
      entry.body = asJson(await request.clone().text());
    }
    const response = await answer(request);
    entry.status = response.status;
    return response;
  };
