import {useFocusEffect, useNavigation} from '@react-navigation/native';
import {useCallback, useEffect} from 'react';
import {useRemote} from '../../core/asking/useRemote';
import {onPushOpen} from '../../core/push/push';
import {useAuthStore} from '../../core/session/session';
import type {HomeTile} from '../../core/shell/featureParts';
import {openInTab} from '../../core/ways/openInTab';
import {eventsApi} from '../eventsApi';
import {hasUnusedPass, readEvents} from '../records';
import {eventsPushTarget} from './eventsPushTarget';

/** The home page's way to the events. It also follows the notifications about events and volunteering. */
export function useEventsHomeTile(): HomeTile | null {
  const navigation = useNavigation();
  const isMember = useAuthStore(session => Boolean(session.user?.organizationId));
  const {data: events, refresh} = useRemote(async () => readEvents(await eventsApi.mine()));
  useFocusEffect(
    useCallback(() => {
      if (isMember) void refresh();
    }, [isMember, refresh]),
  );

  useEffect(
    () =>
      onPushOpen(push => {
        const target = eventsPushTarget(push);
        if (target) openInTab(navigation, 'Home', target.screen, target.params as never);
      }),
    [navigation],
  );

  if (!isMember) return null;
  const hasPass = events?.some(hasUnusedPass);
  return {
    label: 'Events',
    icon: 'clock',
    tone: 'green',
    dot: hasPass,
    accessibilityLabel: hasPass ? 'Events, you have a delegate pass' : 'Events',
    onPress: () => navigation.navigate('EventsList'),
  };
}
