import {type NavigationProp, type ParamListBase, StackActions} from '@react-navigation/native';
import type {StationVote} from './records';
import {nextVoteStep} from './stationRules';

/** In place of this page comes what the member's ballot still needs: a photo, or the handing over. */
export function openNextVoteStep(
  navigation: Pick<NavigationProp<ParamListBase>, 'dispatch'>,
  vote: StationVote,
) {
  const step = nextVoteStep(vote);
  navigation.dispatch(
    step === 'hand'
      ? StackActions.replace('StationHandover')
      : StackActions.replace('StationVoteCapture', {kind: step}),
  );
}
