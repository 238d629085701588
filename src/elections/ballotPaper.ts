import {apiClient} from '../core/api/apiClient';
import {asList, asRecord} from '../core/readers';
import {fewAtOnce} from '../platform/fewAtOnce';
import {byBallotNumber} from './candidates/candidates';
import {type Candidate, type Position, readCandidate, readPosition} from './records';

/** The races of an election, and everybody who stands in them, in the order of the ballot paper. */
export interface BallotPaper {
  positions: Position[];
  candidates: Candidate[];
}

/** The server gives no more at a time. */
const MOST_CANDIDATES = 100;
const STANDING = ['APPROVED', 'GAZETTED'];

const readPositions = (answers: unknown) => asList(answers).flatMap(answer => readPosition(answer) ?? []);

function readWhole(answer: unknown): unknown[] | null {
  const candidates = asList(answer, 'candidates');
  const isWhole = candidates.length < MOST_CANDIDATES || asRecord(answer).total === candidates.length;
  return isWhole ? candidates : null;
}

/**
 * Asks for all of it, or fails: a ballot can't be cast a second time for a race that was left out. An election with
 * more candidates than one answer holds is read race by race.
 */
export async function askForBallotPaper(electionId: string) {
  const [positions, first] = await Promise.all([
    apiClient.getPositions(electionId).then(answer => asList(answer, 'positions')),
    apiClient.getCandidates(electionId),
  ]);
  const all = readWhole(first);
  if (all) return {positions, candidates: all};
  const races = readPositions(positions);
  const inRaces = await fewAtOnce(races, async ({id}) =>
    readWhole(await apiClient.getCandidates(electionId, {positionId: id})),
  );
  // Without races there is nothing to ask by.
  if (!races.length || inRaces.includes(null)) {
    throw new Error('This race has more candidates than the server tells.');
  }
  return {positions, candidates: [...asList(first, 'candidates'), ...inRaces.flat()]};
}

export function readBallotPaper(answer: unknown): BallotPaper {
  const {positions, candidates} = asRecord(answer);
  const standing = new Map(
    asList(candidates)
      .flatMap(candidate => readCandidate(candidate) ?? [])
      .filter(({status}) => STANDING.includes(status ?? ''))
      .map(candidate => [candidate.id, candidate]),
  );
  return {
    positions: readPositions(positions),
    candidates: [...standing.values()].sort(byBallotNumber),
  };
}

const NO_RACE = 'default';

/** Who stands for each race, by the race's id; the races in the order in which they first appear. */
export function candidatesByRace(candidates: readonly Candidate[]): Map<string, Candidate[]> {
  const races = new Map<string, Candidate[]>();
  for (const candidate of candidates) {
    const race = candidate.positionId || candidate.position?.id || NO_RACE;
    const known = races.get(race);
    if (known) known.push(candidate);
    else races.set(race, [candidate]);
  }
  return races;
}
