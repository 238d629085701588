import {useFocusEffect} from '@react-navigation/native';
import {useCallback} from 'react';
import {useAuthStore} from '../../../core/session/session';
import {useAgentStore} from '../agentStore';
import type {MonitoringMe} from '../records';

/** What is known of a member of an organisation as an agent, read whenever the page comes to the front. */
export function useAgentMember(): MonitoringMe | null {
  const isMember = useAuthStore(session => Boolean(session.user?.organizationId));
  const {me, load} = useAgentStore();
  useFocusEffect(
    useCallback(() => {
      if (isMember) void load();
    }, [isMember, load]),
  );
  return isMember ? me : null;
}
