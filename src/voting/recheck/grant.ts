import {now} from '../../core/clock';
import {asNumber, asRecord, asText} from '../../core/readers';
import {createStoreUntil} from '../../core/session/createStoreUntil';

/** What the server grants after a matching face: a token for casting one ballot, valid for a while. */
export interface Grant {
  /** Empty if the server needs none for the cast. */
  token: string;
  minutes: number;
  /** Null when the server doesn't say. */
  expiresAt: number | null;
}

interface TokenState {
  expiresAt?: number;
  isExpired?: boolean;
}

/** Keyed by token, because the ballot's page gets only the token and not the whole grant. */
const tokens = createStoreUntil<Record<string, TokenState>>('signOut')(() => ({}));
const stateOf = (token: string): TokenState => tokens.getState()[token] ?? {};
const update = (token: string, change: TokenState) =>
  tokens.setState({[token]: {...stateOf(token), ...change}});

export const expiryOf = (token = '') => stateOf(token).expiresAt;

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
  const expiresAt = seconds > 0 ? now() + seconds * 1000 : null;
  // Replaces the state of the last grant, whose token may have been empty too.
  tokens.setState({[token]: expiresAt ? {expiresAt} : {}});
  return {token, minutes: Math.floor(seconds / 60), expiresAt};
}

/**
 * Marks a token as expired, even if it has a moment left. Without this, the checks would lead back to the ballot with the
 * same token instead of starting again.
 */
export const expireToken = (token = '') => update(token, {isExpired: true});

export const hasExpired = ({token, expiresAt}: Grant) =>
  stateOf(token).isExpired || (expiresAt !== null && now() >= expiresAt);
