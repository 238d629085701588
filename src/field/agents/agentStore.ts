import {isNotOffered, lostAnswerError} from '../../core/api/ApiError';
import {rejectEmpty} from '../../core/api/answers';
import {now} from '../../core/clock';
import {asRecord, asText, isRecord, textOrNull} from '../../core/readers';
import {createStoreUntil} from '../../core/session/createStoreUntil';
import {currentOwner, isCurrentOwner} from '../../core/session/WorkOwner';
import {cacheAnswer, cachedAnswer, forgetAnswer} from '../../core/storage/cachedAnswers';
import {deleteFile} from '../../platform/Files';
import {singleFlight, type WithLoad} from '../singleFlight';
import type {DraftMedia} from './jobs';
import {monitoringApi} from './monitoringApi';
import {type MonitoringMe, readMe} from './records';
import {isOver, postingAndStatus, postsOf} from './workflow';

export const MOST_MEDIA = 6;

interface AgentState extends WithLoad<MonitoringMe | null> {
  /** The agent's record from the server, or the phone's saved copy of it. */
  me: MonitoringMe | null;
  loading: boolean;
  failed: boolean;
  /** True when the organisation has no agents in the app. */
  unavailable: boolean;
  loadedAt: number | null;
  /** The posting that the agent last chose, reported for, or saw on home with a live election. See `pickPost`. */
  postingId: string | null;
  /**
   * The `postingAndStatus` of the posting that was first in the list, if the agent only looked at `postingId` or chose
   * it after its election. Null otherwise: then her choice counts until its election is over.
   */
  beside: string | null;
  chosenAt: number;
  /** For the incident that is being written. */
  draftMedia: DraftMedia[];
}

interface AgentActions {
  /** Never rejects. */
  load: () => Promise<MonitoringMe | null>;
  /** Loads after a change on the server. A load that began earlier may not have that change. */
  loadAfresh: () => Promise<MonitoringMe | null>;
  /**
   * Makes agent mode report for this posting. This outlasts a restart, except for a mere look (`isLook`) while
   * another election is live.
   */
  choose: (postingId: string, isLook?: boolean) => void;
  addMedia: (item: DraftMedia) => void;
  removeMedia: (uri: string) => void;
  clearMedia: () => void;
}

const KEPT = 'agent.me';
const KEPT_POSTING = 'agent.posting';
const DAY_MS = 86_400_000;

const nothing: AgentState = {
  me: null,
  loading: false,
  underWay: null,
  failed: false,
  unavailable: false,
  loadedAt: null,
  postingId: null,
  beside: null,
  chosenAt: 0,
  draftMedia: [],
};

async function keptMe() {
  const {answer} = (await cachedAnswer(KEPT)) ?? {};
  return isRecord(answer) && Array.isArray(asRecord(answer).elections) ? readMe(answer) : null;
}

async function keptPosting() {
  const {answer, at: chosenAt = 0} = (await cachedAnswer(KEPT_POSTING)) ?? {};
  const {postingId, beside} = asRecord(answer);
  // An older version saved no `beside`. With '', a posting whose election is live takes the place of this one.
  return {postingId: textOrNull(postingId), beside: beside === null ? null : asText(beside), chosenAt};
}

export const useAgentStore = createStoreUntil<AgentState & AgentActions>('signOut')((set, get) => {
  const load = async () => {
    const owner = currentOwner();
    set({loading: true});
    if (!get().postingId) {
      const before = await keptPosting();
      if (isCurrentOwner(owner) && !get().postingId) set(before);
    }
    // After a day, this choice gives way to a live election: it may come from a trial report last week.
    if (get().beside === null && now() - get().chosenAt > DAY_MS) set({beside: ''});
    if (!get().me) {
      // Show the saved record first: on a weak connection, the agent can't wait for the server's answer.
      const me = await keptMe();
      if (isCurrentOwner(owner) && !get().me) set({me});
    }
    try {
      const answer = await monitoringApi.me();
      if (!isCurrentOwner(owner)) return get().me;
      const {agent, elections} = get().me ?? {};
      if (agent || elections?.length) rejectEmpty(answer);
      set({me: readMe(answer), loading: false, failed: false, unavailable: false, loadedAt: now()});
      await cacheAnswer(KEPT, answer);
    } catch (error) {
      if (!isCurrentOwner(owner)) return get().me;
      const unavailable = isNotOffered(error);
      if (unavailable) void forgetAnswer(KEPT);
      const isSavedCopy = get().loadedAt === null;
      set({loading: false, failed: !unavailable, unavailable, ...(unavailable && isSavedCopy && {me: null})});
    }
    return get().me;
  };

  return {
    ...nothing,
    load: singleFlight(load, get, set),
    loadAfresh: async () => {
      await get().underWay;
      return get().load();
    },
    choose: (postingId, isLook = false) => {
      const posts = postsOf(get().me);
      const post = posts.find(({posting}) => posting.id === postingId);
      const isOnlyLook = isLook && post?.election.status !== 'LIVE';
      const isForgottenAtRestart = isOnlyLook && posts[0]?.election.status === 'LIVE';
      const beside = post && (isOnlyLook || isOver(post)) ? postingAndStatus(posts[0]!) : null;
      set({postingId, beside, chosenAt: now()});
      if (!isForgottenAtRestart) void cacheAnswer(KEPT_POSTING, {postingId, beside});
    },
    addMedia: item => set({draftMedia: [...get().draftMedia, item].slice(0, MOST_MEDIA)}),
    removeMedia: uri => {
      set({draftMedia: get().draftMedia.filter(item => item.uri !== uri)});
      void deleteFile(uri).catch(() => {});
    },
    // Keep the files: the queue may still be copying them for the report.
    clearMedia: () => set({draftMedia: []}),
  };
});

/**
 * Changes the agent's record on the server, then reloads it to see whether the change was made, since the response
 * may be lost. Throws if it wasn't made, or if nobody can tell.
 */
export async function changeRecord(
  change: () => Promise<unknown>,
  hasHappened: (me: MonitoringMe | null) => boolean,
) {
  const {loadAfresh} = useAgentStore.getState();
  const failure = await change().then(
    () => null,
    (reason: unknown) => reason,
  );
  const me = await loadAfresh();
  if (!hasHappened(me)) throw failure ?? lostAnswerError();
}
