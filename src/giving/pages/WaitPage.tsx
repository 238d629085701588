import {StyleSheet, Text, View} from 'react-native';
import {type TextKey, useT} from '../../i18n';
import {fmtStopwatch} from '../../i18n/dates';
import {fmtKes} from '../../i18n/numbers';
import {
  ActionButton,
  color,
  HIDDEN_WHEN_ENLARGED,
  Icon,
  type IconName,
  LiveStatus,
  Pill,
  Screen,
  Spoken,
  space,
  type,
  WhiteFooter,
} from '../../ui';
import {failureText} from '../giftRules';
import type {GiveAttempt} from '../giftUnderWay';
import '../texts/form';
import '../texts/pages';
import '../texts/sending';
import {maskPhone} from '../payingPhone';
import {PhoneDrawing} from './PhoneDrawing';

type WaitPhase = 'waiting' | 'timeout' | 'failed';

interface WaitPageProps {
  phase: WaitPhase;
  attempt: GiveAttempt;
  orgName: string;
  waitedSeconds: number;
  onStartAgain: () => void;
  onCheckAgain: () => void;
  onTryAgain: () => void;
}

const DISCS: Record<'timeout' | 'failed', {icon: IconName; background: string; iconColor: string}> = {
  timeout: {icon: 'clock', background: color.tileAmber, iconColor: color.amberInk},
  failed: {icon: 'alert', background: color.signalSoft, iconColor: color.signalDeep},
};

const TITLES: Record<WaitPhase, TextKey> = {
  waiting: 'give.wait.title',
  timeout: 'give.timeout.title',
  failed: 'give.failed.title',
};

/** Shows that the prompt is on the member's phone, that M-Pesa hasn't answered yet, or that the payment has failed. */
export function WaitPage({phase, attempt, orgName, waitedSeconds, ...actions}: WaitPageProps) {
  const {t} = useT();
  const {status, reason, demo, phone} = attempt;
  const lines = {waiting: t('give.pinLine'), timeout: t('give.timeout.line'), failed: failureText(reason)};
  const facts = [
    {label: t('give.phone'), value: maskPhone(phone), mono: true},
    {label: t('give.amountLabel'), value: fmtKes(status?.amountKes ?? attempt.amountKes), mono: true},
    {label: t('give.to'), value: phase === 'waiting' ? orgName : status?.appealTitle || attempt.appealTitle},
  ];
  return (
    <Screen
      page={phase}
      tone="white"
      sheet={false}
      footer={
        <WhiteFooter>
          <WaitButtons phase={phase} {...actions} />
        </WhiteFooter>
      }
    >
      <View style={styles.top}>
        {demo ? (
          <Pill tone="amber" label={t('give.demoPill')} accessibilityLabel={t('give.demoLine')} />
        ) : (
          <View />
        )}
        {phase === 'waiting' && (
          <Spoken label={t('give.seconds', {count: waitedSeconds})}>
            <Text style={[type.code, {color: color.ink2}]}>{fmtStopwatch(waitedSeconds)}</Text>
          </Spoken>
        )}
      </View>
      <View {...HIDDEN_WHEN_ENLARGED} style={styles.picture}>
        {phase === 'waiting' ? <PhoneDrawing /> : <Disc {...DISCS[phase]} />}
      </View>
      <View accessibilityLiveRegion="polite" style={styles.texts}>
        <Text accessibilityRole="header" style={[type.h1, styles.centred, {color: color.ink}]}>
          {t(TITLES[phase])}
        </Text>
        <Text style={[type.bodyL, styles.centred, {color: color.ink2}]}>{lines[phase]}</Text>
      </View>
      <FactsBox rows={facts.filter(({value}) => value)} />
      {phase === 'waiting' && <LiveStatus label={t('give.waitingFor')} style={styles.below} />}
      {phase === 'failed' && (
        <Text style={[type.bodyS, styles.centred, {color: color.slate}]}>{t('give.noMoneyMoved')}</Text>
      )}
    </Screen>
  );
}

const Disc = ({icon, background, iconColor}: (typeof DISCS)['failed']) => (
  <View aria-hidden style={[styles.disc, {backgroundColor: background}]}>
    <Icon name={icon} size={84} color={iconColor} />
  </View>
);

type WaitButtonsProps = Pick<WaitPageProps, 'phase' | 'onStartAgain' | 'onCheckAgain' | 'onTryAgain'>;

function WaitButtons({phase, onStartAgain, onCheckAgain, onTryAgain}: WaitButtonsProps) {
  const {t} = useT();
  const backTitles = {
    waiting: 'give.startAgain',
    timeout: 'give.newGift',
    failed: 'give.changeAmountOrNumber',
  } as const;
  return (
    <>
      {phase === 'timeout' && (
        <ActionButton
          variant="green"
          leadingIcon="refresh"
          title={t('give.checkAgain')}
          onPress={onCheckAgain}
        />
      )}
      {phase === 'failed' && (
        <ActionButton variant="green" leadingIcon="retry" title={t('common.retry')} onPress={onTryAgain} />
      )}
      <ActionButton key={phase} variant="line" title={t(backTitles[phase])} onPress={onStartAgain} />
    </>
  );
}

interface FactsBoxProps {
  rows: {label: string; value: string; mono?: boolean}[];
}

const FactsBox = ({rows}: FactsBoxProps) => (
  <View style={styles.facts}>
    {rows.map(({label, value, mono}, index) => (
      <Spoken key={label} label={`${label}: ${value}`} style={[styles.fact, index > 0 && styles.rule]}>
        <Text style={[type.bodyS, {color: color.slate}]}>{label}</Text>
        <Text numberOfLines={2} style={[mono ? type.code : type.strongS, styles.value]}>
          {value}
        </Text>
      </Spoken>
    ))}
  </View>
);

const styles = StyleSheet.create({
  top: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    minHeight: 32,
    marginTop: space.m,
  },
  picture: {minHeight: 200, alignItems: 'center', justifyContent: 'center'},
  disc: {width: 180, height: 180, borderRadius: 90, alignItems: 'center', justifyContent: 'center'},
  texts: {gap: space.s},
  centred: {textAlign: 'center'},
  below: {alignSelf: 'center'},
  facts: {paddingHorizontal: space.l, borderRadius: 18, backgroundColor: color.fog},
  fact: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: space.m,
    paddingVertical: 13,
  },
  rule: {borderTopWidth: 1, borderTopColor: color.line},
  value: {flexShrink: 1, textAlign: 'right', color: color.ink},
});
