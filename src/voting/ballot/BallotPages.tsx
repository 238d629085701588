import type {ReactNode} from 'react';
import {useT} from '../../i18n';
import {EmptyState, FailedState, Screen, SkeletonCard, TopBar} from '../../ui';
import {MarkingPage} from './MarkingPage';
import {ReviewPage} from './ReviewPage';
import type {OpenBallot} from './useBallot';
import '../texts/ballot';
import '../../elections/texts/elections';

interface BallotPagesProps {
  ballot: OpenBallot;
  /** Shown beside the title, such as "Face re-checked" or "Private". */
  pill?: ReactNode;
  /** Shown above the buttons while the voter marks and reviews. */
  note?: ReactNode;
  onLeave: () => void;
}

/** Shows the pages of a ballot until it is cast. */
export function BallotPages({ballot, pill, note, onLeave}: BallotPagesProps) {
  const {t} = useT();
  if (ballot.election && ballot.canBeCast && !ballot.isClosed) {
    return ballot.isReviewing ? (
      <ReviewPage ballot={ballot} election={ballot.election} note={note} onLeave={onLeave} />
    ) : (
      <MarkingPage ballot={ballot} election={ballot.election} pill={pill} note={note} onLeave={onLeave} />
    );
  }
  return (
    <Screen
      page={ballot.isClosed ? 'closed' : undefined}
      header={
        <TopBar
          variant="stack"
          title={t('elections.ballot.title')}
          hasHeadingBelow={ballot.isClosed}
          subtitle={ballot.election?.title}
          onBack={onLeave}
        />
      }
    >
      {ballot.isClosed ? (
        <EmptyState
          icon="ballot-box"
          title={t('elections.ballot.closed')}
          body={t(ballot.mayBeRecorded ? 'elections.ballot.leaveUnknownBody' : 'elections.nothingCast')}
          actionLabel={t('elections.goBack')}
          onAction={onLeave}
        />
      ) : ballot.election ? (
        <EmptyState
          icon="ballot-box"
          title={t('elections.ballot.cannotVote')}
          body={`${t('elections.cannotCast')} ${t('elections.nothingCast')}`}
          actionLabel={t('elections.goBack')}
          onAction={onLeave}
        />
      ) : ballot.failed ? (
        <FailedState
          title={t('elections.ballot.loadFailed')}
          body={t('elections.ballot.loadFailedBody')}
          onRetry={ballot.reload}
        />
      ) : (
        <>
          <SkeletonCard />
          <SkeletonCard />
        </>
      )}
    </Screen>
  );
}
