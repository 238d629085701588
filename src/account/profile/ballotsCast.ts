import {useFocusEffect} from '@react-navigation/native';
import {useCallback} from 'react';
import {create} from 'zustand';
import {isRefused} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {lastCastAt} from '../../core/api/endpoints/elections';
import {asList, asRecord, asText} from '../../core/readers';
import {sessionNumber} from '../../core/session/session';
import {BALLOT_STATUSES, hasVotedIn} from '../../elections';

/** In how many elections the member has voted; null until it's counted. */
export type BallotsCast = number | 'unknown' | null;

const KEPT_MS = 5 * 60_000;

interface Counted {
  userId: string | null;
  cast: BallotsCast;
  /** When the count began. */
  at: number;
}

const useCounted = create<Counted>()(() => ({userId: null, cast: null, at: 0}));
let countingIn: number | null = null;

/** Elections whose roll she isn't on don't count, and don't fail the count. */
export async function countBallotsCast(): Promise<number> {
  const elections = asList(await apiClient.getVoteReceipts(), 'elections').map(asRecord);
  const withBallots = elections.filter(({status}) => BALLOT_STATUSES.includes(asText(status)));
  const answers = await Promise.allSettled(withBallots.map(({id}) => apiClient.getVoterStatus(asText(id))));
  let cast = 0;
  for (const answer of answers) {
    if (answer.status === 'rejected' && !isRefused(answer.reason)) throw answer.reason;
    if (answer.status === 'fulfilled' && hasVotedIn(asRecord(answer.value))) cast += 1;
  }
  return cast;
}

async function count(userId: string) {
  const session = sessionNumber();
  if (countingIn === session) return;
  countingIn = session;
  const at = Date.now();
  const cast = await countBallotsCast().catch(() => 'unknown' as const);
  if (session !== sessionNumber()) return;
  countingIn = null;
  useCounted.setState({userId, cast, at});
}

/** Counted anew when the screen comes to the front, unless that was done lately and no ballot was cast since. */
export function useBallotsCast(userId: string | undefined): BallotsCast {
  useFocusEffect(
    useCallback(() => {
      const {userId: countedFor, cast, at} = useCounted.getState();
      const isFresh = typeof cast === 'number' && Date.now() - at < KEPT_MS && at > lastCastAt();
      if (userId && !(countedFor === userId && isFresh)) void count(userId);
    }, [userId]),
  );
  return useCounted(counted => (counted.userId === userId ? counted.cast : null));
}
