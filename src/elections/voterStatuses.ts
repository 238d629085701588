import {isRefused} from '../core/api/ApiError';
import {notEmpty} from '../core/api/answers';
import {apiClient} from '../core/api/apiClient';
import {askRecently, forgetRecent} from '../core/asking/askRecently';
import {TRY_AGAIN, useAskAgain} from '../core/asking/useAskAgain';
import {NOTHING} from '../core/readers';
import {createUntil} from '../core/session/createUntil';
import {isStillTheirs, whoseWork} from '../core/session/WorkOwner';
import {fewAtOnce} from '../platform/fewAtOnce';
import {by} from './order';
import {hasVotedIn, receiptCodesOf} from './receiptCodes';
import {type Election, readVoterStatus, type VoterStatus} from './records';
import {BALLOT_STATUSES, RESULT_STATUSES} from './statuses';

/** How the member stands in an election: "unknown" when that could never be read. */
export type Standing = 'notVoted' | 'unknown' | 'voted' | 'notOnRoll';

export interface VoterRecord {
  standing: Standing;
  /** What the server told, when it did. */
  status: VoterStatus | null;
  /** The last question got no answer: this is what was known before, if anything. */
  isUnchecked?: boolean;
  /** Nothing can change it any more. */
  isFinal?: boolean;
}

/** An election that is missing hasn't been answered for yet. */
export type VoterRecords = Readonly<Record<Election['id'], VoterRecord>>;

type Held = Record<Election['id'], VoterRecord & {question: number}>;

/** Home, the list, the detail and the ballot share what they know, so that none of them lags behind another. */
const useHeld = createUntil<Held>('signOut')(() => ({}));
let questions = 0;

export const useVoterRecords = (): VoterRecords => useHeld();

const codesIn = (status: VoterStatus | null | undefined) => receiptCodesOf(status).length;

function hold(electionId: string, record: VoterRecord, question: number) {
  const known = useHeld.getState()[electionId];
  const isOlder = known && known.question > question;
  // Codes outweigh any status with fewer. Else the one asked last counts, and a refusal to tell one is none.
  const isProven =
    codesIn(known?.status) > codesIn(record.status) || (known?.standing === 'voted' && !record.status);
  if (isOlder || isProven) return;
  useHeld.setState({[electionId]: {...record, question}});
}

/** No answer says nothing new: what is known stays, and so does an answer that is still on its way. */
function holdFailure(electionId: string, question: number) {
  const nothing: Held[string] = {standing: 'unknown', status: null, question: 0};
  const {standing, status, isFinal, question: answered} = useHeld.getState()[electionId] ?? nothing;
  if (answered < question && !isFinal && !codesIn(status)) {
    hold(electionId, {standing, status, isUnchecked: true}, answered);
  }
}

/** Her ballot was recorded, as its codes prove. The server may still tell more of them, and when it came. */
export function holdCastBallot(electionId: string, status: VoterStatus) {
  questions += 1;
  hold(electionId, {standing: 'voted', status}, questions);
}

const recentName = (electionId: string) => `standing.${electionId}`;

/** She sends a ballot: that she hasn't voted is no longer known. */
export function holdSentBallot(electionId: string) {
  questions += 1;
  hold(electionId, {standing: 'unknown', status: null}, questions);
  forgetRecent(recentName(electionId));
}

/** An empty answer keeps nobody from voting, but says nothing of a ballot: after one was sent `read` is `notEmpty`. */
async function askAndHold(
  {id, status: electionStatus}: Election,
  read = (answer: unknown) => answer,
): Promise<VoterStatus | null> {
  const owner = whoseWork();
  questions += 1;
  const question = questions;
  const isOver = RESULT_STATUSES.includes(electionStatus ?? '');
  const tell = (record: VoterRecord) => {
    if (isStillTheirs(owner)) hold(id, record, question);
  };
  try {
    const told = await apiClient.getVoterStatus(id);
    const answer = useHeld.getState()[id]?.standing === 'voted' ? notEmpty(told) : read(told);
    const status = readVoterStatus(answer);
    const standing = hasVotedIn(status) ? 'voted' : 'notVoted';
    tell({standing, status, isFinal: codesIn(status) > 0 || (isOver && answer !== NOTHING)});
    return status;
  } catch (error) {
    if (isRefused(error)) {
      tell({standing: 'notOnRoll', status: null, isFinal: isOver});
      return null;
    }
    if (isStillTheirs(owner)) holdFailure(id, question);
    throw error;
  }
}

const lacksCodes = (status: VoterStatus | null | undefined) =>
  hasVotedIn(status) && codesIn(status) < (status?.votedPositions || 1);

/**
 * Asks how she stands in an election, unless that was asked just now or can't change any more. For the codes of a ballot
 * that was told without them a refreshed page asks all the same. Never fails.
 */
async function askForVoterStatus(election: Election): Promise<void> {
  const {isFinal, status} = useHeld.getState()[election.id] ?? {};
  if (isFinal && !lacksCodes(status)) return;
  const withinMs = isFinal ? Number.POSITIVE_INFINITY : undefined;
  await askRecently(recentName(election.id), () => askAndHold(election), withinMs).catch(() => {});
}

/**
 * Asks anew, however lately that was asked: a ballot may have arrived since. Null when the server doesn't tell. Never
 * fails.
 */
export function askWhetherVoted(electionId: string): Promise<VoterStatus | null> {
  forgetRecent(recentName(electionId));
  return askAndHold({id: electionId}, notEmpty).catch(() => null);
}

/** Her receipts wait for all of them. */
const SMALL_ANSWERS_AT_ONCE = 8;

const mayHaveBallot = ({status}: Election) => BALLOT_STATUSES.includes(status ?? '');

/**
 * Asks for those in which she may have a ballot, the open ones first: an organisation may have held hundreds. None of
 * them fails the others.
 */
export function askForVoterStatuses(elections: readonly Election[]) {
  const owner = whoseWork();
  const wanted = elections
    .filter(mayHaveBallot)
    .sort(by(({status}) => BALLOT_STATUSES.indexOf(status ?? '')));
  const ask = async (election: Election) => {
    if (isStillTheirs(owner)) await askForVoterStatus(election);
  };
  return fewAtOnce(wanted, ask, SMALL_ANSWERS_AT_ONCE);
}

/** Asks only for those of which nothing is known, such as an election that has just opened. */
export const askForNewVoterStatuses = (elections: readonly Election[]) =>
  askForVoterStatuses(elections.filter(({id}) => !useHeld.getState()[id]));

/** The last question for how she stands there got no answer. */
export const couldNotCheck = (record: VoterRecord | undefined) =>
  record !== undefined && (record.standing === 'unknown' || record.isUnchecked === true);

/** How she stands, for a page that shows these elections: while it couldn't be checked, the page asks again by itself. */
export function useStandings(elections: readonly Election[]): VoterRecords {
  const records = useVoterRecords();
  const unchecked = elections.filter(({id}) => couldNotCheck(records[id]));
  useAskAgain(unchecked.length > 0, () => askForVoterStatuses(unchecked), TRY_AGAIN);
  return records;
}

/** Whether it's told of every election how she stands there, or that it couldn't be checked. */
export const areAllAnswered = (elections: readonly Election[], records: VoterRecords) =>
  elections.every(election => !mayHaveBallot(election) || records[election.id]);
