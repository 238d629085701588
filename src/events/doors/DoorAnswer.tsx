import {StyleSheet, View} from 'react-native';
import {comeIntoView} from '../../platform/comeIntoView';
import {color, Icon, radius, space, Txt} from '../../ui';
import {outcomeLook} from './outcomes';
import type {AccreditAnswer} from './records';

const TONES = {
  ok: {face: color.brand, ink: color.ink, icon: 'check'},
  warn: {face: color.sealLight, ink: color.ink, icon: 'alert'},
  bad: {face: color.signalDeep, ink: color.white, icon: 'x'},
  wait: {face: color.white, ink: color.ink, icon: 'clock'},
} as const;

/** Whether the person at the door may come in, large enough to read at arm's length. */
export function DoorAnswer({answer: {outcome, message, delegate}}: {answer: AccreditAnswer}) {
  const {title, tone} = outcomeLook(outcome);
  const {face, ink, icon} = TONES[tone];
  const name = delegate && [delegate.name, delegate.label].filter(Boolean).join(' · ');
  return (
    <View
      ref={comeIntoView}
      accessibilityRole="alert"
      accessibilityLiveRegion="assertive"
      style={[styles.answer, {backgroundColor: face}, tone === 'wait' && styles.outlined]}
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
