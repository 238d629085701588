import type {ReactNode} from 'react';
import {View} from 'react-native';
import {useT} from '../i18n';
import {useMoveGuard} from '../platform/letPressesThrough';
import {ActionButton, PageTitle, Screen, TopBar, WhiteFooter} from '../ui';
import '../voting/texts/ballot';
import {ReturnCountdown} from './ReturnCountdown';
import {ANSWER_SECONDS} from './stationRules';
import './texts';
import {useCountdown} from './useCountdown';

interface StillVotingPageProps {
  question: string;
  body: string;
  pill: ReactNode;
  onStay: () => void;
  onGiveBack: () => void;
}

/** Hides the marks of a member who may have walked away, until she answers or the tablet goes back to the officer. */
export function StillVotingPage({question, body, pill, onStay, onGiveBack}: StillVotingPageProps) {
  const {t} = useT();
  const secondsLeft = useCountdown(ANSWER_SECONDS, onGiveBack);
  // "Give it back" appears where the member may be about to press "Next". Her tap would cancel her vote.
  const handBack = useMoveGuard({whenNew: true});
  return (
    <Screen
      tabBar={false}
      header={<TopBar variant="stack" title={t('elections.ballot.title')} hasHeadingBelow right={pill} />}
      footer={
        <WhiteFooter>
          <ActionButton variant="green" title={t('station.vote.keepVoting')} onPress={onStay} />
          <View ref={handBack}>
            <ActionButton variant="line" title={t('station.vote.handBack')} onPress={onGiveBack} />
          </View>
          <ReturnCountdown seconds={secondsLeft} />
        </WhiteFooter>
      }
    >
      <PageTitle title={question} line={body} />
    </Screen>
  );
}
