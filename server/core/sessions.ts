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
  /** Valid for one refresh, whose response brings the next refresh token. */
  refreshToken: string;
  /** Stays valid until the new access token is used, because the response with the new tokens may have been lost. */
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

/** Ends sessions and closes their live streams. An open app then reconnects, and learns that it is signed out. */
export function endSessions(world: World, matches: (session: Session) => boolean) {
  world.sessions = world.sessions.filter(session => !matches(session));
  const isOver = ({sessionId}: LiveStream) => !world.sessions.some(({id}) => id === sessionId);
  for (const stream of world.liveStreams.filter(isOver)) stream.close();
}

/**
 * Ends the member's other sessions at once. The current one ends when its access token expires, because its refresh
 * token is withdrawn too.
 */
export function endOtherSessions(world: World, current: Session) {
  endSessions(world, ({id, memberId}) => memberId === current.memberId && id !== current.id);
  current.refreshToken = `ended-${crypto.randomUUID()}`;
  current.previousRefreshToken = null;
}

export const tokensOf = ({accessToken, refreshToken}: Session) => ({accessToken, refreshToken});

/** The only paths under /auth/ that need an access token. */
const SESSION_PATHS_UNDER_AUTH = ['/api/auth/change-password', '/api/auth/logout', '/api/auth/pin'];
const isOpen = (path: string) =>
  path.startsWith('/api/public/') ||
  (path.startsWith('/api/auth/') && !SESSION_PATHS_UNDER_AUTH.includes(path));

/**
 * Requires a valid access token, except on open paths. An expired token is refused even under /public/: otherwise, a
 * phone's heartbeat would be recorded without its member.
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

/** Refuses members who have none of these roles. */
export const requireRole =
  (...roles: string[]): MiddlewareHandler<RequestEnv> =>
  async (context, next) => {
    if (roles.includes(context.var.member.profile.role ?? '')) return next();
    throw new Refusal(403, 'forbidden', 'Insufficient permissions for this action.');
  };
