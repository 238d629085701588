import {useFocusEffect, useNavigation} from '@react-navigation/native';
import {useCallback} from 'react';
import {useAuthStore} from '../../core/session/session';
import type {HomeTile} from '../../core/shell/featureParts';
import {useCanvassStore} from './canvassStore';

/** Whether the member is a canvasser, and how many walk lists she has; null for everybody else. */
export function useCanvasser(): {lists: number} | null {
  const isMember = useAuthStore(session => Boolean(session.user?.organizationId));
  const {me, unavailable, loadMe} = useCanvassStore();
  useFocusEffect(
    useCallback(() => {
      if (isMember) void loadMe();
    }, [isMember, loadMe]),
  );
  return isMember && !unavailable && me?.canWalk ? {lists: me.lists.length} : null;
}

export function useCanvassHomeTile(): HomeTile | null {
  const navigation = useNavigation();
  const canvasser = useCanvasser();
  if (!canvasser) return null;
  const {lists} = canvasser;
  return {
    label: 'Canvass',
    icon: 'map-pin',
    tone: 'green',
    badge: lists,
    accessibilityLabel: lists ? `Canvass, ${lists} walk lists` : 'Canvass',
    onPress: () => navigation.navigate('CanvassHome'),
  };
}
