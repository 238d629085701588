import {ApiError, isNotOffered} from '../../core/api/ApiError';
import {rejectEmpty} from '../../core/api/answers';
import {apiClient} from '../../core/api/apiClient';
import {nowIso} from '../../core/clock';
import {keepIfSame} from '../../core/keepIfSame';
import {listMyJobs, onChange} from '../../core/queue/jobQueue';
import {asRecord, asText, isRecord} from '../../core/readers';
import {createStoreUntil} from '../../core/session/createStoreUntil';
import {currentOwner, isCurrentOwner} from '../../core/session/WorkOwner';
import {cacheAnswer, cachedAnswer, forgetAnswer} from '../../core/storage/cachedAnswers';
import {type HasPendingLoad, singleFlight} from '../singleFlight';
import {doorWithKnocks, type LocalKnock} from './doorRules';
import {CANVASS_JOB, localKnocks} from './knocks';
import {type Canvasser, readCanvasser, readWalkList, type WalkList} from './records';

/** A walk list as saved on the phone. */
export interface SavedWalkList {
  /** The list, its campaign and its doors. */
  pkg: WalkList;
  savedAt: string;
}

const readSavedLists = (stored: unknown): CanvassState['lists'] =>
  Object.fromEntries(
    Object.entries(asRecord(stored)).flatMap(([id, list]) => {
      const {pkg, savedAt} = asRecord(list);
      return isRecord(pkg) ? [[id, {pkg: readWalkList(pkg), savedAt: asText(savedAt)}]] : [];
    }),
  );

interface CanvassState extends HasPendingLoad<void> {
  me: Canvasser | null;
  failed: boolean;
  /** True when the organisation doesn't use canvassing. */
  unavailable: boolean;
  lists: Record<string, SavedWalkList>;
  /** True for lists whose last load failed, so that the saved copy is shown. */
  offline: Record<string, boolean>;
  /** Lists that the server refused, with its reason. */
  refused: Record<string, string>;
  shareLocation: boolean;
  /** Settles once the phone's saved lists are read. */
  hydration: Promise<void> | null;
}

interface CanvassActions {
  loadMe: () => Promise<void>;
  openList: (listId: string) => Promise<void>;
  setShareLocation: (share: boolean) => void;
}

const ME_KEY = 'canvass.me';
const LISTS_KEY = 'canvass.lists';
/** Returns the storage name for what was entered at a door and isn't saved yet. */
export const doorDraftName = (doorId: string) => `canvass.door.${doorId}`;
const NOT_YOURS = 'This list is not yours any more.';

const initialState: CanvassState = {
  me: null,
  failed: false,
  unavailable: false,
  lists: {},
  offline: {},
  refused: {},
  shareLocation: false,
  hydration: null,
  pendingLoad: null,
};

const without = <Value>(values: Record<string, Value>, key: string) =>
  Object.fromEntries(Object.entries(values).filter(([name]) => name !== key));

const doorIdsOf = (lists: CanvassState['lists']) =>
  Object.values(lists).flatMap(({pkg}) => pkg.doors.map(({id}) => id));

const listWithKnocks = (pkg: WalkList, knocks: LocalKnock[]): WalkList =>
  knocks.length ? {...pkg, doors: pkg.doors.map(door => doorWithKnocks(door, knocks))} : pkg;

/** Returns this phone's knocks that the server has received. A list that was requested before then may lack them. */
const arrivedKnocks = (listId: string) =>
  localKnocks(
    listMyJobs(CANVASS_JOB).filter(({status}) => status === 'received'),
    listId,
  );

/** The canvasser's record and her walk lists, saved on the phone because doors may have no signal. */
export const useCanvassStore = createStoreUntil<CanvassState & CanvassActions>('signOut')((set, get) => {
  const readSaved = async () => {
    const owner = currentOwner();
    const [me, lists] = await Promise.all([cachedAnswer(ME_KEY), cachedAnswer(LISTS_KEY)]);
    if (!isCurrentOwner(owner)) return;
    if (lists) set({lists: readSavedLists(lists.answer)});
    if (me && !get().me) set({me: readCanvasser(me.answer)});
  };
  const hydrate = () => {
    const hydration = get().hydration ?? readSaved();
    set({hydration});
    return hydration;
  };
  const saveLists = (lists: CanvassState['lists']) => {
    // Once people are on none of the canvasser's lists, delete what she has entered about them.
    const stillListed = new Set(doorIdsOf(lists));
    for (const id of doorIdsOf(get().lists)) if (!stillListed.has(id)) void forgetAnswer(doorDraftName(id));
    set({lists});
    void cacheAnswer(LISTS_KEY, lists);
  };

  const load = async () => {
    await hydrate();
    const owner = currentOwner();
    try {
      const answer = await apiClient.call('GET', '/canvass/me');
      if (!isCurrentOwner(owner)) return;
      if (get().me?.canWalk) rejectEmpty(answer);
      const me = readCanvasser(answer);
      const assigned = new Set(me.lists.map(({id}) => id));
      const {lists} = get();
      const stillAssigned = Object.fromEntries(Object.entries(lists).filter(([id]) => assigned.has(id)));
      if (Object.keys(stillAssigned).length < Object.keys(lists).length) saveLists(stillAssigned);
      set({me: keepIfSame(get().me, me), failed: false, unavailable: false});
      void cacheAnswer(ME_KEY, answer);
    } catch (error) {
      if (!isCurrentOwner(owner)) return;
      set({unavailable: isNotOffered(error), failed: !isNotOffered(error)});
      if (isNotOffered(error)) void forgetAnswer(ME_KEY);
    }
  };

  return {
    ...initialState,
    loadMe: singleFlight(load, get, set),

    openList: async listId => {
      await hydrate();
      const owner = currentOwner();
      try {
        const answer = await apiClient.call('GET', `/canvass/walk-lists/${encodeURIComponent(listId)}`);
        if (!isCurrentOwner(owner)) return;
        rejectEmpty(answer);
        const answered = listWithKnocks(readWalkList(answer), arrivedKnocks(listId));
        const {lists} = get();
        const pkg = keepIfSame(lists[listId]?.pkg, answered);
        saveLists({...lists, [listId]: {pkg, savedAt: nowIso()}});
        set({offline: {...get().offline, [listId]: false}, refused: without(get().refused, listId)});
      } catch (error) {
        if (!isCurrentOwner(owner)) return;
        if (!(error instanceof ApiError) || ![403, 404, 409].includes(error.status)) {
          return set({offline: {...get().offline, [listId]: true}});
        }
        saveLists(without(get().lists, listId));
        set({refused: {...get().refused, [listId]: error.message || NOT_YOURS}});
      }
    },

    setShareLocation: shareLocation => set({shareLocation}),
  };
});

/** Writes each knock that has arrived into its saved list, whichever page is open, so that no door is offered twice. */
onChange(job => {
  if (job.kind !== CANVASS_JOB || job.status !== 'received') return;
  const listId = String(asRecord(job.meta).listId ?? '');
  const {lists} = useCanvassStore.getState();
  const saved = lists[listId];
  // Empty if the job belongs to another member.
  const knocks = arrivedKnocks(listId);
  if (!saved || !knocks.length) return;
  const next = {...lists, [listId]: {...saved, pkg: listWithKnocks(saved.pkg, knocks)}};
  useCanvassStore.setState({lists: next});
  void cacheAnswer(LISTS_KEY, next);
});
