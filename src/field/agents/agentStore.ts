import {isNotOffered, mayBeDone} from '../../core/api/ApiError';
import {notEmpty} from '../../core/api/answers';
import {now} from '../../core/clock';
import {asRecord, asText, isRecord, textOrNull} from '../../core/readers';
import {createUntil} from '../../core/session/createUntil';
import {isStillTheirs, whoseWork} from '../../core/session/WorkOwner';
import {forgetAnswer, keepAnswer, keptAnswer} from '../../core/storage/keptAnswers';
import {deleteFile} from '../../platform/Files';
import {oneLoad, type WithLoad} from '../oneLoad';
import type {DraftMedia} from './jobs';
import {monitoringApi} from './monitoringApi';
import {type MonitoringMe, readMe} from './records';
import {isOver, postsOf, standingText} from './workflow';

export const MOST_MEDIA = 6;

interface AgentState extends WithLoad<MonitoringMe | null> {
  /** The agent's record: the server's, or what the phone kept of it. */
  me: MonitoringMe | null;
  loading: boolean;
  /** The last load had no answer. */
  failed: boolean;
  /** The organisation has no agents in the app. */
  unavailable: boolean;
  loadedAt: number | null;
  /** The posting that she last chose, reported for or was shown live. `pickPost` tells how long it counts. */
  postingId: string | null;
  /** If she only turned to it, before its day or after: the posting that stood first, as `standingText` tells it. */
  beside: string | null;
  chosenAt: number;
  /** Taken for the incident that is being written. */
  draftMedia: DraftMedia[];
}

interface AgentActions {
  /** It never fails. */
  load: () => Promise<MonitoringMe | null>;
  /** After a change on the server: a load that began before it knows nothing of it. */
  loadAfresh: () => Promise<MonitoringMe | null>;
  /** From now on this posting counts, also after a restart. Where she only looks away from a live one, that doesn't last. */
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
  const {answer} = (await keptAnswer(KEPT)) ?? {};
  return isRecord(answer) && Array.isArray(asRecord(answer).elections) ? readMe(answer) : null;
}

async function keptPosting() {
  const {answer, at: chosenAt = 0} = (await keptAnswer(KEPT_POSTING)) ?? {};
  const {postingId, beside} = asRecord(answer);
  // The version before kept also where she had only looked: such a posting gives way to one whose election is live.
  return {postingId: textOrNull(postingId), beside: beside === null ? null : asText(beside), chosenAt};
}

/** What agent mode knows. */
export const useAgentStore = createUntil<AgentState & AgentActions>('signOut')((set, get) => {
  const load = async () => {
    const owner = whoseWork();
    set({loading: true});
    if (!get().postingId) {
      const before = await keptPosting();
      if (isStillTheirs(owner) && !get().postingId) set(before);
    }
    // Last week's report may have been a first try, and phones keep an app open for days.
    if (get().beside === null && now() - get().chosenAt > DAY_MS) set({beside: ''});
    if (!get().me) {
      // At once: on a weak line the server's answer may take longer than an agent can wait at her station.
      const me = await keptMe();
      if (isStillTheirs(owner) && !get().me) set({me});
    }
    try {
      const answer = await monitoringApi.me();
      if (!isStillTheirs(owner)) return get().me;
      const {agent, elections} = get().me ?? {};
      if (agent || elections?.length) notEmpty(answer);
      set({me: readMe(answer), loading: false, failed: false, unavailable: false, loadedAt: now()});
      await keepAnswer(KEPT, answer);
    } catch (error) {
      if (!isStillTheirs(owner)) return get().me;
      const unavailable = isNotOffered(error);
      if (unavailable) void forgetAnswer(KEPT);
      const wasKept = get().loadedAt === null;
      set({loading: false, failed: !unavailable, unavailable, ...(unavailable && wasKept && {me: null})});
    }
    return get().me;
  };

  return {
    ...nothing,
    load: oneLoad(load, get, set),
    loadAfresh: async () => {
      await get().underWay;
      return get().load();
    },
    choose: (postingId, isLook = false) => {
      const posts = postsOf(get().me);
      const post = posts.find(({posting}) => posting.id === postingId);
      const isAside = isLook && post?.election.status !== 'LIVE';
      const isPassing = isAside && posts[0]?.election.status === 'LIVE';
      const beside = post && (isAside || isOver(post)) ? standingText(posts[0]!) : null;
      set({postingId, beside, chosenAt: now()});
      if (!isPassing) void keepAnswer(KEPT_POSTING, {postingId, beside});
    },
    addMedia: item => set({draftMedia: [...get().draftMedia, item].slice(0, MOST_MEDIA)}),
    removeMedia: uri => {
      set({draftMedia: get().draftMedia.filter(item => item.uri !== uri)});
      void deleteFile(uri).catch(() => {});
    },
    // Their files stay: the report may still be on its way into the queue.
    clearMedia: () => set({draftMedia: []}),
  };
});

/**
 * Changes the agent's record on the server. When the answer is lost, the record tells whether that has happened; when
 * the record can't be read, the page would offer the same again without a word.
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
  if (!hasHappened(me)) throw failure ?? mayBeDone();
}
