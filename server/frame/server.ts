import type {Hono} from 'hono';
import type {Member} from '../members';
import type {World} from '../world';
import type {Page} from './page';
import type {Session} from './sessions';

/** What the frame has found out about a request before a family sees it. */
export interface Known {
  Variables: {
    /** The signed-in member. Only paths that are open to everybody may lack one. */
    member: Member;
    session: Session;
  };
}

interface Server {
  api: Hono<Known>;
  ml: Hono;
  admin: Hono;
  /** The page that shows the other side. */
  page: Page;
}

/** Puts one family of endpoints on the server. `app.ts` lists them. */
export type Family = (server: Server, world: World) => void;
