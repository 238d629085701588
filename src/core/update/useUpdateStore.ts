import {APP_VERSION_CODE} from '../build/config';
import {createStoreUntil} from '../session/createStoreUntil';
import {checkForUpdate, dismissVersion, getCachedUpdate, getDismissedVersion} from './checkForUpdate';
import {isOutstanding, type UpdateInfo} from './updateInfo';

interface UpdateState {
  result: UpdateInfo | null;
  checkedAt: number | null;
  dismissedVersionCode: number | null;
  isChecking: boolean;
  hasHydrated: boolean;
  hydrate: () => Promise<void>;
  check: (options?: {force?: boolean}) => Promise<UpdateInfo | null>;
  dismissCurrent: () => void;
}

export const useUpdateStore = createStoreUntil<UpdateState>('appEnds')((set, get) => ({
  result: null,
  checkedAt: null,
  dismissedVersionCode: null,
  isChecking: false,
  hasHydrated: false,

  hydrate: async () => {
    try {
      const [cached, dismissedVersionCode] = await Promise.all([getCachedUpdate(), getDismissedVersion()]);
      set({
        result: cached?.result ?? null,
        checkedAt: cached?.checkedAt ?? null,
        dismissedVersionCode,
        hasHydrated: true,
      });
    } catch {
      set({hasHydrated: true});
    }
  },

  check: async (options = {}) => {
    if (get().isChecking) return get().result;
    set({isChecking: true});
    try {
      const result = await checkForUpdate(options);
      if (result) {
        const dismissedVersionCode = options.force ? null : get().dismissedVersionCode;
        set({result, checkedAt: Date.now(), dismissedVersionCode});
      }
      return result;
    } finally {
      set({isChecking: false});
    }
  },

  dismissCurrent: () => {
    const {result} = get();
    if (!result || result.updateRequired) return;
    set({dismissedVersionCode: result.latestVersionCode});
    void dismissVersion(result.latestVersionCode);
  },
}));

type Known = Pick<UpdateState, 'result' | 'dismissedVersionCode'>;

export const selectOutstandingUpdate = ({result, dismissedVersionCode}: Known) =>
  isOutstanding(result, dismissedVersionCode, APP_VERSION_CODE) ? result : null;

/** Returns the outstanding update if it is required. No ballot can be cast until it is installed. */
export function selectMandatoryUpdate(state: Known) {
  const update = selectOutstandingUpdate(state);
  return update?.updateRequired ? update : null;
}
