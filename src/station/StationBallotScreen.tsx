import {
  CommonActions,
  type RouteProp,
  useNavigation,
  usePreventRemove,
  useRoute,
} from '@react-navigation/native';
import {useEffect, useState} from 'react';
import {Alert} from 'react-native';
import {useT} from '../i18n';
import {Pill} from '../ui';
import {BallotPages, useBallot} from '../voting';
import '../voting/texts/ballot';
import {StationReceiptPage} from './StationReceiptPage';
import {stationUrn} from './stationUrn';
import './texts';
import {stopVote} from './voteCheck';

type Route = RouteProp<{StationBallot: {electionId: string; station: true}}, 'StationBallot'>;

/** The member's ballot on the officer's tablet, which is hers until it is cast or given back. */
export function StationBallotScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const {electionId} = useRoute<Route>().params;
  const [urn] = useState(() => stationUrn(electionId));
  const ballot = useBallot(electionId, urn);
  const {receipt, election, problem, forgetProblem, isCasting, isUnknown} = ballot;

  // The page is left only once its guard has let go.
  const [isOver, setIsOver] = useState(false);
  const backToOfficer = () => setIsOver(true);
  useEffect(() => {
    if (isOver) navigation.dispatch(CommonActions.reset({index: 0, routes: [{name: 'StationHome'}]}));
  }, [isOver, navigation]);

  const leave = () => {
    if (receipt) return backToOfficer();
    // Nobody knows yet whether she has voted.
    if (isCasting) return;
    const [question, body] = isUnknown
      ? [t('elections.ballot.leaveQ'), t('elections.ballot.leaveUnknownBody')]
      : [t('station.vote.handBackQ'), t('station.vote.handBackBody')];
    Alert.alert(question, body, [
      {text: t('station.vote.keepVoting'), style: 'cancel'},
      {
        text: t('station.vote.handBack'),
        style: 'destructive',
        onPress: () => {
          void stopVote();
          backToOfficer();
        },
      },
    ]);
  };
  usePreventRemove(!isOver, leave);

  useEffect(() => {
    if (!problem) return;
    forgetProblem();
    Alert.alert(t('elections.ballot.notCast'), problem.message, [{text: t('common.retry')}]);
  }, [problem, forgetProblem, t]);

  const pill = <Pill tone="mintOnInk" icon="lock" label={t('station.vote.private')} />;
  return receipt && election ? (
    <StationReceiptPage receipt={receipt} election={election} pill={pill} onDone={backToOfficer} />
  ) : (
    <BallotPages ballot={ballot} pill={pill} onLeave={leave} />
  );
}
