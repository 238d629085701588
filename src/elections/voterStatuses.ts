import {useShallow} from 'zustand/react/shallow';
import {ApiError, isForbidden} from '../core/api/ApiError';
import {rejectEmpty} from '../core/api/answers';
import {apiClient} from '../core/api/apiClient';
import {EMPTY_ANSWER} from '../core/readers';
import {dedupeRequest, forgetRecentAnswers} from '../core/requests/dedupeRequest';
import {RETRY_PACE, useRetryWhile} from '../core/requests/useRetryWhile';
import {createStoreUntil} from '../core/session/createStoreUntil';
import {useAuthStore} from '../core/session/session';
import {currentOwner, isCurrentOwner} from '../core/session/WorkOwner';
import {fewAtOnce} from '../platform/fewAtOnce';
import {by} from './order';
import {hasVotedIn, receiptCodesOf} from './receiptCodes';
import {type Election, readVoterStatus, type VoterStatus} from './records';
import {BALLOT_STATUSES, RESULT_STATUSES} from './statuses';
import {isVerifiedToVote} from './verifiedToVote';

/**
 * Whether the member has voted in an election, or is on its roll. "unknown" if no request has ever succeeded, or if she
 * has sent a ballot whose outcome isn't known yet.
 */
export type Participation = 'notVoted' | 'unknown' | 'voted' | 'notOnRoll';

export interface VoterRecord {
  participation: Participation;
  /** The server's answer, if there was one. */
  status: VoterStatus | null;
  /** True if the last request failed: the record comes from an earlier one, if there was any. */
  isUnchecked?: boolean;
  /** True if nothing can change this record any more. */
  isFinal?: boolean;
}

/** No record means that the server hasn't answered yet. */
export type VoterRecords = Readonly<Record<Election['id'], VoterRecord>>;

type NumberedRecords = Record<Election['id'], VoterRecord & {requestNo: number}>;

/** Home, the list, an election's page and the ballot share these records, so that none of them shows an old one. */
const useRecordStore = createStoreUntil<NumberedRecords>('signOut')(() => ({}));
let requestCount = 0;

/** Given elections, returns only their records. The page is then not drawn again for each of hundreds of others. */
export const useVoterRecords = (elections?: readonly Election[]): VoterRecords =>
  useRecordStore(
    useShallow((records: NumberedRecords) =>
      elections
        ? Object.fromEntries(elections.flatMap(({id}) => (records[id] ? [[id, records[id]]] : [])))
        : records,
    ),
  );

const codeCountOf = (status: VoterStatus | null | undefined) => receiptCodesOf(status).length;

function noteRecord(electionId: string, record: VoterRecord, requestNo: number) {
  const current = useRecordStore.getState()[electionId];
  const isOutdated = current && current.requestNo > requestNo;
  // Receipt codes that the phone has already received must not disappear. Nor may a record without a status, such as
  // after a refused request, replace "voted".
  const saysLess =
    codeCountOf(current?.status) > codeCountOf(record.status) ||
    (current?.participation === 'voted' && !record.status);
  if (isOutdated || saysLess) return;
  const noted = {...record, requestNo};
  const isUnchanged = current && JSON.stringify({...current, requestNo}) === JSON.stringify(noted);
  // Home and the list aren't rendered again for a response that says the same as the last one.
  if (isUnchanged) current.requestNo = requestNo;
  else useRecordStore.setState({[electionId]: noted});
}

/**
 * Marks a record as unchecked after a failed request, and keeps what it says. The response to an earlier request, if it
 * still comes, can replace the record.
 */
function noteFailure(electionId: string, requestNo: number) {
  const noRecord: NumberedRecords[string] = {participation: 'unknown', status: null, requestNo: 0};
  const {
    participation,
    status,
    isFinal,
    requestNo: lastAnswered,
  } = useRecordStore.getState()[electionId] ?? noRecord;
  if (lastAnswered < requestNo && !isFinal && !codeCountOf(status)) {
    noteRecord(electionId, {participation, status, isUnchecked: true}, lastAnswered);
  }
}

/** Notes that the member's ballot was recorded. Later answers may add receipt codes and the time. */
export function noteCastBallot(electionId: string, status: VoterStatus) {
  requestCount += 1;
  noteRecord(electionId, {participation: 'voted', status}, requestCount);
}

/** Until a member is verified she is on no roll. Once she is, answers from before that aren't used again. */
const dedupeKey = (electionId: string) =>
  `voterStatus.${electionId}.${isVerifiedToVote(useAuthStore.getState().user)}`;

/** Makes the app ask anew whether a verified member is on the roll, if she wasn't a moment ago. */
export function forgetNotOnRoll(electionId: string) {
  const wasNotOnRoll = useRecordStore.getState()[electionId]?.participation === 'notOnRoll';
  if (wasNotOnRoll && isVerifiedToVote(useAuthStore.getState().user)) {
    forgetRecentAnswers(dedupeKey(electionId));
  }
}

/** Notes that a ballot is being sent: "not voted" may no longer be true. */
export function noteSentBallot(electionId: string) {
  requestCount += 1;
  noteRecord(electionId, {participation: 'unknown', status: null}, requestCount);
  forgetRecentAnswers(dedupeKey(electionId));
}

/**
 * Treats a 404 as an empty answer. It doesn't mean that the member isn't on the roll: her voter status may not exist yet.
 */
function emptyWhenMissing(error: unknown) {
  if (error instanceof ApiError && error.status === 404) return EMPTY_ANSWER;
  throw error;
}

/**
 * Requests a voter status and records it. An empty answer counts as "not voted", so that the member can vote. After she
 * has sent a ballot, an empty answer tells nothing: then pass `rejectEmpty` as `read`.
 */
async function requestAndRecord(
  {id, status: electionStatus}: Election,
  read = (answer: unknown) => answer,
): Promise<VoterStatus | null> {
  const owner = currentOwner();
  requestCount += 1;
  const requestNo = requestCount;
  const isOver = RESULT_STATUSES.includes(electionStatus ?? '');
  const note = (record: VoterRecord) => {
    if (isCurrentOwner(owner)) noteRecord(id, record, requestNo);
  };
  try {
    const answer = await apiClient.getVoterStatus(id).catch(emptyWhenMissing);
    const checked =
      useRecordStore.getState()[id]?.participation === 'voted' ? rejectEmpty(answer) : read(answer);
    const status = readVoterStatus(checked);
    const participation = hasVotedIn(status) ? 'voted' : 'notVoted';
    note({participation, status, isFinal: codeCountOf(status) > 0 || (isOver && checked !== EMPTY_ANSWER)});
    return status;
  } catch (error) {
    if (isForbidden(error)) {
      note({participation: 'notOnRoll', status: null, isFinal: isOver});
      return null;
    }
    if (isCurrentOwner(owner)) noteFailure(id, requestNo);
    throw error;
  }
}

const lacksCodes = (status: VoterStatus | null | undefined) =>
  hasVotedIn(status) && codeCountOf(status) < (status?.votedPositions || 1);

/**
 * Loads the voter status of an election, unless it is recent or final. While receipt codes are missing, a refreshed
 * page asks even for a final one. Never fails.
 */
async function askForVoterStatus(election: Election): Promise<void> {
  const {isFinal, status} = useRecordStore.getState()[election.id] ?? {};
  if (isFinal && !lacksCodes(status)) return;
  const withinMs = isFinal ? Number.POSITIVE_INFINITY : undefined;
  await dedupeRequest(dedupeKey(election.id), () => requestAndRecord(election), withinMs).catch(() => {});
}

/**
 * Asks the server whether the member has voted. Even an answer from a moment ago isn't used again: her ballot may have
 * arrived since then.
 * Returns null if the server doesn't say. Never fails.
 */
export function askWhetherVoted(electionId: string): Promise<VoterStatus | null> {
  forgetRecentAnswers(dedupeKey(electionId));
  return requestAndRecord({id: electionId}, rejectEmpty).catch(() => null);
}

/** More parallel requests than usual, because the receipts wait for all voter statuses. */
const MAX_PARALLEL = 8;

const mayHaveBallot = ({status}: Election) => BALLOT_STATUSES.includes(status ?? '');

/**
 * Loads the voter statuses of all elections where the member may have a ballot, the open ones first: there may be
 * hundreds of old ones. One that fails doesn't stop the others.
 */
export function askForVoterStatuses(elections: readonly Election[]) {
  const owner = currentOwner();
  const withBallot = elections
    .filter(mayHaveBallot)
    .sort(by(({status}) => BALLOT_STATUSES.indexOf(status ?? '')));
  const ask = async (election: Election) => {
    if (isCurrentOwner(owner)) await askForVoterStatus(election);
  };
  return fewAtOnce(withBallot, ask, MAX_PARALLEL);
}

/** Loads only voter statuses that aren't known yet, such as that of an election that has just opened. */
export const askForNewVoterStatuses = (elections: readonly Election[]) =>
  askForVoterStatuses(elections.filter(({id}) => !useRecordStore.getState()[id]));

/** True if the last request for this voter status failed, or if a ballot was sent whose outcome isn't known yet. */
export const couldNotCheck = (record: VoterRecord | undefined) =>
  record !== undefined && (record.participation === 'unknown' || record.isUnchecked === true);

/** Returns the voter statuses for a page that shows these elections, and retries those that couldn't be loaded. */
export function useVoterRecordsWithRetry(elections: readonly Election[], mayRetry = true): VoterRecords {
  const records = useVoterRecords(elections);
  const unchecked = elections.filter(({id}) => couldNotCheck(records[id]));
  useRetryWhile(mayRetry && unchecked.length > 0, () => askForVoterStatuses(unchecked), RETRY_PACE);
  return records;
}

/** True once each election has a voter status, or couldn't be checked. */
export const areAllAnswered = (elections: readonly Election[], records: VoterRecords) =>
  elections.every(election => !mayHaveBallot(election) || records[election.id]);
