import {type StyleProp, StyleSheet, Text, type ViewStyle} from 'react-native';
import {useT} from '../i18n';
import {useOnInk} from './OnInkContext';
import {Spoken} from './Spoken';
import {color, radius, type} from './theme';

/** One step of several, counted from 1. */
export interface Step {
  current: number;
  total: number;
  suffix?: string;
}

interface StepChipProps extends Step {
  onInk?: boolean;
  style?: StyleProp<ViewStyle>;
}

export function StepChip({current, total, suffix, onInk: explicitOnInk, style}: StepChipProps) {
  const {t} = useT();
  const onInk = useOnInk(explicitOnInk);
  const text = t('nav.kit.stepChip', {current, total});
  const spoken = suffix
    ? t('nav.kit.stepOfSuffix', {current, total, suffix})
    : t('nav.kit.stepOf', {current, total});
  return (
    <Spoken label={spoken} style={[styles.chip, onInk ? styles.onInk : styles.onLight, style]}>
      <Text numberOfLines={1} style={[type.tag, {color: onInk ? color.white : color.ink}]}>
        {suffix ? `${text} · ${suffix.toUpperCase()}` : text}
      </Text>
    </Spoken>
  );
}

const styles = StyleSheet.create({
  chip: {flexShrink: 1, borderWidth: 1, borderRadius: radius.tag, paddingHorizontal: 9, paddingVertical: 3},
  onInk: {borderColor: color.onInkButtonLine, backgroundColor: color.onInkFill},
  onLight: {borderColor: color.ink},
});
