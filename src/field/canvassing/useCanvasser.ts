import {useNavigation} from '@react-navigation/native';
import type {HomeTile} from '../../core/shell/featureParts';
import {useMemberRecord, useTileForReports} from '../useMemberRecord';
import {useCanvassStore} from './canvassStore';
import {useCanvassJobs} from './useDoors';

/** Returns how many walk lists a canvasser has; null for everybody else. */
export function useCanvasser(isRefreshing = false): {listCount: number} | null {
  const me = useCanvassStore(canvass => canvass.me);
  const unavailable = useCanvassStore(canvass => canvass.unavailable);
  const loadMe = useCanvassStore(canvass => canvass.loadMe);
  const isOutsider = unavailable || (me !== null && !me.canWalk);
  const hasOrganization = useMemberRecord({
    name: 'canvasser',
    store: useCanvassStore,
    load: loadMe,
    isOutsider,
    isRefreshing,
  });
  return hasOrganization && !unavailable && me?.canWalk ? {listCount: me.lists.length} : null;
}

/** The home tile of canvassers, and of members whose knocks haven't all arrived. */
export function useCanvassHomeTile(isRefreshing: boolean): HomeTile | null {
  const navigation = useNavigation();
  const canvasser = useCanvasser(isRefreshing);
  const hasUnsent = useCanvassJobs().some(({status}) => status !== 'received');
  const isRecordKnown = useCanvassStore(({me, unavailable}) => me !== null || unavailable);
  const isShownForReports = useTileForReports(hasUnsent, isRecordKnown);
  if (!canvasser && !isShownForReports) return null;
  const listCount = canvasser?.listCount ?? 0;
  return {
    label: 'Canvass',
    icon: 'map-pin',
    tone: 'green',
    badge: listCount,
    accessibilityLabel: listCount ? `Canvass, ${listCount} walk lists` : 'Canvass',
    onPress: () => navigation.navigate('CanvassHome'),
  };
}
