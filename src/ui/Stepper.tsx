import {type StyleProp, StyleSheet, Text, type TextStyle, View, type ViewStyle} from 'react-native';
import {useT} from '../i18n';
import {ONE_LINE_WHEN_ENLARGED} from './enlarged';
import {Icon} from './Icon';
import {useOnInk} from './OnInkContext';
import {color, type} from './theme';
import {useMeasuredSize} from './useMeasuredSize';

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

const GAP = 4;
const TICK = 12;
const LETTER_SPACING = 0.66;
/** Returns the width of a name. Its font is monospaced, so only the number of letters counts. */
const nameWidth = (name: string) => name.length * (type.chip.fontSize * 0.6 + LETTER_SPACING);

interface StepperProps {
  steps: string[];
  /** Index of the current step, counted from 0. When all steps are done, it is the number of steps. */
  current: number;
  onInk?: boolean;
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
}

/**
 * Shows a bar for each step of a form with its name below, or only the current step's name if there isn't room for all.
 */
export function Stepper({steps, current, onInk, accessibilityLabel, style}: StepperProps) {
  const {t} = useT();
  const look = useOnInk(onInk) ? ON_INK : ON_LIGHT;
  const now = Math.min(current + 1, steps.length);
  const label = accessibilityLabel ?? t('nav.kit.steps');
  const spokenStep = t('nav.kit.stepOf', {current: now, total: steps.length}).toLowerCase();
  const {width, onLayout} = useMeasuredSize();
  const room = (width - GAP * (steps.length - 1)) / steps.length;
  const hasRoom = steps.every(name => TICK + GAP + nameWidth(name) <= room);
  // A name that is wider than its step reaches into the next step. The last name reaches back into the step before,
  // whose tick is then hidden.
  const last = steps.length - 1;
  const reachesBack = current === last && nameWidth(steps[last] ?? '') > room + GAP;
  return (
    <View
      {...ONE_LINE_WHEN_ENLARGED}
      accessibilityRole="progressbar"
      accessibilityLabel={`${label}: ${spokenStep}, ${steps[current] ?? ''}`}
      accessibilityValue={{min: 0, max: steps.length, now}}
      onLayout={onLayout}
      style={[styles.row, style]}
    >
      {steps.map((name, index) => {
        const ahead = index > current;
        const done = index < current;
        const bar = done ? look.done : ahead ? look.ahead : color.brand;
        return (
          <View key={name} style={styles.step}>
            <View style={[styles.bar, {backgroundColor: bar}]} />
            <View style={[styles.label, reachesBack && index === last && styles.last]}>
              {done && !(reachesBack && index === last - 1) && (
                <Icon name="check" size={TICK} strokeWidth={3.2} color={look.tick} />
              )}
              {(hasRoom || index === current) && (
                <Text style={[styles.name, {color: ahead ? look.nameAhead : look.name}]}>{name}</Text>
              )}
            </View>
          </View>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', gap: GAP},
  step: {flex: 1, minWidth: TICK, gap: 6},
  bar: {height: 6, borderRadius: 3},
  label: {flexDirection: 'row', alignItems: 'center', gap: GAP, minHeight: type.chip.lineHeight},
  last: {justifyContent: 'flex-end'},
  name: {...type.chip, letterSpacing: LETTER_SPACING, flexShrink: 0, whiteSpace: 'nowrap'} as TextStyle,
});
