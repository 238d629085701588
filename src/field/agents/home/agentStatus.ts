import type {TextKey} from '../../../i18n';
import '../../sending/texts';
import '../texts/home';

const words = (title: TextKey, line: TextKey) => ({title, line});
const applied = words('agent.status.applied', 'agent.status.appliedLine');
const AGENT_STATUS_WORDS: Record<string, typeof applied> = {
  APPLIED: applied,
  VETTED: words('agent.status.vetted', 'agent.status.vettedLine'),
  TRAINED: words('agent.status.trained', 'agent.status.postNext'),
  CONFIRMED: words('agent.status.ready', 'agent.status.postNext'),
  REJECTED: words('agent.job.notAccepted', 'agent.status.rejectedLine'),
  WITHDRAWN: words('agent.status.withdrawn', 'agent.status.withdrawnLine'),
};

export const agentStatusWords = (status: string) => AGENT_STATUS_WORDS[status] ?? applied;
