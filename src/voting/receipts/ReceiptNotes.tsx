import type {ReactNode} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {useT} from '../../i18n';
import {Callout, color, font, Guilloche, Icon, radius, space, Txt, type} from '../../ui';
import {RECEIPT_CHECK_ADDRESS} from './receiptCheck';
import '../texts/receipts';
import '../../elections/texts/records';

export function KeepReceiptNote() {
  const {t} = useT();
  return (
    <Callout>
      <Txt variant="bodyS">
        <Txt variant="bodyS" style={{fontFamily: font.bold}}>
          {t('elections.slip.keepLead')}
        </Txt>{' '}
        {t('elections.slip.keepTail')}
      </Txt>
    </Callout>
  );
}

interface CheckItLaterProps {
  /** The second step: which code, and which election. */
  pick: string;
  /** Shown below the steps, beside a lock. */
  promise: string;
}

/** Explains how a member can check her receipt's code on the web. */
export function CheckItLater({pick, promise}: CheckItLaterProps) {
  const {t} = useT();
  return (
    <View style={styles.card}>
      <Guilloche center={{x: 0.9, y: 0.1}} rx={150} ry={40} stroke={color.guilloche} />
      <Text accessibilityRole="header" style={styles.heading}>
        {t('elections.slip.checkLater')}
      </Text>
      <StepLine n={1}>
        {t('elections.slip.signInAt')}
        <Strong>{RECEIPT_CHECK_ADDRESS}</Strong>
      </StepLine>
      <StepLine n={2}>{pick}</StepLine>
      <StepLine n={3}>
        {t('elections.slip.step3a')}
        <Strong>{t('elections.receipt.recorded')}</Strong>
        {t('elections.slip.step3b')}
        <Strong>{t('elections.receipt.counted')}</Strong>
        {t('elections.slip.step3c')}
      </StepLine>
      <View style={styles.step}>
        <Icon name="lock" size={20} color={color.mint} />
        <Txt variant="small" color={color.onInk74} style={styles.text}>
          {promise}
        </Txt>
      </View>
    </View>
  );
}

const StepLine = ({n, children}: {n: number; children: ReactNode}) => (
  <View style={styles.step}>
    <View aria-hidden style={styles.number}>
      <Text style={styles.numberText}>{n}</Text>
    </View>
    <Txt variant="bodyS" color={color.onInk86} style={styles.text}>
      {children}
    </Txt>
  </View>
);

const Strong = ({children}: {children: string}) => (
  <Txt variant="bodyS" color={color.white} style={{fontFamily: font.bold}}>
    {children}
  </Txt>
);

const styles = StyleSheet.create({
  card: {
    padding: 18,
    gap: space.m,
    borderRadius: radius.card,
    backgroundColor: color.ink,
    overflow: 'hidden',
  },
  heading: {...type.eyebrow, letterSpacing: 1.2, color: color.mint},
  step: {flexDirection: 'row', alignItems: 'flex-start', gap: space.m},
  number: {
    width: 24,
    height: 24,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: color.brand,
  },
  numberText: {...type.small, fontFamily: font.extrabold, color: color.ink},
  text: {flex: 1},
});
