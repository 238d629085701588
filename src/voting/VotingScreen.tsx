import {useIsFocused, useNavigation, usePreventRemove} from '@react-navigation/native';
import {useEffect, useEffectEvent, useState} from 'react';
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
import {endOf, refuseToken} from './recheck/grant';
import {useBackToElection} from './useBackToElection';
import './texts/ballot';

const BACK_STEPS = ['GO_BACK', 'POP', 'POP_TO_TOP'];

/** A member's own ballot, from the first mark to the receipt. */
export function VotingScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const isFocused = useIsFocused();
  const {electionId, reAuthToken} = useParams('Voting');
  const [ballotBox] = useState(() => memberBallotBox(electionId, reAuthToken));
  const ballot = useBallot(electionId, ballotBox);
  const {receipt, election, problem, forgetProblem, marks, at, hasMarks, mayBeRecorded} = ballot;
  const backToElection = useBackToElection(electionId);

  // Leaves in an effect: before the next render, `usePreventRemove` would still stop the navigation.
  const [exit, setExit] = useState<{by: () => void} | null>(null);
  useEffect(() => exit?.by(), [exit]);

  // Once the ballot is over, going back skips the checks: they would open no ballot.
  const isOver = receipt !== null || ballot.isClosed;
  const wouldLose = hasMarks && !isOver && !exit;
  useLeaveGuard(wouldLose);
  usePreventRemove(wouldLose || (isOver && !exit), ({data: {action}}) => {
    const isPastChecks = isOver && action.type === 'POP_TO_TOP';
    if (!BACK_STEPS.includes(action.type) || isPastChecks) return navigation.dispatch(action);
    if (isOver) return setExit({by: backToElection});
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
    if (reAuthToken) refuseToken(reAuthToken);
    keepMarks(electionId, {marks, at});
    // Going back leads to the checks, which lie below this page in the stack.
    setExit({by: navigation.goBack});
  };

  const tell = useEffectEvent(({title, message, needsRecheck}: NonNullable<typeof problem>) => {
    const read = () => {
      forgetProblem();
      if (needsRecheck) recheck();
    };
    return Alert.alert(title, message, [
      {text: t(needsRecheck ? 'elections.ballot.recheck' : 'common.retry'), onPress: read},
    ]);
  });
  useEffect(() => {
    if (problem && isFocused) return tell(problem);
  }, [problem, isFocused]);

  if (receipt && election) {
    return (
      <CastReceiptPage
        receipt={receipt}
        election={election}
        onBack={() => setExit({by: backToElection})}
        onAllReceipts={() => navigation.navigate('Receipts')}
      />
    );
  }
  const endsAt = endOf(reAuthToken ?? '');
  return (
    <BallotPages
      ballot={ballot}
      pill={reAuthToken && <Pill tone="mintOnInk" icon="check" label={t('elections.ballot.faceRechecked')} />}
      note={endsAt !== undefined && <ChecksEndNote endsAt={endsAt} onRecheck={recheck} />}
      onLeave={navigation.goBack}
    />
  );
}
