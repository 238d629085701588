import {useMemberRecord} from '../../useMemberRecord';
import {useAgentStore} from '../agentStore';
import type {AgentRecord} from '../records';

/** Returns the agent record of an organisation's member; null while it isn't known. */
export function useAgentMember(isRefreshing = false): AgentRecord | null {
  const me = useAgentStore(store => store.me);
  const unavailable = useAgentStore(store => store.unavailable);
  const load = useAgentStore(store => store.load);
  const isOutsider = unavailable || (me !== null && !me.agent);
  return useMemberRecord({name: 'agent', store: useAgentStore, load, isOutsider, isRefreshing}) ? me : null;
}
