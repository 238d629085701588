import {useNavigation} from '@react-navigation/native';
import {type ReactNode, useState} from 'react';
import {RefreshControl} from 'react-native';
import {lastUpdatedText} from '../../core/requests/LastUpdatedNote';
import {useRefresh} from '../../core/requests/useRefresh';
import {useRefreshOnFocus} from '../../core/requests/useRefreshOnFocus';
import {CountNote, type Election, StatBox, StatRow, useOwnElections, useVoterRecords} from '../../elections';
import {useT} from '../../i18n';
import {fmtDayTime} from '../../i18n/dates';
import {
  Callout,
  Card,
  color,
  EmptyState,
  FailedState,
  font,
  LongList,
  Screen,
  SectionHeader,
  SkeletonCard,
  TopBar,
  Txt,
} from '../../ui';
import {EarlierReceipt} from './EarlierReceipt';
import {NewestReceipt} from './NewestReceipt';
import {countedBallotCount, receiptsIn} from './ownReceipts';
import {CheckItLater, KeepReceiptNote} from './ReceiptNotes';
import '../../elections/texts/records';
import '../texts/receipts';

/** Shows all receipts of the member. The phone keeps no copy: they come from the server each time. */
export function VoteReceiptsScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const {elections, isAnswered, outdatedSince, failed, reload} = useOwnElections();
  const {refreshing, refresh} = useRefresh(reload);
  useRefreshOnFocus(reload);

  const failure = <FailedState title={t('elections.receipts.loadFailed')} onRetry={refresh} />;

  return (
    <Screen
      header={
        <TopBar
          variant="stack"
          title={t('elections.receipts.title')}
          subtitle={outdatedSince ? lastUpdatedText(outdatedSince) : t('elections.receipts.subtitle')}
          onBack={navigation.goBack}
        />
      }
      refreshControl={<RefreshControl refreshing={refreshing} onRefresh={refresh} />}
    >
      <Txt variant="h1" accessibilityRole="header">
        {t('elections.receipts.heading')}
      </Txt>
      <Txt color={color.slate}>
        {t('elections.receipts.introLead')}
        <Txt style={{fontFamily: font.bold}}>{t('elections.receipts.introWord')}</Txt>
        {t('elections.receipts.introTail')}
      </Txt>
      {elections && isAnswered ? (
        <Receipts elections={elections} failed={failed} failure={failure} />
      ) : failed ? (
        failure
      ) : (
        <>
          <SkeletonCard />
          <SkeletonCard />
        </>
      )}
      <CheckItLater pick={t('elections.receipts.pickElection')} promise={t('elections.receipts.answers')} />
    </Screen>
  );
}

interface ReceiptsProps {
  elections: Election[];
  /** The last request for the elections failed, or returned only a part of them. */
  failed: boolean;
  failure: ReactNode;
}

function Receipts({elections, failed, failure}: ReceiptsProps) {
  const {t, tPlural} = useT();
  const {receipts, uncheckedCount} = receiptsIn(elections, useVoterRecords());
  const [openId, setOpenId] = useState<string | null>(null);
  const [newest, ...earlier] = receipts;
  // "No receipts yet" may be untrue: some elections couldn't be loaded or checked.
  if (!newest && (failed || uncheckedCount > 0)) return failure;

  const countedCount = countedBallotCount(receipts);
  const newestAt = newest && fmtDayTime(newest.votedAt);
  return (
    <>
      <Card>
        <StatRow>
          <StatBox onWhite label={t('elections.receipts.title')} value={String(receipts.length)} />
          <StatBox onWhite label={t('elections.receipts.counted')} value={String(countedCount)} />
          <StatBox
            onWhite
            label={t('elections.receipts.awaitClose')}
            value={String(receipts.length - countedCount)}
          />
        </StatRow>
      </Card>
      {uncheckedCount > 0 && (
        <Callout tone="signal">{tPlural('elections.receipts.unchecked', uncheckedCount)}</Callout>
      )}
      {newest ? (
        <>
          <SectionHeader
            variant="title"
            title={t('elections.receipts.newest')}
            right={newestAt && <CountNote muted>{newestAt}</CountNote>}
          />
          <NewestReceipt receipt={newest} />
          <KeepReceiptNote />
        </>
      ) : (
        <EmptyState
          icon="receipt"
          title={t('elections.receipts.empty')}
          body={t('elections.receipts.emptyBody')}
        />
      )}
      {earlier.length > 0 && (
        <SectionHeader
          variant="title"
          title={t('elections.receipts.earlier')}
          right={<CountNote>{String(earlier.length)}</CountNote>}
        />
      )}
      {earlier.length > 0 && (
        <LongList
          rows={earlier}
          keyOf={({election}) => election.id}
          draw={receipt => {
            const {id} = receipt.election;
            const isOpen = id === openId;
            return (
              <EarlierReceipt
                receipt={receipt}
                isOpen={isOpen}
                onToggle={() => setOpenId(isOpen ? null : id)}
              />
            );
          }}
        />
      )}
      {failed && failure}
    </>
  );
}
