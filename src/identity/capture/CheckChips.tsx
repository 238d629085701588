import {type StyleProp, StyleSheet, View, type ViewStyle} from 'react-native';
import {type TextKey, useT} from '../../i18n';
import {LiveChip} from '../../ui';
import {checkAloud} from './cardAdvice';

interface CheckChipsProps {
  /** What screen readers call them together. */
  label: string;
  checks: [check: TextKey, passed: boolean][];
  style?: StyleProp<ViewStyle>;
}

/** What a photo taken now would get right, beside or over the camera's picture. */
export function CheckChips({label, checks, style}: CheckChipsProps) {
  const {t} = useT();
  return (
    <View role="group" accessibilityLabel={label} style={[styles.chips, style]}>
      {checks.map(([check, passed]) => (
        <LiveChip
          key={check}
          label={t(check)}
          accessibilityLabel={checkAloud(t(check), passed, t)}
          passed={passed}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  chips: {flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: 6},
});
