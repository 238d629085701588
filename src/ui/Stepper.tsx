import {type StyleProp, StyleSheet, Text, View, type ViewStyle} from 'react-native';
import {useT} from '../i18n';
import {Icon} from './Icon';
import {useOnInk} from './OnInkContext';
import {color, type} from './theme';

const ON_LIGHT = {
  done: color.ink,
  ahead: color.track,
  tick: color.brandDeep,
  name: color.ink,
  nameAhead: color.ink3,
};
const ON_INK: typeof ON_LIGHT = {
  done: color.white,
  ahead: color.onInkTrack,
  tick: color.mint,
  name: color.white,
  nameAhead: color.onInk55,
};

interface StepperProps {
  steps: string[];
  /** Index of the current step, counted from 0; all are done when it is the number of steps. */
  current: number;
  onInk?: boolean;
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
}

/** A bar for each step of a form, with the step's name under it. */
export function Stepper({steps, current, onInk, accessibilityLabel, style}: StepperProps) {
  const {t} = useT();
  const look = useOnInk(onInk) ? ON_INK : ON_LIGHT;
  const now = Math.min(current + 1, steps.length);
  const label = accessibilityLabel ?? t('nav.kit.steps');
  return (
    <View
      accessibilityRole="progressbar"
      accessibilityLabel={`${label}: step ${now} of ${steps.length}, ${steps[current] ?? ''}`}
      accessibilityValue={{min: 0, max: steps.length, now}}
      style={[styles.row, style]}
    >
      {steps.map((name, index) => {
        const ahead = index > current;
        const done = index < current;
        const bar = done ? look.done : ahead ? look.ahead : color.brand;
        return (
          <View key={name} style={styles.step}>
            <View style={[styles.bar, {backgroundColor: bar}]} />
            <View style={styles.label}>
              {done && <Icon name="check" size={12} strokeWidth={3.2} color={look.tick} />}
              <Text numberOfLines={1} style={[styles.name, {color: ahead ? look.nameAhead : look.name}]}>
                {name}
              </Text>
            </View>
          </View>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', gap: 4},
  step: {flex: 1, minWidth: 0, gap: 6},
  bar: {height: 6, borderRadius: 3},
  label: {flexDirection: 'row', alignItems: 'center', gap: 4},
  name: {...type.chip, letterSpacing: 0.66, flexShrink: 1},
});
