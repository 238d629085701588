import {useMemberRecord} from '../../useMemberRecord';
import {useAgentStore} from '../agentStore';
import type {MonitoringMe} from '../records';

/** What is known of a member of an organisation as an agent. */
export function useAgentMember(isRefreshing = false): MonitoringMe | null {
  const {me, unavailable, load} = useAgentStore();
  const isOutsider = unavailable || (me !== null && !me.agent);
  return useMemberRecord({name: 'agent', store: useAgentStore, load, isOutsider, isRefreshing}) ? me : null;
}
