import {useNavigation} from '@react-navigation/native';
import {useT} from '../../../i18n';
import {ListRow, SectionHeader} from '../../../ui';
import {useAgentStore} from '../agentStore';
import '../texts/frame';
import {useAgentPost} from '../useAgent';
import {stationLine} from '../workflow';
import {useAgentMember} from './useAgentMember';

/** Opens agent mode from the settings. A member who hasn't applied can reach it only from here. */
export function AgentSection() {
  const {t} = useT();
  const navigation = useNavigation();
  const me = useAgentMember();
  const unavailable = useAgentStore(store => store.unavailable);
  const post = useAgentPost();
  if (!me || unavailable) return null;
  const row = me.agent
    ? ({
        tone: 'ink',
        title: t('agent.mode'),
        subtitle: post ? stationLine(post.posting) : t('agent.entry.yourApplication'),
      } as const)
    : ({tone: 'green', title: t('agent.entry.apply'), subtitle: t('agent.entry.applySub')} as const);
  return (
    <>
      <SectionHeader variant="title" title={t('agent.entry.partyAgents')} />
      <ListRow size="large" icon="officer" {...row} onPress={() => navigation.navigate('AgentHome')} />
    </>
  );
}
