import {now} from '../../core/clock';
import {asNumber, asRecord, asText} from '../../core/readers';
import {createStoreUntil} from '../../core/session/createStoreUntil';

/** What the server grants after a matching face: a token for casting one ballot, valid for a while. */
export interface Grant {
  token: string;
  minutes: number;
  /** Null when the server doesn't say. */
  endsAt: number | null;
}

interface Known {
  endsAt?: number;
  isRefused?: boolean;
}

/** Keyed by token, because the ballot's page gets only the token and not the whole grant. */
const tokens = createStoreUntil<Record<string, Known>>('signOut')(() => ({}));
const knownOf = (token: string): Known => tokens.getState()[token] ?? {};
const note = (token: string, news: Known) => tokens.setState({[token]: {...knownOf(token), ...news}});

export const endOf = (token: string) => knownOf(token).endsAt;

/** Returns the grant, or why it was refused: an empty text if the server doesn't say. */
export function readGrant(answer: unknown): Grant | string {
  const outer = asRecord(answer);
  const {verified, reAuthToken, expiresIn, error} = outer.data == null ? outer : asRecord(outer.data);
  const token = asText(reAuthToken);
  if (verified !== true || !token) return asText(error);
  const seconds = asNumber(expiresIn) ?? 0;
  const endsAt = seconds > 0 ? now() + seconds * 1000 : null;
  if (endsAt) note(token, {endsAt});
  return {token, minutes: Math.floor(seconds / 60), endsAt};
}

/**
 * Marks a token that has run out or is about to, so that the checks start again instead of leading back with the same
 * token.
 */
export const refuseToken = (token: string) => note(token, {isRefused: true});

export const hasEnded = ({token, endsAt}: Grant) =>
  knownOf(token).isRefused || (endsAt !== null && now() >= endsAt);
