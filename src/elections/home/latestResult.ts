import {asList, asNumber, asRecord, asText, textOrNull} from '../../core/readers';
import {tr} from '../../i18n';
import {by, closesAt} from '../order';
import type {Election} from '../records';
import {RESULT_STATUSES} from '../statuses';
import '../texts/home';

export interface CandidateShare {
  name: string;
  votes: number;
  /** Null if the server sent neither a percentage nor votes: that isn't 0 %. */
  pct: number | null;
}

export interface LatestResult {
  election: Election;
  /** The first race that has candidates, with the leader first. */
  position: {title: string | null; candidates: CandidateShare[]};
  otherRaceCount: number;
}

/** Returns the election with results whose voting closed last. */
export function latestWithResults(elections: readonly Election[]): Election | null {
  const latestFirst = (election: Election) => -closesAt(election, 0);
  return (
    elections.filter(({status}) => RESULT_STATUSES.includes(status ?? '')).sort(by(latestFirst))[0] ?? null
  );
}

export function readLatestResult(election: Election, answer: unknown): LatestResult | null {
  const positions = asList(asRecord(answer).positions).map(asRecord);
  const shown = positions.find(({candidates}) => asList(candidates).length > 0);
  if (!shown) return null;
  const counted = asList(shown.candidates).map(candidate => {
    const {name, voteCount, percentage} = asRecord(candidate);
    return {
      name: asText(name) || tr('home.latest.candidate'),
      votes: asNumber(voteCount),
      percentage: asNumber(percentage),
    };
  });
  const total = counted.reduce((sum, {votes}) => sum + (votes ?? 0), 0);
  const candidates = counted.map(({name, votes, percentage}) => ({
    name,
    votes: votes ?? 0,
    pct: percentage ?? (votes === null ? null : (votes / (total || 1)) * 100),
  }));
  return {
    election,
    position: {
      title: textOrNull(shown.positionTitle),
      candidates: candidates.sort((one, other) => other.votes - one.votes),
    },
    otherRaceCount: positions.length - 1,
  };
}
