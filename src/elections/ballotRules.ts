import type {Candidate, Election, Position} from './records';

/** How a ballot is marked: one tick a race, several, or an order. */
export type BallotKind = 'single' | 'approval' | 'ranked';

/** The marked candidates of each race: ticks in the order in which they were made, or ranks from the first. */
export type BallotMarks = Record<Position['id'], Candidate['id'][]>;

type Marks = readonly string[] | null | undefined;

const KINDS: Record<string, BallotKind> = {
  FPTP: 'single',
  PROPORTIONAL: 'single',
  APPROVAL: 'approval',
  RANKED_CHOICE: 'ranked',
};

/** Returns how a ballot is marked; null for a voting method that this app doesn't know. */
export function ballotKindOf(election: Pick<Election, 'votingMethod'> | null | undefined): BallotKind | null {
  const method = election?.votingMethod || 'FPTP';
  return Object.hasOwn(KINDS, method) ? KINDS[method]! : null;
}

export const appCanCast = (election: Pick<Election, 'votingMethod'>) => ballotKindOf(election) !== null;

type Limits = Pick<Position, 'minSelections' | 'maxSelections'> & {candidates?: readonly unknown[]};

/** A limit is a whole number above 0; anything else sets none. */
function limitOf(value: unknown) {
  const limit = typeof value === 'string' && value.trim() ? Number(value) : value;
  return typeof limit === 'number' && Number.isInteger(limit) && limit > 0 ? limit : null;
}

/** The most ticks that an approval race takes, or null where there is no such limit. */
export const approvalMaxOf = (race: Limits | null | undefined) => limitOf(race?.maxSelections);

/** Returns the fewest ticks needed, but never more than there are candidates: nobody could complete such a race. */
export const approvalMinOf = (race: Limits | null | undefined) =>
  Math.min(
    limitOf(race?.minSelections) ?? 1,
    approvalMaxOf(race) ?? Number.POSITIVE_INFINITY,
    race?.candidates?.length || Number.POSITIVE_INFINITY,
  );

/** A single choice can be replaced, but not removed. */
export const pickSingle = (_: Marks, candidateId: string) => [candidateId];

/** `full` is true if the tick was refused. */
export function toggleApproval(marks: Marks, candidateId: string, max: number | null = null) {
  const ticked = [...(marks ?? [])];
  if (ticked.includes(candidateId)) return {marks: ticked.filter(id => id !== candidateId), full: false};
  if (max !== null && ticked.length >= max) return {marks: ticked, full: true};
  return {marks: [...ticked, candidateId], full: false};
}

/** Adds a candidate at the end of the ranking, or removes her, which moves those below her up. */
export const toggleRank = (marks: Marks, candidateId: string) => toggleApproval(marks, candidateId).marks;

export const undoLastRank = (marks: Marks) => (marks ?? []).slice(0, -1);

export const rankOf = (marks: Marks, candidateId: string) => (marks ?? []).indexOf(candidateId) + 1 || null;

export function raceComplete(kind: BallotKind, race: Limits | null | undefined, marks: Marks) {
  const marked = marks?.length ?? 0;
  if (kind === 'single') return marked === 1;
  if (kind === 'ranked') return marked >= 1;
  return marked >= approvalMinOf(race) && marked <= (approvalMaxOf(race) ?? marked);
}

/** The ballot as it is sent. The server expects a different field for each kind. */
export type CastBody =
  | {votes: {positionId: string; candidateId: string}[]}
  | {approvalVotes: {positionId: string; approvedCandidateIds: string[]}[]}
  | {rcvVotes: {positionId: string; rankings: {candidateId: string; rank: number}[]}[]};

export function buildCastBody(
  kind: BallotKind,
  races: readonly Pick<Position, 'id'>[],
  marks: BallotMarks,
): CastBody {
  const marked = races.flatMap(({id}) => {
    const [first, ...others] = new Set(marks[id]);
    return first === undefined ? [] : {positionId: id, first, all: [first, ...others]};
  });
  if (kind === 'approval') {
    return {approvalVotes: marked.map(({positionId, all}) => ({positionId, approvedCandidateIds: all}))};
  }
  if (kind === 'ranked') {
    const rankings = (all: string[]) => all.map((candidateId, index) => ({candidateId, rank: index + 1}));
    return {rcvVotes: marked.map(({positionId, all}) => ({positionId, rankings: rankings(all)}))};
  }
  return {votes: marked.map(({positionId, first}) => ({positionId, candidateId: first}))};
}
