import {isNotOffered} from '../../core/api/ApiError';
import {rejectEmpty} from '../../core/api/answers';
import {now} from '../../core/clock';
import {keepIfSame} from '../../core/keepIfSame';
import {asRecord, asText, isRecord, textOrNull} from '../../core/readers';
import {createStoreUntil} from '../../core/session/createStoreUntil';
import {currentOwner, isCurrentOwner} from '../../core/session/WorkOwner';
import {cacheAnswer, cachedAnswer, forgetAnswer} from '../../core/storage/cachedAnswers';
import {deleteFile} from '../../platform/Files';
import {type HasPendingLoad, singleFlight} from '../singleFlight';
import type {DraftMedia} from './jobs';
import {monitoringApi} from './monitoringApi';
import {type AgentRecord, readAgentRecord} from './records';
import {isElectionOver, postingAndStatus, postsOf} from './workflow';

export const MAX_MEDIA = 6;

interface AgentState extends HasPendingLoad<AgentRecord | null> {
  /** The agent's record from the server, or the phone's saved copy of it. */
  me: AgentRecord | null;
  loading: boolean;
  failed: boolean;
  /** True when the organisation has no agents in the app. */
  unavailable: boolean;
  loadedAt: number | null;
  /** The posting that the agent last chose, reported for, or saw on home during its election. See `pickPost`. */
  postingId: string | null;
  /**
   * Null if the choice of `postingId` counts until its election is over. If the agent only viewed that posting, or
   * chose it after its election, this is the `postingAndStatus` of the posting that was first in the list then. Once
   * another posting is first, or the first one's election goes live, her choice no longer counts.
   */
  firstWhenChosen: string | null;
  chosenAt: number;
  /** The photos and videos of the incident that is being written. */
  draftMedia: DraftMedia[];
}

interface AgentActions {
  /** Never rejects. */
  load: () => Promise<AgentRecord | null>;
  /** Loads after a change on the server. A load that began earlier may not have that change. */
  reloadAfterChange: () => Promise<AgentRecord | null>;
  /**
   * Makes this the posting that agent mode shows and reports for, also after a restart. If the agent is only viewing it
   * on home (`isViewing`) while another election is live, a restart forgets it.
   */
  choose: (postingId: string, isViewing?: boolean) => void;
  addMedia: (item: DraftMedia) => void;
  removeMedia: (uri: string) => void;
  clearMedia: () => void;
}

const RECORD_KEY = 'agent.me';
const POSTING_KEY = 'agent.posting';
const DAY_MS = 86_400_000;

const initialState: AgentState = {
  me: null,
  loading: false,
  pendingLoad: null,
  failed: false,
  unavailable: false,
  loadedAt: null,
  postingId: null,
  firstWhenChosen: null,
  chosenAt: 0,
  draftMedia: [],
};

async function savedRecord() {
  const {answer} = (await cachedAnswer(RECORD_KEY)) ?? {};
  return isRecord(answer) && Array.isArray(asRecord(answer).elections) ? readAgentRecord(answer) : null;
}

async function savedChoice() {
  const {answer, at: chosenAt = 0} = (await cachedAnswer(POSTING_KEY)) ?? {};
  const {postingId, beside} = asRecord(answer);
  // `beside` is the stored `firstWhenChosen`. An older version stored none: with '', the choice ends as soon as another
  // posting's election is live.
  const firstWhenChosen = beside === null ? null : asText(beside);
  return {postingId: textOrNull(postingId), firstWhenChosen, chosenAt};
}

export const useAgentStore = createStoreUntil<AgentState & AgentActions>('signOut')((set, get) => {
  const load = async () => {
    const owner = currentOwner();
    set({loading: true});
    if (!get().postingId) {
      const saved = await savedChoice();
      if (isCurrentOwner(owner) && !get().postingId) set(saved);
    }
    // A choice older than a day ends once another election is live: it may have been for a trial report last week.
    if (get().firstWhenChosen === null && now() - get().chosenAt > DAY_MS) set({firstWhenChosen: ''});
    if (!get().me) {
      // Show the saved record first: on a weak connection, the agent can't wait for the server's answer.
      const me = await savedRecord();
      if (isCurrentOwner(owner) && !get().me) set({me});
    }
    try {
      const answer = await monitoringApi.me();
      if (!isCurrentOwner(owner)) return get().me;
      const {agent, elections} = get().me ?? {};
      if (agent || elections?.length) rejectEmpty(answer);
      const me = keepIfSame(get().me, readAgentRecord(answer));
      set({me, loading: false, failed: false, unavailable: false, loadedAt: now()});
      await cacheAnswer(RECORD_KEY, answer);
    } catch (error) {
      if (!isCurrentOwner(owner)) return get().me;
      const unavailable = isNotOffered(error);
      if (unavailable) void forgetAnswer(RECORD_KEY);
      const isSavedCopy = get().loadedAt === null;
      set({loading: false, failed: !unavailable, unavailable, ...(unavailable && isSavedCopy && {me: null})});
    }
    return get().me;
  };

  return {
    ...initialState,
    load: singleFlight(load, get, set),
    reloadAfterChange: async () => {
      await get().pendingLoad;
      return get().load();
    },
    choose: (postingId, isViewing = false) => {
      const posts = postsOf(get().me);
      const post = posts.find(({posting}) => posting.id === postingId);
      const isOnlyViewing = isViewing && post?.election.status !== 'LIVE';
      const isForgottenAtRestart = isOnlyViewing && posts[0]?.election.status === 'LIVE';
      const firstWhenChosen =
        post && (isOnlyViewing || isElectionOver(post)) ? postingAndStatus(posts[0]!) : null;
      set({postingId, firstWhenChosen, chosenAt: now()});
      if (!isForgottenAtRestart) void cacheAnswer(POSTING_KEY, {postingId, beside: firstWhenChosen});
    },
    addMedia: item => set({draftMedia: [...get().draftMedia, item].slice(0, MAX_MEDIA)}),
    removeMedia: uri => {
      set({draftMedia: get().draftMedia.filter(item => item.uri !== uri)});
      void deleteFile(uri).catch(() => {});
    },
    // Keep the files: the queue may still be copying them for the report.
    clearMedia: () => set({draftMedia: []}),
  };
});

/**
 * Changes the agent's record on the server, then reloads it. If the response to the change was lost, the record shows
 * whether the change was made. Throws if it wasn't made, or if nobody can tell.
 */
export async function changeRecord(
  change: () => Promise<unknown>,
  hasHappened: (me: AgentRecord | null) => boolean,
) {
  const {reloadAfterChange} = useAgentStore.getState();
  const failure = await change().then(
    () => null,
    (error: unknown) => error,
  );
  const me = await reloadAfterChange();
  if (failure && !hasHappened(me)) throw failure;
}
