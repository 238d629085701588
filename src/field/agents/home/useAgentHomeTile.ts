import {useNavigation} from '@react-navigation/native';
import type {HomeTile} from '../../../core/shell/featureParts';
import {useT} from '../../../i18n';
import {useTileForReports} from '../../useMemberRecord';
import {useAgentStore} from '../agentStore';
import '../texts/frame';
import {useHasUnsent} from '../useAgent';
import {postsOf} from '../workflow';
import {useAgentMember} from './useAgentMember';

/** The home tile of members with a posting, and of those whose reports haven't all arrived. */
export function useAgentHomeTile(isRefreshing: boolean): HomeTile | null {
  const {t} = useT();
  const navigation = useNavigation();
  const posts = postsOf(useAgentMember(isRefreshing));
  const isRecordKnown = useAgentStore(({me, unavailable}) => me !== null || unavailable);
  const isShownForReports = useTileForReports(useHasUnsent(), isRecordKnown);

  if (!posts.length && !isShownForReports) return null;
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
