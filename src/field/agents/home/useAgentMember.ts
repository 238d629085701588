import {useMemberRecord} from '../../useMemberRecord';
import {useAgentStore} from '../agentStore';
import type {MonitoringMe} from '../records';

/** What is known of a member of an organisation as an agent. */
export function useAgentMember(): MonitoringMe | null {
  const {me, load} = useAgentStore();
  return useMemberRecord('agent', useAgentStore, load) ? me : null;
}
