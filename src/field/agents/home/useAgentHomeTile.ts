import {useNavigation} from '@react-navigation/native';
import {useEffect} from 'react';
import {onPushOpen} from '../../../core/push/push';
import type {HomeTile} from '../../../core/shell/featureParts';
import {openInTab} from '../../../core/ways/openInTab';
import {useT} from '../../../i18n';
import {useAgentStore} from '../agentStore';
import '../texts/frame';
import {agentPushTarget, postsOf} from '../workflow';
import {useAgentMember} from './useAgentMember';

/** The tile of members with a posting. It also brings them from a push message to its page. */
export function useAgentHomeTile(): HomeTile | null {
  const {t} = useT();
  const navigation = useNavigation();
  const posts = postsOf(useAgentMember());

  useEffect(
    () =>
      onPushOpen(data => {
        const target = agentPushTarget(data);
        if (!target) return;
        void useAgentStore.getState().load();
        if (target.screen === 'AgentPost') openInTab(navigation, 'Home', 'AgentPost');
        else openInTab(navigation, 'Home', target.screen, target.params);
      }),
    [navigation],
  );

  if (!posts.length) return null;
  const hasNew = posts.some(({posting}) => !posting.confirmedAt);
  return {
    label: t('agent.entry.tile'),
    icon: 'officer',
    tone: 'ink',
    dot: hasNew,
    accessibilityLabel: t(hasNew ? 'agent.entry.tileNewPost' : 'agent.mode'),
    onPress: () => navigation.navigate('AgentHome'),
  };
}
