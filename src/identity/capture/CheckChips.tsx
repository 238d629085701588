import {type StyleProp, StyleSheet, View, type ViewStyle} from 'react-native';
import {type TextKey, useT} from '../../i18n';
import {LiveChip} from '../../ui';
import {spokenCheckResult} from './cardAdvice';

interface CheckChipsProps {
  /** The screen reader's name for the group of chips. */
  label: string;
  checks: [check: TextKey, passed: boolean][];
  style?: StyleProp<ViewStyle>;
}

/** Shows for each check whether a photo taken now would pass it. */
export function CheckChips({label, checks, style}: CheckChipsProps) {
  const {t} = useT();
  return (
    <View role="group" accessibilityLabel={label} style={[styles.chips, style]}>
      {checks.map(([check, passed]) => (
        <LiveChip
          key={check}
          label={t(check)}
          accessibilityLabel={spokenCheckResult(t(check), passed, t)}
          passed={passed}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  chips: {flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: 6},
});
