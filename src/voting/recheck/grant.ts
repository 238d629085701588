import {now} from '../../core/clock';
import {asNumber, asRecord, asText} from '../../core/readers';
import {createUntil} from '../../core/session/createUntil';

/** What a matching face gives: the token with which one ballot can be cast, for a while. */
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

/** By the token: the ballot that it has opened knows no more of its grant. */
const tokens = createUntil<Record<string, Known>>('signOut')(() => ({}));
const knownOf = (token: string): Known => tokens.getState()[token] ?? {};
const note = (token: string, news: Known) => tokens.setState({[token]: {...knownOf(token), ...news}});

export const endOf = (token: string) => knownOf(token).endsAt;

/** Gives why not in place of a grant, with an empty text when the server doesn't say. */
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
 * This token is of no use any more, or about to be: the way to the ballot begins anew, and doesn't lead back here in a
 * circle.
 */
export const refuseToken = (token: string) => note(token, {isRefused: true});

export const hasEnded = ({token, endsAt}: Grant) =>
  knownOf(token).isRefused || (endsAt !== null && now() >= endsAt);
