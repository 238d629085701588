import {type StyleProp, StyleSheet, type ViewStyle} from 'react-native';
import {useT} from '../../i18n';
import {Icon, type IconName} from '../Icon';
import {Dot, Tag} from '../Tag';
import {color, type} from '../theme';

const TONES = {
  dark: {background: color.cameraLabel, text: color.white},
  ok: {background: color.cameraLabelOk, text: color.ink},
  rec: {background: color.rec, text: color.white},
  white: {background: color.white, text: color.ink},
  mint: {background: color.mintOnInk, text: color.mint},
  hint: {background: color.cameraHint, text: color.white},
};

interface LiveChipProps {
  label: string;
  /** The check that the chip names is passed: the chip turns green, whatever its tone. */
  passed?: boolean;
  tone?: keyof typeof TONES;
  size?: 's' | 'm';
  dot?: string;
  icon?: IconName;
  /** What screen readers say in place of the label. */
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
}

/** A short status over a camera preview. */
export function LiveChip({
  label,
  passed = false,
  tone,
  size = 's',
  dot,
  icon,
  accessibilityLabel,
  style,
}: LiveChipProps) {
  const {t} = useT();
  const shownTone = passed ? 'ok' : (tone ?? 'dark');
  const {background, text} = TONES[shownTone];
  const isLarge = size === 'm';
  const iconSize = isLarge ? 14 : 12;
  const dotColor = dot ?? (shownTone === 'rec' ? color.white : undefined);
  return (
    <Tag
      label={label}
      accessibilityLabel={accessibilityLabel ?? (passed ? label + t('nav.kit.passed') : undefined)}
      style={[
        isLarge ? styles.large : styles.small,
        {backgroundColor: isLarge && shownTone === 'ok' ? color.brand : background},
        style,
      ]}
      textStyle={[isLarge ? type.livePill : type.liveChip, {color: text}]}
    >
      {icon ? (
        <Icon name={icon} size={iconSize} strokeWidth={2.4} color={text} />
      ) : (
        passed && <Icon name="check" size={iconSize} strokeWidth={3.2} color={color.ink} />
      )}
      {dotColor && <Dot size={7} color={dotColor} />}
    </Tag>
  );
}

const styles = StyleSheet.create({
  small: {gap: 5, paddingVertical: 5, paddingHorizontal: 9},
  large: {gap: 7, paddingVertical: 7, paddingHorizontal: 13},
});
