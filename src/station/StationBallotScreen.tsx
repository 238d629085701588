import {CommonActions, useNavigation, usePreventRemove} from '@react-navigation/native';
import {useEffect, useEffectEvent, useState} from 'react';
import {View} from 'react-native';
import {useParams} from '../core/navigation/useParams';
import {useT} from '../i18n';
import {Alert} from '../platform/Alert';
import {useLeaveGuard} from '../platform/LeaveGuard';
import {useScreenOn} from '../platform/useScreenOn';
import {Pill, useAnnounced} from '../ui';
import {BallotPages, useBallot} from '../voting';
import '../voting/texts/ballot';
import {StationReceiptPage} from './StationReceiptPage';
import {StillVotingPage} from './StillVotingPage';
import {stationBallotBox} from './stationBallotBox';
import {IDLE_SECONDS} from './stationRules';
import {useStationStore} from './stationStore';
import './texts';
import {cancelVote} from './stationVote';
import {useIdle} from './useIdle';

/** Shows a member's ballot on the officer's tablet, until it is cast or the tablet is given back. */
export function StationBallotScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const {electionId} = useParams('StationBallot');
  const [ballotBox] = useState(() => stationBallotBox(electionId));
  const ballot = useBallot(electionId, ballotBox);
  const {receipt, election, problem, closeProblem, isCasting, mayBeRecorded, hasMarks} = ballot;

  // The page is left in an effect: before the next render, `usePreventRemove` would still stop the navigation.
  const [isGivenBack, setIsGivenBack] = useState(false);
  const backToOfficer = () => setIsGivenBack(true);
  useEffect(() => {
    if (isGivenBack) navigation.dispatch(CommonActions.reset({index: 0, routes: [{name: 'StationHome'}]}));
  }, [isGivenBack, navigation]);
  // Screen readers often skip the next page's title, and the officer wouldn't know that the tablet is back.
  useAnnounced(isGivenBack ? t('station.find') : null);

  const [question, body] = mayBeRecorded
    ? [t('elections.ballot.leaveQ'), t('elections.ballot.leaveUnknownBody')]
    : [t('station.vote.handBackQ'), t('station.vote.handBackBody')];
  const giveBack = () => {
    void cancelVote();
    backToOfficer();
  };
  const leave = () => {
    // Without an open vote there is nothing to ask: the ballot was cast, or the officer cancelled the vote during the
    // hand-over.
    if (!useStationStore.getState().vote) return backToOfficer();
    // While the ballot is being sent, nobody knows whether it counts, so the tablet can't be given back.
    if (isCasting) return;
    if (ballot.isClosed && !mayBeRecorded) return giveBack();
    Alert.alert(question, body, [
      {text: t('station.vote.keepVoting'), style: 'cancel'},
      {text: t('station.vote.handBack'), style: 'destructive', onPress: giveBack},
    ]);
  };
  usePreventRemove(!isGivenBack, leave);
  // Guards the receipt too, not only the marks: a reload would lose its codes, of which the tablet keeps no copy.
  useLeaveGuard(hasMarks && !isGivenBack);

  // If the screen went dark, only the officer could unlock the tablet.
  useScreenOn();
  const {isIdle, noteTouch, resume} = useIdle(IDLE_SECONDS, !isCasting);

  const showProblem = useEffectEvent(({title, message}: NonNullable<typeof problem>) =>
    Alert.alert(title, message, [{text: t('common.retry'), onPress: closeProblem}]),
  );
  useEffect(() => {
    // The alert would cover the page that asks whether the member is still voting.
    if (problem && !isIdle) return showProblem(problem);
  }, [problem, isIdle]);

  const pill = <Pill tone="mintOnInk" icon="lock" label={t('station.vote.private')} />;
  if (receipt && election) {
    return <StationReceiptPage receipt={receipt} election={election} pill={pill} onDone={backToOfficer} />;
  }
  if (isIdle) {
    return (
      <StillVotingPage question={question} body={body} pill={pill} onStay={resume} onGiveBack={giveBack} />
    );
  }
  return (
    // A moving focus counts as a touch, because screen readers and keyboards cause no pointer events.
    <View onPointerDown={noteTouch} onFocus={noteTouch} style={{flex: 1}}>
      <BallotPages ballot={ballot} pill={pill} onLeave={leave} />
    </View>
  );
}
