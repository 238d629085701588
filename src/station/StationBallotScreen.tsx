import {CommonActions, useNavigation, usePreventRemove} from '@react-navigation/native';
import {useEffect, useEffectEvent, useState} from 'react';
import {View} from 'react-native';
import {useParams} from '../core/ways/useParams';
import {useT} from '../i18n';
import {Alert} from '../platform/Alert';
import {useLeaveGuard} from '../platform/LeaveGuard';
import {useScreenOn} from '../platform/useScreenOn';
import {Pill, useAnnounced} from '../ui';
import {BallotPages, useBallot} from '../voting';
import '../voting/texts/ballot';
import {StationReceiptPage} from './StationReceiptPage';
import {StillVotingPage} from './StillVotingPage';
import {UNTOUCHED_SECONDS} from './stationRules';
import {useStationStore} from './stationStore';
import {stationUrn} from './stationUrn';
import './texts';
import {useUntouched} from './useUntouched';
import {stopVote} from './voteCheck';

/** The member's ballot on the officer's tablet, which is hers until it is cast or given back. */
export function StationBallotScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const {electionId} = useParams('StationBallot');
  const [urn] = useState(() => stationUrn(electionId));
  const ballot = useBallot(electionId, urn);
  const {receipt, election, problem, forgetProblem, isCasting, mayBeRecorded, hasMarks} = ballot;

  // The page is left only once its guard has let go.
  const [isOver, setIsOver] = useState(false);
  const backToOfficer = () => setIsOver(true);
  useEffect(() => {
    if (isOver) navigation.dispatch(CommonActions.reset({index: 0, routes: [{name: 'StationHome'}]}));
  }, [isOver, navigation]);
  // Readers often pass over the page that comes then, and she wouldn't know that the tablet is back.
  useAnnounced(isOver ? t('station.find') : null);

  const [question, body] = mayBeRecorded
    ? [t('elections.ballot.leaveQ'), t('elections.ballot.leaveUnknownBody')]
    : [t('station.vote.handBackQ'), t('station.vote.handBackBody')];
  const giveBack = () => {
    void stopVote();
    backToOfficer();
  };
  const leave = () => {
    // Cast, or stopped by the officer just as the tablet changed hands: a ballot kept open now could never be cast.
    if (!useStationStore.getState().vote) return backToOfficer();
    // Nobody knows yet whether she has voted.
    if (isCasting) return;
    if (ballot.isClosed && !mayBeRecorded) return giveBack();
    Alert.alert(question, body, [
      {text: t('station.vote.keepVoting'), style: 'cancel'},
      {text: t('station.vote.handBack'), style: 'destructive', onPress: giveBack},
    ]);
  };
  usePreventRemove(!isOver, leave);
  // After the cast too: the tablet keeps no copy of the codes.
  useLeaveGuard(hasMarks && !isOver);

  // A tablet that went dark would want the officer's own unlocking.
  useScreenOn();
  const {isUntouched, noteTouch, goOn} = useUntouched(UNTOUCHED_SECONDS, !isCasting);

  const tell = useEffectEvent(({title, message}: NonNullable<typeof problem>) =>
    Alert.alert(title, message, [{text: t('common.retry'), onPress: forgetProblem}]),
  );
  useEffect(() => {
    // Who waits for her ballot to arrive sees that the tablet is about to go back.
    if (problem && !isUntouched) return tell(problem);
  }, [problem, isUntouched]);

  const pill = <Pill tone="mintOnInk" icon="lock" label={t('station.vote.private')} />;
  if (receipt && election) {
    return <StationReceiptPage receipt={receipt} election={election} pill={pill} onDone={backToOfficer} />;
  }
  if (isUntouched) {
    return (
      <StillVotingPage question={question} body={body} pill={pill} onStay={goOn} onGiveBack={giveBack} />
    );
  }
  return (
    // A screen reader or a keyboard touches nothing, but moves the focus.
    <View onPointerDown={noteTouch} onFocus={noteTouch} style={{flex: 1}}>
      <BallotPages ballot={ballot} pill={pill} onLeave={leave} />
    </View>
  );
}
