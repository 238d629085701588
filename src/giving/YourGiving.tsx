import {Pressable, StyleSheet, Text, type TextStyle, View} from 'react-native';
import {useT} from '../i18n';
import {fmtDate} from '../i18n/dates';
import {fmtKes, ordinal} from '../i18n/numbers';
import {
  Button,
  Card,
  color,
  EmptyState,
  FailedState,
  IconBadge,
  OWN_LINE_WHEN_ENLARGED,
  Pill,
  SectionHeader,
  Skeleton,
  Spoken,
  space,
  type,
} from '../ui';
import {giftChip, spokenKes} from './giftRules';
import type {Gift, MyGifts, RecurringGift} from './gifts';
import './texts/form';
import './texts/yourGiving';

interface YourGivingProps {
  gifts: MyGifts | null;
  loading: boolean;
  /** True if loading the gifts has failed. A silent refresh doesn't count. */
  failed: boolean;
  onRetry: () => void;
  onOpenReceipt: (url: string) => void;
  /** The id of the monthly gift that is being stopped. */
  stoppingId: string | null;
  onStop: (gift: RecurringGift) => void;
}

/** What the member has given this year, and what she gives each month. */
export function YourGiving({gifts, loading, failed, onRetry, ...actions}: YourGivingProps) {
  const {t, tPlural} = useT();
  const monthly = gifts?.recurring.filter(({status}) => status !== 'CANCELLED') ?? [];
  const {yearKes = null, count, items = []} = gifts ?? {};
  const {onOpenReceipt, stoppingId, onStop} = actions;
  return (
    <>
      <SectionHeader
        variant="title"
        title={t('give.yourGiving')}
        right={
          yearKes !== null && (
            <Spoken label={tPlural('give.yearA11y', count ?? items.length, {amount: spokenKes(yearKes)})}>
              <Text style={[type.sectionLink, {color: color.brandDeep}]}>{fmtKes(yearKes)}</Text>
            </Spoken>
          )
        }
      />
      <Card padding={0} style={styles.list}>
        {failed && <FailedState bare title={t('give.giftsFailed')} onRetry={onRetry} />}
        {items.map((gift, index) => (
          <GiftRow key={gift.id} gift={gift} isFirst={index === 0 && !failed} onOpenReceipt={onOpenReceipt} />
        ))}
        {loading && !failed && items.length === 0 && (
          <View
            accessible
            accessibilityRole="progressbar"
            accessibilityLabel={t('common.loading')}
            style={styles.loading}
          >
            <Skeleton height={16} />
            <Skeleton height={16} width="86%" />
          </View>
        )}
        {gifts && !loading && !failed && items.length === 0 && (
          <EmptyState bare icon="receipt" title={t('give.noGifts')} body={t('give.noGiftsBody')} />
        )}
      </Card>
      {monthly.length > 0 && (
        <>
          <SectionHeader variant="title" title={t('give.monthlyGifts')} />
          <Card padding={0} style={styles.list}>
            {monthly.map((gift, index) => (
              <MonthlyRow
                key={gift.id}
                gift={gift}
                isFirst={index === 0}
                stopping={gift.id === stoppingId}
                onStop={() => onStop(gift)}
              />
            ))}
            <Text style={[type.small, styles.rule, styles.note]}>{t('give.monthlyNote')}</Text>
          </Card>
        </>
      )}
    </>
  );
}

interface GiftRowProps {
  gift: Gift;
  isFirst: boolean;
  onOpenReceipt: (url: string) => void;
}

const joined = (parts: (string | null | undefined | false)[], by: string) => parts.filter(Boolean).join(by);

function GiftRow({gift, isFirst, onOpenReceipt}: GiftRowProps) {
  const {t} = useT();
  const {appealTitle, amountKes, receiptNumber, receivedAt, receiptUrl} = gift;
  const chip = giftChip(gift.status);
  const date = fmtDate(receivedAt);
  const spoken = joined(
    [
      date,
      appealTitle,
      amountKes !== null && spokenKes(amountKes),
      chip?.label,
      receiptNumber && t('give.receiptA11y', {number: receiptNumber}),
    ],
    ', ',
  );
  const content = (
    <>
      <IconBadge icon="heart" tone="amber" size={48} />
      <View {...OWN_LINE_WHEN_ENLARGED} style={styles.texts}>
        <Text numberOfLines={1} style={[type.strong, {color: color.ink}]}>
          {appealTitle}
        </Text>
        {(date || receiptNumber) && (
          <Text style={[type.code, styles.when]}>
            {date}
            {date && receiptNumber && ' · '}
            <Text style={styles.whole}>{receiptNumber}</Text>
          </Text>
        )}
        {chip && <Pill label={chip.label} tone={chip.tone === 'neg' ? 'warm' : 'grey'} style={styles.chip} />}
      </View>
      <Text style={[type.strongS, {color: color.ink}]}>{amountKes === null ? '—' : fmtKes(amountKes)}</Text>
    </>
  );
  const rowStyle = [styles.row, !isFirst && styles.rule];
  if (!receiptUrl) {
    return (
      <Spoken label={spoken} style={rowStyle}>
        {content}
      </Spoken>
    );
  }
  return (
    <Pressable
      accessibilityRole="link"
      accessibilityLabel={spoken}
      accessibilityHint={t('give.opensReceipt')}
      onPress={() => onOpenReceipt(receiptUrl)}
      style={({pressed}) => [rowStyle, pressed && {opacity: 0.7}]}
    >
      {content}
    </Pressable>
  );
}

interface MonthlyRowProps {
  gift: RecurringGift;
  isFirst: boolean;
  stopping: boolean;
  onStop: () => void;
}

function MonthlyRow({gift, isFirst, stopping, onStop}: MonthlyRowProps) {
  const {t} = useT();
  const {appealTitle, amountKes, dayOfMonth, status, nextRunAt, donorPhoneMasked} = gift;
  const title = t('give.everyMonthWhat', {what: amountKes === null ? t('give.aGift') : fmtKes(amountKes)});
  const next = status === 'ACTIVE' ? fmtDate(nextRunAt) : null;
  const line = joined(
    [
      appealTitle,
      dayOfMonth !== null && t('give.onThe', {day: ordinal(dayOfMonth)}),
      next && t('give.next', {date: next}),
      donorPhoneMasked,
    ],
    ' · ',
  );
  const isPaused = status === 'PAUSED';
  return (
    <View style={[styles.row, !isFirst && styles.rule]}>
      <Spoken
        label={joined([title, line, isPaused && t('give.paused')], '. ')}
        {...OWN_LINE_WHEN_ENLARGED}
        style={styles.texts}
      >
        <Text style={[type.strong, {color: color.ink}]}>{title}</Text>
        <Text style={[type.bodyS, {color: color.slate}]}>{line}</Text>
        {isPaused && <Pill tone="grey" label={t('give.paused')} style={styles.chip} />}
      </Spoken>
      <Button
        variant="secondary"
        size="s"
        full={false}
        title={t('give.stop')}
        loading={stopping}
        accessibilityLabel={t('give.stopA11y', {
          amount: amountKes === null ? t('give.thisAmount') : spokenKes(amountKes),
          title: appealTitle,
        })}
        onPress={onStop}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  list: {overflow: 'hidden'},
  loading: {gap: space.m, padding: space.l},
  row: {flexDirection: 'row', alignItems: 'center', gap: space.m, padding: space.l},
  rule: {borderTopWidth: 1, borderTopColor: color.divider},
  texts: {flex: 1, minWidth: 0, gap: 2},
  when: {color: color.slate, fontSize: 13},
  // Otherwise browsers break the receipt number at its hyphen.
  whole: {whiteSpace: 'nowrap'} as TextStyle,
  chip: {alignSelf: 'flex-start', marginTop: space.xs},
  note: {padding: space.l, color: color.slate},
});
