import {type StyleProp, StyleSheet, View, type ViewStyle} from 'react-native';
import {useT} from '../../i18n';
import {color} from '../theme';

interface StepSegmentsProps {
  /** Counted from 1. */
  current: number;
  total?: number;
  style?: StyleProp<ViewStyle>;
}

/** A bar for each step: done, current and ahead. */
export function StepSegments({current, total = 6, style}: StepSegmentsProps) {
  const {t} = useT();
  const steps = Array.from({length: total}, (_, index) => index + 1);
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel={t('nav.kit.stepOf', {current, total})}
      accessibilityValue={{min: 0, max: total, now: current}}
      style={[styles.row, style]}
    >
      {steps.map(step => (
        <View
          key={step}
          style={[styles.bar, step < current && styles.done, step === current && styles.now]}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', gap: 5},
  bar: {flex: 1, height: 5, borderRadius: 3, backgroundColor: color.onInkUnfilled},
  done: {backgroundColor: color.brand},
  now: {backgroundColor: color.white},
});
