import {useLayoutEffect, useRef} from 'react';
import {StatusBar, StyleSheet, Text, useWindowDimensions, View} from 'react-native';
import {type TextKey, useT} from '../../i18n';
import {fmtEnglishDate, fmtTime} from '../../i18n/dates';
import {fmtKes, ordinal} from '../../i18n/numbers';
import {elementOf} from '../../platform/elementOf';
import {letPressesThrough} from '../../platform/letPressesThrough';
import {
  ActionButton,
  Callout,
  Card,
  color,
  Guilloche,
  Icon,
  Pill,
  Screen,
  Spoken,
  space,
  Txt,
  type,
  WhiteFooter,
} from '../../ui';
import {spokenKes} from '../giftRules';
import type {Gift, MyGifts, RecurringGift} from '../gifts';
import type {GiveAttempt} from '../giftUnderWay';
import '../texts/form';
import '../texts/pages';

type DonePhase = 'confirmed' | 'held' | 'returned';

const OUTCOME_LINES: Record<DonePhase, TextKey> = {
  confirmed: 'give.done.confirmed',
  held: 'give.done.held',
  returned: 'give.done.returned',
};

/** Adds the article that a fund's name needs in an English sentence: "to the Roof Fund". */
export function titleInSentence(title: string, lang: string) {
  const wantsThe = lang === 'en' && /\bfund$/i.test(title.trim()) && !/^\s*the\s/i.test(title);
  return wantsThe ? `the ${title}` : title;
}

/** Returns the monthly gift that began with this payment. */
function findMonthlyGift(attempt: GiveAttempt, gifts: MyGifts | null): RecurringGift | undefined {
  if (!attempt.monthly) return undefined;
  return gifts?.recurring.find(
    ({status, appealId, appealTitle, amountKes}) =>
      status === 'ACTIVE' &&
      (appealId ? appealId === attempt.appealId : appealTitle === attempt.appealTitle) &&
      amountKes === attempt.amountKes,
  );
}

/** Returns a text such as "5 Mar 2026 · 15:05", always in English, as on the receipt itself. */
function receiptDate(value: string | null | undefined) {
  const day = fmtEnglishDate(value, true);
  return day && `${day} · ${fmtTime(value)}`;
}

interface DonePageProps {
  phase: DonePhase;
  attempt: GiveAttempt;
  orgName: string;
  firstName: string | undefined;
  /** The member's gifts. This one is among them once the list has been loaded again. */
  gifts: MyGifts | null;
  onOpenReceipt: (url: string) => void;
  onGiveAgain: () => void;
  onDone: () => void;
}

/** Shows the thanks, and the receipt. */
export function DonePage({phase, attempt, orgName, firstName, gifts, ...actions}: DonePageProps) {
  const {t, lang} = useT();
  const {width} = useWindowDimensions();
  const {status} = attempt;
  const band = phase === 'confirmed' ? color.brand : color.orgAccent;
  const amount = status?.amountKes ?? attempt.amountKes;
  const title = status?.appealTitle || attempt.appealTitle;
  const gift = gifts?.items.find(({id}) => id === attempt.contributionId);
  const monthlyGift = findMonthlyGift(attempt, gifts);
  return (
    <Screen
      tone="fog"
      sheet={false}
      manageStatusBar={false}
      footer={
        <WhiteFooter>
          <DoneButtons gift={gift} {...actions} />
        </WhiteFooter>
      }
    >
      <StatusBar barStyle="dark-content" backgroundColor={band} />
      <View aria-hidden style={[styles.band, {width, marginLeft: -width / 2, backgroundColor: band}]}>
        <Guilloche
          count={18}
          center={{x: 0.5, y: 0.47}}
          rx={260}
          ry={64}
          stroke={phase === 'confirmed' ? color.guillocheOnBrand : color.guillocheOnAmber}
        />
      </View>
      <View accessibilityLiveRegion="polite" style={styles.head}>
        <View aria-hidden style={styles.disc}>
          <Icon name={phase === 'confirmed' ? 'check' : 'clock'} size={40} color={color.mint} />
        </View>
        <Text accessibilityRole="header" style={[type.actionTitle, styles.centred]}>
          {firstName ? t('give.thanksName', {name: firstName}) : t('give.thanks')}
        </Text>
        <Spoken label={spokenKes(amount)}>
          <Text style={[type.figureL, styles.centred]}>{fmtKes(amount)}</Text>
        </Spoken>
        <Text style={[type.lead, styles.centred]}>
          {t(OUTCOME_LINES[phase], {title: titleInSentence(title, lang)})}
        </Text>
        {phase !== 'confirmed' && (
          <Text style={[type.body, styles.centred]}>
            {t(phase === 'held' ? 'give.heldBody' : 'give.returnedBody', {org: orgName})}
          </Text>
        )}
      </View>
      <Card style={styles.receipt}>
        <View style={styles.heading}>
          <Text accessibilityRole="header" style={[type.lead, {color: color.ink}]}>
            {t('give.receipt')}
          </Text>
          {(attempt.demo || status?.isDemo) && <Pill tone="amber" label={t('give.demoMoved')} />}
        </View>
        <ReceiptRow
          label={t('give.receipt')}
          value={status?.receiptNumber ?? t(phase === 'confirmed' ? 'give.beingIssued' : 'give.notIssued')}
          mono={!!status?.receiptNumber}
        />
        <ReceiptRow
          label={t('give.mpesa')}
          value={status?.mpesaReceipt ?? t('give.notGiven')}
          mono={!!status?.mpesaReceipt}
        />
        <ReceiptRow label={t('give.appeal')} value={title} />
        <ReceiptRow label={t('give.date')} value={receiptDate(gift?.receivedAt)} />
      </Card>
      {monthlyGift && (
        <Callout>
          <Txt variant="bodyS">
            {t('give.monthlySet', {day: ordinal(monthlyGift.dayOfMonth ?? attempt.dayOfMonth)})}
          </Txt>
        </Callout>
      )}
    </Screen>
  );
}

const ReceiptRow = ({label, value, mono}: {label: string; value: string | null; mono?: boolean}) =>
  value && (
    <Spoken label={`${label}: ${value}`} style={styles.row}>
      <Text style={[type.bodyS, {color: color.slate}]}>{label}</Text>
      <Text style={[mono ? type.code : type.strongS, styles.value]}>{value}</Text>
    </Spoken>
  );

type DoneButtonsProps = Pick<DonePageProps, 'onOpenReceipt' | 'onGiveAgain' | 'onDone'> & {gift?: Gift};

function DoneButtons({gift, onOpenReceipt, onGiveAgain, onDone}: DoneButtonsProps) {
  const {t} = useT();
  const receipt = gift?.receiptUrl;
  const buttons = useRef<View>(null);
  // The thanks appear by themselves, and so does the receipt. A tap that is under way was meant for "Start again", and
  // "Give again" in its place would hide that the gift is paid.
  useLayoutEffect(() => letPressesThrough(elementOf(buttons.current)), [receipt]);
  return (
    <View ref={buttons} style={styles.buttons}>
      <ActionButton variant="line" title={t('give.giveAgain')} onPress={onGiveAgain} style={styles.button} />
      <ActionButton
        variant="green"
        title={receipt ? t('give.seeReceipt') : t('common.done')}
        onPress={() => (receipt ? onOpenReceipt(receipt) : onDone())}
        style={[styles.button, {flexGrow: 1.25}]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  band: {
    position: 'absolute',
    top: 0,
    // From edge to edge, also where the page is wider than its text.
    left: '50%',
    height: 430,
    overflow: 'hidden',
  },
  head: {alignItems: 'center', gap: space.s, paddingTop: space.xxxl, paddingBottom: space.l},
  disc: {
    width: 84,
    height: 84,
    borderRadius: 42,
    alignItems: 'center',
    justifyContent: 'center',
    marginBottom: space.s,
    backgroundColor: color.ink,
  },
  centred: {textAlign: 'center', color: color.ink},
  receipt: {boxShadow: `0 10px 26px ${color.shadow}`},
  heading: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: space.s,
    paddingBottom: space.m,
  },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: space.m,
    paddingVertical: space.m,
    borderTopWidth: 1,
    borderTopColor: color.divider,
  },
  value: {flexShrink: 1, textAlign: 'right', color: color.ink},
  buttons: {flexDirection: 'row', gap: space.s},
  // Side by side, unless the page is zoomed.
  button: {flexGrow: 1, flexShrink: 1, flexBasis: 0, minWidth: 130},
});
