import {useFocusEffect} from '@react-navigation/native';
import {useCallback, useEffect, useRef, useState} from 'react';
import {ApiError} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {useRemote} from '../../core/asking/useRemote';
import {givingInApp} from '../../core/build/distribution';
import {useAuthStore} from '../../core/session/session';
import {useShellStore} from '../../core/shell/shellStore';
import {canGive, type MemberAppeals, readMemberAppeals} from '../../giving';
import {readSupportConversations, readUnreadCounts, useCurrentCounts} from '../../messaging';
import {fetchElectionOutline} from '../outline';
import type {Election} from '../records';
import {useOwnElections} from '../useOwnElections';
import {useVoterRecords} from '../voterStatuses';
import {timelineOf, votingClosesOf} from '../votingTimes';
import {latestWithResults, readLatestResult} from './latestResult';
import {pickHero} from './pickHero';

const {setElectionsToVote, setGivingOn, setUnread} = useShellStore.getState();

const GIVING_REFUSED = [403, 404, 409];
const SHOWN_CONVERSATIONS = 2;

async function askForGiving(): Promise<MemberAppeals | null> {
  if (!givingInApp()) return null;
  try {
    const appeals = readMemberAppeals(await apiClient.fundraisingAppeals());
    setGivingOn(canGive(appeals));
    return canGive(appeals) ? appeals : null;
  } catch (error) {
    if (!(error instanceof ApiError && GIVING_REFUSED.includes(error.status))) throw error;
    setGivingOn(false);
    return null;
  }
}

async function askForConversations() {
  const answer = await apiClient.supportConversations({limit: SHOWN_CONVERSATIONS});
  return readSupportConversations(answer).items.slice(0, SHOWN_CONVERSATIONS);
}

/** All that home shows of the server. Each part comes by itself, and none waits for a slower one. */
export function useHome() {
  const own = useOwnElections();
  const counts = useRemote(readUnreadCounts);
  const giving = useRemote(askForGiving);
  const conversations = useRemote(askForConversations);
  const records = useVoterRecords();
  const [refreshing, setRefreshing] = useState(false);

  const {elections} = own;
  const hero = elections && pickHero(elections, records);
  const unread = useCurrentCounts(counts.error ? null : counts.data);
  const electionsToVote =
    elections?.filter(({id, status}) => status === 'VOTING_OPEN' && records[id]?.standing === 'notVoted')
      .length ?? null;

  const [reloads] = useState([own.reload, counts.reload, giving.refresh, conversations.reload]);
  const hasLoaded = useRef(false);
  const load = useCallback(() => {
    // The start of the app has just asked for her profile.
    if (hasLoaded.current) void useAuthStore.getState().refreshProfile();
    hasLoaded.current = true;
    const [ownElections] = reloads.map(reload => reload());
    return ownElections;
  }, [reloads]);
  useFocusEffect(useCallback(() => void load(), [load]));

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
    ...own,
    hero,
    positions: usePositionCount(hero),
    records,
    electionsToVote,
    unread,
    couldNotCount: counts.error !== null,
    giving: giving.data,
    conversations: (!conversations.error && conversations.data) || [],
    latest: useLatestResult(elections),
    refreshing,
    refresh: async () => {
      setRefreshing(true);
      await load();
      setRefreshing(false);
    },
  };
}

/** How many races the first election has, where it can't tell when it closes. */
function usePositionCount(hero: Election | null) {
  const wantedId = hero?.status === 'VOTING_OPEN' && !votingClosesOf(timelineOf(hero)) ? hero.id : undefined;
  const count = useRemote(async () => {
    if (!wantedId) return null;
    const {positions} = await fetchElectionOutline(wantedId, useAuthStore.getState().user?.role);
    return {id: wantedId, positions: positions?.length ?? 0};
  });
  const {refresh} = count;
  useEffect(() => {
    if (wantedId) void refresh();
  }, [wantedId, refresh]);
  return count.data?.id === wantedId ? (count.data?.positions ?? null) : null;
}

function useLatestResult(elections: Election[] | null) {
  const election = elections && latestWithResults(elections);
  const result = useRemote(
    async () => election && readLatestResult(election, await apiClient.getElectionResults(election.id)),
  );
  const {refresh} = result;
  useEffect(() => {
    if (elections) void refresh();
  }, [elections, refresh]);
  return result.data?.election.id === election?.id ? result.data : null;
}
