import {useEffect, useState} from 'react';
import {apiClient} from '../../core/api/apiClient';
import {useRemote} from '../../core/asking/useRemote';
import {useRequest} from '../../core/asking/useRequest';
import {
  approvalMaxOf,
  askForBallotPaper,
  type BallotMarks,
  ballotKindOf,
  buildCastBody,
  pickSingle,
  raceComplete,
  readBallotPaper,
  readElection,
  toggleApproval,
  toggleRank,
  undoLastRank,
} from '../../elections';
import type {CastReceipt} from './castReceipt';
import {takeMarks} from './keptMarks';
import type {Outcome, Urn} from './memberUrn';
import {ballotRaces, marksOnPaper} from './races';

async function askForBallot(electionId: string) {
  const [answer, paper] = await Promise.all([
    apiClient.getElectionDetail(electionId),
    askForBallotPaper(electionId),
  ]);
  const election = readElection(answer);
  if (!election) throw new Error('The server knows no such election.');
  return {election, races: ballotRaces(readBallotPaper(paper), election)};
}

/** Why a ballot wasn't cast. */
export interface Problem {
  message: string;
  needsRecheck: boolean;
}

/**
 * One ballot from its first mark to its receipt, on a member's phone and on a station's tablet. Nothing of it is saved,
 * and nothing leaves the phone before the cast.
 */
export function useBallot(electionId: string, urn: Urn) {
  const {data, error, loading, reload} = useRemote(() => askForBallot(electionId));
  const [allMarks, setMarks] = useState<BallotMarks>(() => takeMarks(electionId));
  const [at, setAt] = useState(0);
  const [fullRace, setFullRace] = useState<string | null>(null);
  const [isReviewing, setIsReviewing] = useState(false);
  const [isUnknown, setIsUnknown] = useState(false);
  const [receipt, setReceipt] = useState<CastReceipt | null>(null);
  const [problem, setProblem] = useState<Problem | null>(null);
  const {busy, send} = useRequest();
  useEffect(() => void reload(), [reload]);

  const races = data?.races ?? [];
  // Somebody may have left the ballot while the member's checks were done again.
  const marks = data ? marksOnPaper(allMarks, races) : allMarks;
  const kind = (data && ballotKindOf(data.election)) ?? 'single';
  const race = races[at];
  const isComplete = races.map(known => raceComplete(kind, known, marks[known.id]));

  const mark = (raceId: string, marked: string[]) => {
    setMarks(known => ({...known, [raceId]: marked}));
    setFullRace(null);
  };
  const goTo = (place: number) => {
    setFullRace(null);
    setAt(place);
  };

  const settle = (outcome: Outcome) => {
    setIsUnknown(outcome.state === 'unknown');
    if (outcome.state === 'recorded') setReceipt(outcome.receipt);
    if (outcome.state !== 'notCast') return;
    setIsReviewing(false);
    setProblem({message: outcome.message, needsRecheck: outcome.needsRecheck ?? false});
  };

  return {
    election: data?.election ?? null,
    isLoading: loading && !data,
    failed: error !== null,
    reload,
    /** This app knows the election's way of voting. */
    canBeCast: data !== null && ballotKindOf(data.election) !== null,

    kind,
    races,
    marks,
    at,
    race,
    isComplete,
    isFull: race !== undefined && fullRace === race.id,
    goTo,
    tap: (candidateId: string) => {
      if (!race) return;
      const marked = marks[race.id];
      if (kind === 'single') return mark(race.id, pickSingle(marked, candidateId));
      if (kind === 'ranked') return mark(race.id, toggleRank(marked, candidateId));
      const ticked = toggleApproval(marked, candidateId, approvalMaxOf(race));
      if (ticked.full) setFullRace(race.id);
      else mark(race.id, ticked.marks);
    },
    undoLast: () => race && mark(race.id, undoLastRank(marks[race.id])),
    startAgain: () => race && mark(race.id, []),

    isReviewing,
    review: () => setIsReviewing(true),
    backToBallot: (place = at) => {
      setIsReviewing(false);
      goTo(place);
    },

    cast: () => void send(() => urn.cast(buildCastBody(kind, races, marks)), settle),
    lookAgain: () => void send(urn.lookAgain, settle),
    isCasting: busy,
    /** The ballot was sent, and nobody knows yet what became of it. */
    isUnknown,
    receipt,
    problem,
    forgetProblem: () => setProblem(null),
  };
}

export type OpenBallot = ReturnType<typeof useBallot>;
