import {now} from '../../core/clock';
import {asNumber, asRecord, asText} from '../../core/readers';

/** What a matching face gives: the token with which one ballot can be cast, for a while. */
export interface Grant {
  token: string;
  minutes: number;
  /** Null when the server doesn't say. */
  endsAt: number | null;
}

/** Gives why not in place of a grant, with an empty text when the server doesn't say. */
/** When each token's time is over, for the ballot that it has opened. */
const endings = new Map<string, number>();
export const endOf = (token: string) => endings.get(token);

export function readGrant(answer: unknown): Grant | string {
  const outer = asRecord(answer);
  const {verified, reAuthToken, expiresIn, error} = outer.data == null ? outer : asRecord(outer.data);
  const token = asText(reAuthToken);
  if (verified !== true || !token) return asText(error);
  const seconds = asNumber(expiresIn) ?? 0;
  const endsAt = seconds > 0 ? now() + seconds * 1000 : null;
  if (endsAt) endings.set(token, endsAt);
  return {token, minutes: Math.floor(seconds / 60), endsAt};
}

const refusedTokens = new Set<string>();

/**
 * This token is of no use any more, or about to be: the way to the ballot begins anew, and doesn't lead back here in a
 * circle.
 */
export const refuseToken = (token: string) => refusedTokens.add(token);

export const hasEnded = ({token, endsAt}: Grant) =>
  refusedTokens.has(token) || (endsAt !== null && now() >= endsAt);
