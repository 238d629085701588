import {now} from '../../core/clock';
import {asNumber, asRecord, asText} from '../../core/readers';
import {createStoreUntil} from '../../core/session/createStoreUntil';

/** What the server grants after a matching face: a token for casting one ballot, valid for a while. */
export interface Grant {
  /** Empty if the server needs none for the cast. */
  token: string;
  minutes: number;
}

/** Keyed by token, because the ballot's page gets only the token and not the whole grant. */
const expiryTimes = createStoreUntil<Record<string, number>>('signOut')(() => ({}));

/** Returns when a token expires: never, if the server doesn't say. */
export const expiryOf = (token = '') => expiryTimes.getState()[token] ?? Number.POSITIVE_INFINITY;

/**
 * Reads the server's answer, and remembers when the token expires. Returns the grant, or why it was refused: an empty
 * text if the server doesn't say.
 */
export function acceptGrant(answer: unknown): Grant | string {
  const outer = asRecord(answer);
  const {verified, reAuthToken, expiresIn, error} = outer.data == null ? outer : asRecord(outer.data);
  if (verified !== true) return asText(error);
  const token = asText(reAuthToken);
  const seconds = asNumber(expiresIn) ?? 0;
  expiryTimes.setState({[token]: seconds > 0 ? now() + seconds * 1000 : Number.POSITIVE_INFINITY});
  return {token, minutes: Math.floor(seconds / 60)};
}

/**
 * Marks a token as expired, even if it has a moment left. Without this, the checks would lead back to the ballot with the
 * same token instead of starting again.
 */
export const expireToken = (token = '') => expiryTimes.setState({[token]: 0});

export const hasExpired = (token: string) => now() >= expiryOf(token);
