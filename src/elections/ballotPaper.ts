import {apiClient} from '../core/api/apiClient';
import {asList, asRecord} from '../core/readers';
import {fewAtOnce} from '../platform/fewAtOnce';
import {byBallotNumber} from './candidates/candidates';
import {type Candidate, type Position, readCandidate, readPosition} from './records';

/** The races of an election and their candidates, in the order of the ballot paper. */
export interface BallotPaper {
  positions: Position[];
  candidates: Candidate[];
}

/** The server returns no more candidates per request. */
const MAX_CANDIDATES = 100;
const STATUSES_ON_BALLOT = ['APPROVED', 'GAZETTED'];

const readPositions = (answers: unknown) => asList(answers).flatMap(answer => readPosition(answer) ?? []);

/** Returns the candidates, or null if there may be more than the server has sent. */
function readAllCandidates(answer: unknown): unknown[] | null {
  const candidates = asList(answer, 'candidates');
  const isWhole = candidates.length < MAX_CANDIDATES || asRecord(answer).total === candidates.length;
  return isWhole ? candidates : null;
}

/**
 * Asks for the whole ballot paper, or fails: a member casts all races at once, so she could never vote in one that was
 * missing. If there are more candidates than one response holds, each race is requested separately.
 */
export async function askForBallotPaper(electionId: string) {
  const [positions, first] = await Promise.all([
    apiClient.getPositions(electionId).then(answer => asList(answer, 'positions')),
    apiClient.getCandidates(electionId),
  ]);
  const all = readAllCandidates(first);
  if (all) return {positions, candidates: all};
  const races = readPositions(positions);
  const inRaces = await fewAtOnce(races, async ({id}) =>
    readAllCandidates(await apiClient.getCandidates(electionId, {positionId: id})),
  );
  // Without races, there is nothing to request separately.
  if (!races.length || inRaces.includes(null)) {
    throw new Error('This race has more candidates than the server tells.');
  }
  return {positions, candidates: [...asList(first, 'candidates'), ...inRaces.flat()]};
}

export function readBallotPaper(answer: unknown): BallotPaper {
  const {positions, candidates} = asRecord(answer);
  const onBallot = new Map(
    asList(candidates)
      .flatMap(candidate => readCandidate(candidate) ?? [])
      .filter(({status}) => STATUSES_ON_BALLOT.includes(status ?? ''))
      .map(candidate => [candidate.id, candidate]),
  );
  return {
    positions: readPositions(positions),
    candidates: [...onBallot.values()].sort(byBallotNumber),
  };
}

const NO_RACE = 'default';

/** Returns the candidates of each race by its id. The races keep the order in which they first appear. */
export function candidatesByRace(candidates: readonly Candidate[]): Map<string, Candidate[]> {
  const races = new Map<string, Candidate[]>();
  for (const candidate of candidates) {
    const race = candidate.positionId || candidate.position?.id || NO_RACE;
    const inRace = races.get(race);
    if (inRace) inRace.push(candidate);
    else races.set(race, [candidate]);
  }
  return races;
}
