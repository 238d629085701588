import {type NavigationProp, type ParamListBase, StackActions} from '@react-navigation/native';
import type {StationVote} from './records';
import {nextVoteStep} from './stationRules';

/** Replaces this page with the next step to the member's ballot: a photo, or the hand-over. */
export function openNextVoteStep(
  navigation: Pick<NavigationProp<ParamListBase>, 'dispatch'>,
  vote: StationVote,
) {
  const step = nextVoteStep(vote);
  navigation.dispatch(
    step === 'handOver'
      ? StackActions.replace('StationHandover')
      : StackActions.replace('StationVoteCapture', {kind: step}),
  );
}
