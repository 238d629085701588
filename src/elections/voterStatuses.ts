import {create} from 'zustand';
import {isRefused} from '../core/api/ApiError';
import {apiClient} from '../core/api/apiClient';
import {asRecord} from '../core/readers';
import {useAuthStore} from '../core/session/session';
import {isStillTheirs, whoseWork} from '../core/session/WorkOwner';
import {hasVotedIn} from './receiptCodes';
import type {Election, VoterStatus} from './records';
import {BALLOT_STATUSES} from './statuses';

/** How the member stands in an election: "unknown" when that couldn't be read. */
export type Standing = 'notVoted' | 'unknown' | 'voted' | 'notOnRoll';

export interface VoterRecord {
  standing: Standing;
  /** What the server told, when it did. */
  status: VoterStatus | null;
}

export type VoterRecords = Readonly<Record<Election['id'], VoterRecord>>;

interface Held {
  memberId: string | undefined;
  records: Record<Election['id'], VoterRecord & {question: number}>;
}

/** Home, the list, the detail and the ballot share what they know, so that none of them lags behind another. */
const useHeld = create<Held>()(() => ({memberId: undefined, records: {}}));
const NONE: VoterRecords = {};
let questions = 0;

export function useVoterRecords(): VoterRecords {
  const memberId = useAuthStore(session => session.user?.id);
  return useHeld(held => (held.memberId === memberId ? held.records : NONE));
}

function hold(electionId: string, record: VoterRecord, question: number) {
  const memberId = useAuthStore.getState().user?.id;
  useHeld.setState(held => {
    const records = held.memberId === memberId ? held.records : {};
    const known = records[electionId];
    const isOlder = known && known.question > question;
    // A cast ballot can't be taken back: whatever says otherwise was asked before it, or not answered.
    const forgetsVote = known?.standing === 'voted' && record.standing !== 'voted';
    if (isOlder || forgetsVote) return {memberId, records};
    return {memberId, records: {...records, [electionId]: {...record, question}}};
  });
}

/** Her ballot was recorded, as the server has just said. */
export function holdCastBallot(electionId: string, status: VoterStatus) {
  questions += 1;
  hold(electionId, {standing: 'voted', status: {hasVoted: true, ...status}}, questions);
}

export async function askForVoterStatus(electionId: string): Promise<void> {
  const owner = whoseWork();
  questions += 1;
  const question = questions;
  const record = await apiClient.getVoterStatus(electionId).then(
    (answer): VoterRecord => {
      const status: VoterStatus = asRecord(answer);
      return {standing: hasVotedIn(status) ? 'voted' : 'notVoted', status};
    },
    (error): VoterRecord => ({standing: isRefused(error) ? 'notOnRoll' : 'unknown', status: null}),
  );
  if (isStillTheirs(owner)) hold(electionId, record, question);
}

/** Asks for those in which she may have a ballot. None of them fails the others. */
export const askForVoterStatuses = (elections: readonly Election[]) =>
  Promise.all(
    elections
      .filter(({status}) => BALLOT_STATUSES.includes(status ?? ''))
      .map(({id}) => askForVoterStatus(id)),
  );
