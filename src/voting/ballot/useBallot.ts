import {useMemo, useState} from 'react';
import {AccessibilityInfo} from 'react-native';
import {useRefreshOnFocus} from '../../core/requests/useRefreshOnFocus';
import {useRemote} from '../../core/requests/useRemote';
import {
  approvalMaxOf,
  askForBallotPaper,
  askForElection,
  type BallotMarks,
  ballotKindOf,
  buildCastBody,
  forgetElection,
  pickSingle,
  raceComplete,
  readBallotPaper,
  readElection,
  toggleApproval,
  toggleRank,
  undoLastRank,
  useRefreshAtVotingTimes,
} from '../../elections';
import {tr} from '../../i18n';
import type {BallotBox} from './BallotBox';
import {takeMarks} from './keptMarks';
import {type BallotRace, ballotRaces, marksOnPaper} from './races';
import {useCast} from './useCast';
import '../texts/ballot';

/** Asks the server, not the cache: voting may have ended during the checks. */
async function askForFreshElection(electionId: string) {
  forgetElection(electionId);
  const election = readElection(await askForElection(electionId));
  if (!election) throw new Error('The server knows no such election.');
  return election;
}

async function askForBallot(electionId: string) {
  const [election, paper] = await Promise.all([
    askForFreshElection(electionId),
    askForBallotPaper(electionId),
  ]);
  return {election, races: ballotRaces(readBallotPaper(paper), election)};
}

/**
 * One ballot from its first mark to its receipt, on a member's phone and on a station's tablet. Nothing of it is saved,
 * and nothing leaves the phone before the cast.
 */
export function useBallot(electionId: string, ballotBox: BallotBox) {
  const {data, error, reload, update} = useRemote(() => askForBallot(electionId));
  const election = data?.election ?? null;
  const reloadElection = () =>
    askForFreshElection(electionId).then(
      latest => update(ballot => ({...ballot, election: latest})),
      () => {},
    );
  useRefreshOnFocus(() => (data ? reloadElection() : reload()));
  useRefreshAtVotingTimes(
    useMemo(() => election && [election], [election]),
    reloadElection,
  );
  const [kept] = useState(() => takeMarks(electionId));
  const [allMarks, setMarks] = useState<BallotMarks>(kept.marks);
  const [chosenIndex, setChosenIndex] = useState(kept.raceIndex);
  const [fullRaceId, setFullRaceId] = useState<string | null>(null);
  /** The races as the voter reviews them: a reload must not change what she has read and casts. */
  const [reviewed, setReviewed] = useState<BallotRace[] | null>(null);

  const races = reviewed ?? data?.races ?? [];
  // A marked candidate may have left the ballot while the voter repeated her checks.
  const marks = data ? marksOnPaper(allMarks, races) : allMarks;
  const kind = (election && ballotKindOf(election)) ?? 'single';
  const raceIndex = Math.max(0, Math.min(chosenIndex, races.length - 1));
  const race = races[raceIndex];
  const isComplete = races.map(one => raceComplete(kind, one, marks[one.id]));

  const mark = (raceId: string, marked: string[]) => {
    setMarks(previous => ({...previous, [raceId]: marked}));
    setFullRaceId(null);
  };
  const goToRace = (index: number) => {
    setFullRaceId(null);
    setChosenIndex(index);
  };

  const {cast, ...outcome} = useCast(ballotBox, () => {
    setReviewed(null);
    void reloadElection();
    // The cast may have been refused because the candidates have changed.
    askForBallotPaper(electionId)
      .then(readBallotPaper)
      .then(
        paper => update(ballot => ({...ballot, races: ballotRaces(paper, ballot.election)})),
        () => {},
      );
  });
  // If the server sends no status, the ballot stays open: the server can still refuse the cast. While the ballot is being
  // sent, the page waits for the response.
  const isClosed = !!election?.status && election.status !== 'VOTING_OPEN' && !outcome.isCasting;
  // The page now says that voting is closed. A message about a failed cast must not return if voting opens again.
  if (isClosed && outcome.problem) outcome.closeProblem();

  return {
    election,
    /** Voting has ended, or is suspended. */
    isClosed,
    failed: error !== null,
    reload,
    /** True if this app supports the election's voting method. */
    canBeCast: election !== null && ballotKindOf(election) !== null,

    kind,
    races,
    marks,
    hasMarks: Object.values(marks).some(marked => marked.length > 0),
    /** The index of the race on the page. */
    raceIndex,
    /** The index that the voter chose. `raceIndex` can differ from it, when races have disappeared. */
    chosenIndex,
    race,
    isComplete,
    isFull: race !== undefined && fullRaceId === race.id,
    goToRace,
    tap: (candidateId: string) => {
      if (!race) return;
      const marked = marks[race.id];
      if (kind === 'single') return mark(race.id, pickSingle(marked, candidateId));
      if (kind === 'ranked') return mark(race.id, toggleRank(marked, candidateId));
      const max = approvalMaxOf(race);
      const ticked = toggleApproval(marked, candidateId, max);
      if (!ticked.full) return mark(race.id, ticked.marks);
      setFullRaceId(race.id);
      // Announced each time: the note on the page stays the same, so it would be read out only once.
      AccessibilityInfo.announceForAccessibility(tr('elections.ballot.tickFull', {max}));
    },
    undoLast: () => race && mark(race.id, undoLastRank(marks[race.id])),
    startAgain: () => race && mark(race.id, []),

    isReviewing: reviewed !== null,
    review: () => setReviewed(races),
    backToBallot: (index = raceIndex) => {
      setReviewed(null);
      // The candidates may have been loaded again, so this race may have moved or be gone.
      goToRace(data?.races.findIndex(({id}) => id === races[index]?.id) ?? 0);
    },

    cast: () => cast(buildCastBody(kind, races, marks)),
    ...outcome,
  };
}

export type OpenBallot = ReturnType<typeof useBallot>;
