import {useNavigation} from '@react-navigation/native';
import {useEffect} from 'react';
import {dedupeRequest, forgetRecentAnswers} from '../../core/requests/dedupeRequest';
import {useRefreshOnFocus} from '../../core/requests/useRefreshOnFocus';
import {useRemote} from '../../core/requests/useRemote';
import {useAuthStore} from '../../core/session/session';
import type {HomeTile} from '../../core/shell/featureParts';
import {eventsApi} from '../eventsApi';
import {hasUnusedPass, readEvents} from '../records';

/** Returns home's tile for the events. */
export function useEventsHomeTile(isRefreshing: boolean): HomeTile | null {
  const navigation = useNavigation();
  const hasOrganization = useAuthStore(session => Boolean(session.user?.organizationId));
  const {data: events, refresh} = useRemote(async () =>
    readEvents(await dedupeRequest('events', eventsApi.mine)),
  );
  const load = () => hasOrganization && refresh();
  const loadFresh = () => {
    // The member may have just used her pass at a door, and a recent response would still say that she has one.
    forgetRecentAnswers('events');
    return load();
  };
  useRefreshOnFocus(loadFresh, {again: load});
  useEffect(() => {
    if (isRefreshing) void load();
  }, [isRefreshing]);

  if (!hasOrganization) return null;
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
