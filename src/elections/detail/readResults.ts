import {asList, asNumber, asRecord, asText} from '../../core/readers';
import {tr} from '../../i18n';
import type {BallotPaper} from '../ballotPaper';
import {isSharedName, nameSuffixOf} from '../candidates/candidates';
import '../texts/records';

export interface CandidateResult {
  id: string;
  name: string;
  votes: number | null;
  /** As the server sends it. */
  percentage: number | null;
  isWinner: boolean;
  /** The length of the candidate's bar: 1 for the most votes in the race. */
  share: number;
}

export interface RaceResult {
  id: string;
  title: string;
  candidates: CandidateResult[];
}

export interface ReleasedResults {
  races: RaceResult[];
  /** True if the election was certified when these results were loaded. They stay until newer ones have loaded. */
  isCertified: boolean;
}

/** Returns the results of all races, in the server's order. */
export const readResults = (answer: unknown): RaceResult[] =>
  asList(asRecord(answer).positions).map((position, index) => {
    const {positionId, positionTitle, candidates} = asRecord(position);
    const records = asList(candidates).map(asRecord);
    const most = Math.max(1, ...records.map(({voteCount}) => asNumber(voteCount) ?? 0));
    return {
      id: asText(positionId) || String(index),
      title: asText(positionTitle) || tr('elections.position'),
      candidates: records.map((candidate, row) => {
        const votes = asNumber(candidate.voteCount);
        return {
          id: asText(candidate.candidateId) || String(row),
          name: asText(candidate.name),
          votes,
          percentage: asNumber(candidate.percentage),
          isWinner: Boolean(candidate.isWinner),
          share: (votes ?? 0) / most,
        };
      }),
    };
  });

/** Adds the ballot number or party to candidates who share a name. */
export function withDistinctNames(
  candidates: CandidateResult[],
  paper: BallotPaper | null,
): CandidateResult[] {
  const names = candidates.map(({name}) => name);
  return candidates.map(result => {
    const {id, name} = result;
    const candidate = isSharedName(name, names) && paper?.candidates.find(one => one.id === id);
    const suffix = candidate && nameSuffixOf(candidate);
    return suffix ? {...result, name: `${name} · ${suffix}`} : result;
  });
}
