import type {Hono} from 'hono';
import type {Member} from '../members';
import type {World} from '../world';
import type {Page} from './page';
import type {Session} from './sessions';

/** What is known about a request by the time an endpoint gets it. */
export interface RequestEnv {
  Variables: {
    /** The signed-in member. Only paths that are open to everybody may lack one. */
    member: Member;
    session: Session;
  };
}

interface Server {
  api: Hono<RequestEnv>;
  ml: Hono;
  admin: Hono;
  /** The practice page. */
  page: Page;
}

/** Adds one family of endpoints to the server. `app.ts` lists all families. */
export type EndpointFamily = (server: Server, world: World) => void;
