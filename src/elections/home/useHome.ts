import {useEffect, useRef} from 'react';
import {isNotOffered} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {givingInApp} from '../../core/build/distribution';
import {dedupeRequest, SAME_MOMENT_MS} from '../../core/requests/dedupeRequest';
import {useRefresh} from '../../core/requests/useRefresh';
import {useRefreshOnFocus} from '../../core/requests/useRefreshOnFocus';
import {useRemote} from '../../core/requests/useRemote';
import {useRetryOnError} from '../../core/requests/useRetryWhile';
import {useAuthStore} from '../../core/session/session';
import {isGivingRefused, useShellStore} from '../../core/shell/shellStore';
import {canGive, loadSharedAppeals, type MemberAppeals} from '../../giving';
import {
  loadSharedUnreadCounts,
  readSupportConversations,
  useCurrentCounts,
  useReadSince,
} from '../../messaging';
import {askForResults} from '../askForResults';
import {askForOutline} from '../outline';
import type {Election} from '../records';
import {useOwnElections} from '../useOwnElections';
import {askWhetherVerified} from '../verifiedToVote';
import {useVoterRecords, useVoterRecordsWithRetry} from '../voterStatuses';
import {timelineOf, votingClosesOf} from '../votingTimes';
import {latestWithResults, readLatestResult} from './latestResult';
import {pickHero} from './pickHero';

const {setElectionsToVote, setGivingOn, setUnread} = useShellStore.getState();

const MAX_CONVERSATIONS = 2;

async function askForGiving(): Promise<MemberAppeals | null> {
  if (!givingInApp()) return null;
  try {
    const appeals = await loadSharedAppeals();
    setGivingOn(canGive(appeals));
    return canGive(appeals) ? appeals : null;
  } catch (error) {
    if (!isGivingRefused(error)) throw error;
    setGivingOn(false);
    return null;
  }
}

const isOpen = ({status}: Election) => status === 'VOTING_OPEN';

async function askForConversations() {
  const askedAt = performance.now();
  const answer = await apiClient.supportConversations({limit: MAX_CONVERSATIONS});
  return {askedAt, items: readSupportConversations(answer).items.slice(0, MAX_CONVERSATIONS)};
}

/** Loads all that home shows. The parts load separately, so that none waits for a slower one. */
export function useHome() {
  const ownElections = useOwnElections(isOpen);
  /** In milliseconds. Younger answers about messages are used again instead of a new request. */
  const maxAnswerAge = useRef<number | undefined>(undefined);
  const counts = useRemote(() => loadSharedUnreadCounts(maxAnswerAge.current));
  const conversations = useRemote(() =>
    dedupeRequest('conversations', askForConversations, maxAnswerAge.current),
  );
  const {items, askedAt = Number.POSITIVE_INFINITY} = conversations.data ?? {};
  const listedConversations = useReadSince(items, askedAt);
  const giving = useRemote(askForGiving);

  const {elections} = ownElections;
  const latest = elections && latestWithResults(elections);
  const records = useVoterRecords(
    (elections ?? []).filter(election => isOpen(election) || election === latest),
  );
  // The latest result says whether the member has voted. `useOwnElections` retries only for open elections.
  useVoterRecordsWithRetry(latest ? [latest] : [], !ownElections.failed);
  const heroElection = elections && pickHero(elections, records);
  const latestResult = useLatestResult(latest);
  const unread = useCurrentCounts(counts.data);
  const electionsToVote =
    elections?.filter(election => isOpen(election) && records[election.id]?.participation === 'notVoted')
      .length ?? null;

  const loadOthers = () =>
    Promise.all([counts.reload(), giving.refresh(), conversations.reload(), latestResult.refresh()]);
  const hasLoaded = useRef(false);
  const load = async (withinMs?: number) => {
    maxAnswerAge.current = withinMs;
    // At the start, the profile isn't loaded again: the app has just loaded it.
    if (hasLoaded.current) void askWhetherVerified();
    hasLoaded.current = true;
    void loadOthers();
    await ownElections.reload();
  };
  // The member may have read or written messages on the page that she returns from, so only new answers count then.
  useRefreshOnFocus(() => load(hasLoaded.current ? SAME_MOMENT_MS : undefined), {again: () => load()});
  // While the elections fail, nothing else is retried: a server that is just recovering shouldn't get all requests at
  // once. Nor are the elections loaded again because the messages fail.
  useRetryOnError(ownElections.failed ? null : counts.error, loadOthers);

  useEffect(() => {
    if (electionsToVote !== null) setElectionsToVote(electionsToVote);
  }, [electionsToVote]);
  useEffect(() => {
    const {messages, tickets} = unread ?? {};
    if (messages?.mine != null || tickets?.mine != null) {
      setUnread((messages?.mine ?? 0) + (tickets?.mine ?? 0));
    }
  }, [unread]);

  return {
    ...ownElections,
    heroElection,
    raceCount: useRaceCount(heroElection),
    records,
    electionsToVote,
    unread,
    unreadCountsFailed: counts.error !== null && !isNotOffered(counts.error),
    giving: giving.data,
    conversations: conversations.error ? [] : listedConversations,
    latestResult: latestResult.data,
    ...useRefresh(load),
  };
}

/** Returns how many races the election has, if there is no closing time to show instead. */
function useRaceCount(election: Election | null) {
  const wantedId =
    election?.status === 'VOTING_OPEN' && !votingClosesOf(timelineOf(election)) ? election.id : undefined;
  const count = useRemote(async () => {
    if (!wantedId) return null;
    const {raceCount} = await askForOutline(wantedId, useAuthStore.getState().user?.role);
    return {id: wantedId, raceCount};
  });
  const {refresh} = count;
  useEffect(() => {
    if (wantedId) void refresh();
  }, [wantedId, refresh]);
  return count.data?.id === wantedId ? (count.data?.raceCount ?? null) : null;
}

function useLatestResult(election: Election | null) {
  const {id, status} = election ?? {};
  const {data, refresh} = useRemote(async () => {
    return election && readLatestResult(election, await askForResults(election));
  });
  useEffect(() => {
    if (id && status) void refresh();
  }, [id, status, refresh]);
  return {data: data?.election.id === id ? data : null, refresh};
}
