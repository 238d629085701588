import type {MiddlewareHandler} from 'hono';
import type {LiveStream} from '../liveUpdates';
import type {Member} from '../members';
import type {World} from '../world';
import {Refusal} from './answers';
import {MINUTE, nowIn} from './clock';
import type {RequestEnv} from './server';

/** One sign-in of one member on one phone. */
export interface Session {
  id: string;
  memberId: string;
  accessToken: string;
  accessEndsAt: number;
  /** Good for one refresh. Its response brings the next refresh token. */
  refreshToken: string;
  /** The previous refresh token. It works until the new access token is used, in case the response with it got lost. */
  previousRefreshToken: string | null;
}

const newTokens = (world: World) => ({
  accessToken: `access-${crypto.randomUUID()}`,
  accessEndsAt: nowIn(world) + world.settings.accessTokenMinutes * MINUTE,
  refreshToken: `refresh-${crypto.randomUUID()}`,
});

export function openSession(world: World, member: Member): Session {
  const session = {
    id: crypto.randomUUID(),
    memberId: member.profile.id,
    previousRefreshToken: null,
    ...newTokens(world),
  };
  world.sessions.push(session);
  return session;
}

export function renewSession(world: World, refreshToken: unknown): Session {
  const session =
    typeof refreshToken === 'string' &&
    world.sessions.find(known => [known.refreshToken, known.previousRefreshToken].includes(refreshToken));
  if (!session) throw new Refusal(401, 'refresh_refused', 'Your session has ended. Please sign in again.');
  return Object.assign(session, {previousRefreshToken: refreshToken}, newTokens(world));
}

/** Ends these sign-ins and their live updates. An open app then asks for new ones, and learns that it is signed out. */
export function endSessions(world: World, which: (session: Session) => boolean) {
  world.sessions = world.sessions.filter(session => !which(session));
  const isOver = ({sessionId}: LiveStream) => !world.sessions.some(({id}) => id === sessionId);
  for (const stream of world.liveStreams.filter(isOver)) stream.close();
}

/** Ends a member's other sign-ins at once. Her own can't be refreshed any more, so it ends with its access token. */
export function endOtherSessions(world: World, own: Session) {
  endSessions(world, ({id, memberId}) => memberId === own.memberId && id !== own.id);
  own.refreshToken = `ended-${crypto.randomUUID()}`;
  own.previousRefreshToken = null;
}

export const tokensOf = ({accessToken, refreshToken}: Session) => ({accessToken, refreshToken});

/** These three paths under /auth/ need a session; the others there are for people who haven't signed in. */
const SESSION_PATHS_UNDER_AUTH = ['/api/auth/change-password', '/api/auth/logout', '/api/auth/pin'];
const isOpen = (path: string) =>
  path.startsWith('/api/public/') ||
  (path.startsWith('/api/auth/') && !SESSION_PATHS_UNDER_AUTH.includes(path));

/**
 * Requires a valid access token, except on paths that are open to everybody. Under /public/, an expired token is
 * refused too: otherwise, a phone's heartbeat would be recorded without its member.
 */
export const authenticate =
  (world: World): MiddlewareHandler<RequestEnv> =>
  async (context, next) => {
    const {path} = context.req;
    const token = context.req.header('Authorization')?.replace(/^Bearer /, '');
    const session = world.sessions.find(({accessToken}) => accessToken === token);
    const member = world.members.find(({profile}) => profile.id === session?.memberId);
    if (session && member && session.accessEndsAt > nowIn(world)) {
      session.previousRefreshToken = null;
      context.set('session', session);
      context.set('member', member);
    } else if (!isOpen(path) || (token && !path.startsWith('/api/auth/'))) {
      throw new Refusal(401, 'unauthorized', 'Please sign in.');
    }
    return next();
  };

/** Turns down members whose role is not among those named. */
export const requireRole =
  (...roles: string[]): MiddlewareHandler<RequestEnv> =>
  async (context, next) => {
    if (roles.includes(context.var.member.profile.role ?? '')) return next();
    throw new Refusal(403, 'forbidden', 'Insufficient permissions for this action.');
  };
