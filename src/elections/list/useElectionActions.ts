import {useNavigation} from '@react-navigation/native';
import type {ComponentProps} from 'react';
import {useAuthStore} from '../../core/session/session';
import {useT} from '../../i18n';
import type {ActionButton} from '../../ui';
import {actionIn, canShowBallot, type ElectionFacts} from './facts';
import '../texts/elections';

type CardButton = Pick<
  ComponentProps<typeof ActionButton>,
  'title' | 'accessibilityLabel' | 'accessibilityHint'
> & {
  onPress: () => void;
};

/** Returns an election's buttons in the list: what the member can do there, and its details. */
export function useElectionActions(facts: ElectionFacts): {
  action: CardButton | null;
  details: CardButton;
  isReceipt: boolean;
} {
  const {t} = useT();
  const navigation = useNavigation();
  const user = useAuthStore(session => session.user);
  const {id, title} = facts.election;
  const open = () => navigation.navigate('ElectionDetail', {id});
  const vote = () => navigation.navigate('ReVerification', {electionId: id});

  const actions = {
    vote: {title: t('elections.voteNow'), onPress: canShowBallot(facts) ? vote : open},
    verify: {
      title: t('elections.verifyToVote'),
      accessibilityHint: t('elections.verifyToVoteHint'),
      onPress: open,
    },
    receipt: {title: t('elections.viewReceipt'), onPress: () => navigation.navigate('Receipts')},
  };
  const action = actionIn(facts, user);
  const button = action && actions[action];
  return {
    // With the same label on each card, a screen reader wouldn't say which election a button belongs to.
    action: button && {...button, accessibilityLabel: [button.title, title].filter(Boolean).join(', ')},
    details: {
      title: t('elections.details'),
      accessibilityLabel: t('elections.detailsOf', {title}),
      onPress: open,
    },
    isReceipt: action === 'receipt',
  };
}
