import {useIsFocused, useNavigation, usePreventRemove} from '@react-navigation/native';
import {useEffect, useEffectEvent, useState} from 'react';
import {useWindowDimensions} from 'react-native';
import {useParams} from '../core/navigation/useParams';
import {useT} from '../i18n';
import {Alert} from '../platform/Alert';
import {useLeaveGuard} from '../platform/LeaveGuard';
import {Pill} from '../ui';
import {BallotPages} from './ballot/BallotPages';
import {ChecksEndNote} from './ballot/ChecksEndNote';
import {keepMarks} from './ballot/keptMarks';
import {memberBallotBox} from './ballot/memberBallotBox';
import {useBallot} from './ballot/useBallot';
import {CastReceiptPage} from './receipts/CastReceiptPage';
import {expireToken, expiryOf} from './recheck/grant';
import {useBackToElection} from './useBackToElection';
import './texts/ballot';

const BACK_STEPS = ['GO_BACK', 'POP', 'POP_TO_TOP'];

/** A member's own ballot, from the first mark to the receipt. */
export function VotingScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const isFocused = useIsFocused();
  const isNarrow = useWindowDimensions().width < 360;
  const {electionId, reAuthToken} = useParams('Voting');
  const [ballotBox] = useState(() => memberBallotBox(electionId, reAuthToken));
  const [expiresAt] = useState(() => expiryOf(reAuthToken));
  const ballot = useBallot(electionId, ballotBox);
  const {receipt, election, problem, closeProblem, marks, raceIndex, hasMarks, mayBeRecorded} = ballot;
  const backToElection = useBackToElection(electionId);

  // Leaves in an effect: before the next render, `usePreventRemove` would still stop the navigation.
  const [exit, setExit] = useState<{leave: () => void} | null>(null);
  useEffect(() => exit?.leave(), [exit]);

  // Once the ballot is over, going back opens the election's page. The page before, with the checks, would be useless.
  const isOver = receipt !== null || ballot.isClosed;
  const wouldLoseMarks = hasMarks && !isOver && !exit;
  useLeaveGuard(wouldLoseMarks);
  usePreventRemove(wouldLoseMarks || (isOver && !exit), ({data: {action}}) => {
    const canGoToTop = isOver && action.type === 'POP_TO_TOP';
    if (!BACK_STEPS.includes(action.type) || canGoToTop) return navigation.dispatch(action);
    if (isOver) return setExit({leave: backToElection});
    Alert.alert(
      t('elections.ballot.leaveQ'),
      t(mayBeRecorded ? 'elections.ballot.leaveUnknownBody' : 'elections.ballot.leaveBody'),
      [
        {text: t('elections.ballot.stay'), style: 'cancel'},
        {
          text: t('elections.ballot.leave'),
          style: 'destructive',
          onPress: () => navigation.dispatch(action),
        },
      ],
    );
  });

  const recheck = () => {
    expireToken(reAuthToken);
    keepMarks(electionId, {marks, raceIndex});
    // Going back leads to the checks, which lie below this page in the stack.
    setExit({leave: navigation.goBack});
  };

  const showProblem = useEffectEvent(({title, message, needsRecheck}: NonNullable<typeof problem>) => {
    const close = () => {
      closeProblem();
      if (needsRecheck) recheck();
    };
    return Alert.alert(title, message, [
      {text: t(needsRecheck ? 'elections.ballot.recheck' : 'common.retry'), onPress: close},
    ]);
  });
  useEffect(() => {
    if (problem && isFocused) return showProblem(problem);
  }, [problem, isFocused]);

  if (receipt && election) {
    return (
      <CastReceiptPage
        receipt={receipt}
        election={election}
        onBack={() => setExit({leave: backToElection})}
        onAllReceipts={() => navigation.navigate('Receipts')}
      />
    );
  }
  return (
    <BallotPages
      ballot={ballot}
      pill={
        Boolean(reAuthToken) && (
          <Pill
            tone="mintOnInk"
            icon="check"
            label={t('elections.ballot.faceRechecked')}
            // On two lines, as wide as the longer word, so that the election's title beside it can be read.
            style={isNarrow && ({width: 'min-content'} as object)}
          />
        )
      }
      note={<ChecksEndNote expiresAt={expiresAt} onRecheck={recheck} />}
      onLeave={navigation.goBack}
    />
  );
}
