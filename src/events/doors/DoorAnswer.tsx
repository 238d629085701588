import {StyleSheet, View} from 'react-native';
import {comeIntoView} from '../../platform/comeIntoView';
import {color, Icon, radius, space, Txt} from '../../ui';
import {outcomeLabel} from './outcomes';
import type {AccreditAnswer} from './records';

const TONES = {
  ok: {background: color.brand, ink: color.ink, icon: 'check'},
  warn: {background: color.sealLight, ink: color.ink, icon: 'alert'},
  bad: {background: color.signalDeep, ink: color.white, icon: 'x'},
  wait: {background: color.white, ink: color.ink, icon: 'clock'},
} as const;

/** Shows whether the person at the door may come in, large enough to read at arm's length. */
export function DoorAnswer({answer: {outcome, message, delegate}}: {answer: AccreditAnswer}) {
  const {title, tone} = outcomeLabel(outcome);
  const {background, ink, icon} = TONES[tone];
  const name = delegate && [delegate.name, delegate.label].filter(Boolean).join(' · ');
  return (
    <View
      ref={comeIntoView}
      accessibilityRole="alert"
      accessibilityLiveRegion="assertive"
      style={[styles.answer, {backgroundColor: background}, tone === 'wait' && styles.outlined]}
    >
      <Icon name={icon} size={56} strokeWidth={3} color={ink} />
      <Txt variant="displayM" align="center" color={ink}>
        {title}
      </Txt>
      {name ? (
        <Txt variant="actionTitle" align="center" color={ink}>
          {name}
        </Txt>
      ) : null}
      {outcome !== 'ACCREDITED' && message !== '' && (
        <Txt align="center" color={ink}>
          {message}
        </Txt>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  answer: {alignItems: 'center', gap: space.s, padding: space.xl, borderRadius: radius.card},
  outlined: {borderWidth: 1, borderColor: color.cardLine},
});
