import {StyleSheet, View} from 'react-native';
import {type Election, isToday, timelineOf, votingClosesOf} from '../../elections';
import {type Translate, useT} from '../../i18n';
import {fmtDayTime, fmtTime, fmtToTheSecond} from '../../i18n/dates';
import {ActionButton, Callout, color, IconButton, Screen, space, TopBar, Txt, WhiteFooter} from '../../ui';
import type {CastReceipt} from '../ballot/castReceipt';
import {useAnnouncedWhenVisible} from '../useAnnouncedWhenVisible';
import {CheckItLater, KeepReceiptNote} from './ReceiptNotes';
import {NotShown, ReceiptSlip} from './ReceiptSlip';
import {shareReceipt} from './shareReceipt';
import '../texts/receipts';
import '../../elections/texts/elections';
import '../../elections/texts/records';

interface CastReceiptPageProps {
  receipt: CastReceipt;
  election: Election;
  onBack: () => void;
  onAllReceipts: () => void;
}

/** Shows the receipt right after the cast. */
export function CastReceiptPage({receipt, election, onBack, onAllReceipts}: CastReceiptPageProps) {
  const {t} = useT();
  const {codes, castAt, warning} = receipt;
  const title = receipt.title || election.title || t('elections.election');
  const organisation = election.organization?.name;
  const hasCodes = codes.length > 0;
  const share = () => shareReceipt({title, codes});
  // Without this announcement, a member with a screen reader would think that the recorded ballot is the one that she
  // has just marked.
  useAnnouncedWhenVisible(warning && t(warning));
  return (
    <Screen
      header={
        <TopBar
          variant="stack"
          title={t('elections.ballot.receipt')}
          subtitle={title}
          onBack={onBack}
          backLabel={t('elections.ballot.backToElection')}
          right={
            <IconButton
              icon="share"
              accessibilityLabel={t('elections.shareCode')}
              disabled={!hasCodes}
              onPress={share}
            />
          }
        />
      }
      footer={
        <WhiteFooter>
          <ActionButton
            variant="line"
            height={56}
            leadingIcon="share"
            title={t('elections.shareCode')}
            disabled={!hasCodes}
            onPress={share}
          />
          <ActionButton height={56} title={t('elections.ballot.viewAllReceipts')} onPress={onAllReceipts} />
        </WhiteFooter>
      }
    >
      <RecordedHeading />
      {codes.length > 1 && (
        <Txt color={color.slate}>{t('elections.ballot.allInOne', {count: codes.length})}</Txt>
      )}
      {warning && <Callout tone="signal">{t(warning)}</Callout>}
      <ReceiptSlip
        chip={t('elections.receipt.recorded')}
        tone="brand"
        codes={codes}
        noCode={<Callout tone="signal">{t('elections.ballot.noCodeBack')}</Callout>}
        rows={[
          {label: t('elections.receipt.recorded'), value: fmtToTheSecond(castAt, {weekday: true}) ?? '—'},
          {label: t('elections.election'), value: title},
          ...(organisation ? [{label: t('elections.ballot.organisation'), value: organisation}] : []),
          {label: t('elections.receipt.counted'), value: countedLine(election, t)},
          {label: t('elections.slip.yourChoices'), value: <NotShown />},
        ]}
      />
      <KeepReceiptNote />
      <CheckItLater
        pick={t('elections.ballot.pickTitle', {title})}
        promise={t('elections.ballot.savedUnder')}
      />
    </Screen>
  );
}

/** Says that the ballot is recorded, and announces it to screen readers. */
export function RecordedHeading() {
  const {t} = useT();
  const words = t('elections.ballot.isRecordedLead') + t('elections.ballot.isRecordedWord');
  useAnnouncedWhenVisible(words);
  return (
    <View accessibilityRole="header" style={styles.heading}>
      <Txt variant="h1">
        {t('elections.ballot.isRecordedLead')}
        <Txt variant="h1" color={color.brandDeep}>
          {t('elections.ballot.isRecordedWord')}
        </Txt>
      </Txt>
    </View>
  );
}

function countedLine(election: Election, t: Translate) {
  const closes = votingClosesOf(timelineOf(election));
  const when = isToday(closes) ? fmtTime(closes) : fmtDayTime(closes);
  return when ? t('elections.ballot.countedWhen', {when}) : t('elections.ballot.countedWhenClose');
}

const styles = StyleSheet.create({heading: {marginTop: space.xs}});
