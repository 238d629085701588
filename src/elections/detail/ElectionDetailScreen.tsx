import {useNavigation} from '@react-navigation/native';
import {RefreshControl, StyleSheet, View} from 'react-native';
import {useParams} from '../../core/navigation/useParams';
import {LastUpdatedNote, lastUpdatedText} from '../../core/requests/LastUpdatedNote';
import {useAuthStore} from '../../core/session/session';
import {useT} from '../../i18n';
import {
  Button,
  color,
  EmptyState,
  FailedState,
  Icon,
  ListRow,
  Screen,
  SkeletonCard,
  space,
  TopBar,
  Txt,
} from '../../ui';
import type {Election} from '../records';
import {canManageElection, canSeeLiveTurnout} from '../roles';
import {COMMAND_CENTRE_STATUSES, COUNTING_STATUSES, RESULT_STATUSES} from '../statuses';
import {isVerifiedToVote} from '../verifiedToVote';
import {About} from './About';
import {DetailHero} from './DetailHero';
import {OfficialActions} from './OfficialActions';
import {OnTheBallot} from './OnTheBallot';
import {Phases} from './Phases';
import {Results} from './Results';
import {racesOf} from './races';
import {StepsToVote} from './StepsToVote';
import {useElection} from './useElection';
import {voteOffer} from './voteOffer';
import '../texts/commandCentre';
import '../texts/detail';
import '../texts/elections';

/** Shows one election: what it is, its phases, who is on the ballot, and the member's steps to vote. */
export function ElectionDetailScreen() {
  const {id} = useParams('ElectionDetail');
  // A receipt can open another election on this same page. The key then drops the first election's state.
  return <ElectionPage key={id} id={id} />;
}

function ElectionPage({id}: {id: string}) {
  const {t} = useT();
  const navigation = useNavigation();
  const page = useElection(id);
  const {election, refreshing, refresh} = page;
  const isShown = election && page.isReady;
  return (
    <Screen
      header={
        <TopBar
          variant="stack"
          title={t('elections.election')}
          subtitle={
            page.outdatedSince
              ? lastUpdatedText(page.outdatedSince)
              : election?.organization?.name || undefined
          }
          onBack={navigation.goBack}
        />
      }
      refreshControl={isShown ? <RefreshControl refreshing={refreshing} onRefresh={refresh} /> : undefined}
    >
      {isShown ? (
        <ElectionContent page={page} election={election} />
      ) : page.isMissing ? (
        <EmptyState
          icon="ballot-box"
          title={t('elections.detail.notFound')}
          actionLabel={t('elections.goBack')}
          onAction={navigation.goBack}
        />
      ) : page.failed ? (
        <FailedState title={t('elections.detail.loadFailed')} onRetry={refresh} />
      ) : (
        <>
          <SkeletonCard />
          <SkeletonCard />
        </>
      )}
    </Screen>
  );
}

interface ElectionContentProps {
  page: ReturnType<typeof useElection>;
  election: Election;
}

function ElectionContent({page, election}: ElectionContentProps) {
  const {t} = useT();
  const navigation = useNavigation();
  const user = useAuthStore(session => session.user);
  const {paper, participation, refresh} = page;
  const status = election.status ?? '';
  const isOpen = status === 'VOTING_OPEN';
  const hasVoted = participation === 'voted';
  const offer = voteOffer(election, participation, user);
  // "Not on the roll" is shown only to a verified member: nobody else is on a roll yet. She can still try to vote,
  // because the server decides.
  const isNotOnRoll = participation === 'notOnRoll' && offer === 'vote';
  const hasResults = RESULT_STATUSES.includes(status);
  // While voting is open, turnout would sway those who haven't voted.
  const showsFigures = hasVoted || !isOpen;
  const races = paper && racesOf(paper);
  const raceCount = races && (races.length || paper.positions.length);

  const notes = [
    isOpen && !hasVoted && canSeeLiveTurnout(user?.role) && t('elections.detail.figuresNote'),
    page.isUnchecked && t('elections.detail.statusFailed'),
  ].filter(note => note !== false);

  return (
    <>
      <LastUpdatedNote cachedAt={page.cachedAt} />
      <DetailHero
        election={election}
        raceCount={raceCount}
        candidateCount={paper?.candidates.length ?? null}
        offer={offer}
        isNotOnRoll={isNotOnRoll}
      />
      <About
        election={election}
        figures={showsFigures ? page.figures : null}
        figuresFailed={page.figuresFailed && !page.figures}
        onRetry={refresh}
      />
      <Phases election={election} />
      <OnTheBallot paper={paper} error={page.paperError} cachedAt={page.paperCachedAt} onRetry={refresh} />
      {hasResults && page.results && <Results {...page.results} paper={paper} />}
      {hasResults && !page.results && page.resultsFailed && (
        <FailedState title={t('elections.detail.resultsFailed')} onRetry={refresh} />
      )}
      {(isOpen || hasVoted) && !isNotOnRoll && (
        <StepsToVote
          isVerified={isVerifiedToVote(user)}
          hasVoted={participation === 'unknown' || !participation ? null : hasVoted}
          isBallotOpen={isOpen && (participation === 'notVoted' || participation === 'notOnRoll')}
          notes={notes}
        />
      )}
      {!isOpen && !hasVoted && !hasResults && <VotingLine status={status} />}
      {COMMAND_CENTRE_STATUSES.includes(status) && (
        <ListRow
          size="large"
          icon="monitor"
          tone="ink"
          title={t('elections.cc.title')}
          subtitle={t('elections.detail.commandCentreSub')}
          accessibilityLabel={t('elections.detail.commandCentreA11y')}
          onPress={() =>
            navigation.navigate('CommandCenter', {electionId: election.id, title: election.title})
          }
        />
      )}
      {/* A cached election offers no step: another officer may have taken it already. */}
      {canManageElection(user?.role) && page.cachedAt === null && (
        <OfficialActions election={election} reload={page.reloadAll} />
      )}
      <Button
        variant="secondary"
        leadingIcon="message"
        title={t('elections.detail.writeBoard')}
        onPress={() => navigation.navigate('Messages')}
      />
    </>
  );
}

function VotingLine({status}: {status: string}) {
  const {t} = useT();
  const isClosed = COUNTING_STATUSES.includes(status);
  return (
    <View style={styles.line}>
      <Icon name="clock" size={20} color={color.slate} />
      <Txt variant="bodyS" color={color.slate}>
        {t(isClosed ? 'elections.detail.votingClosed' : 'elections.detail.votingNotOpen')}
      </Txt>
    </View>
  );
}

const styles = StyleSheet.create({
  line: {flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: space.s},
});
