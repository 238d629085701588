import {type StyleProp, StyleSheet, type TextStyle, type ViewStyle} from 'react-native';
import {Icon, type IconName} from './Icon';
import {Dot, Tag} from './Tag';
import {color, type} from './theme';

const lined = (borderColor: string) => ({borderWidth: 1, borderColor});

const TONES = {
  outline: {background: color.white, border: lined(color.ink), text: color.ink},
  ok: {background: color.okSoft, text: color.okInk},
  warm: {background: color.warmSoft, text: color.warmInk},
  grey: {background: color.greySoft, text: color.greyInk},
  sample: {border: {...lined(color.sampleLine), borderStyle: 'dashed'}, text: color.slate},
  brand: {background: color.brand, text: color.ink},
  signal: {background: color.signal, text: color.ink},
  ink: {background: color.ink, text: color.white},
  mint: {background: color.mintOnInk, text: color.mint},
  onInk: {border: lined(color.onInkButtonLine), text: color.onInkMuted},
  neg: {background: color.white, border: lined(color.neg), text: color.signalDeep},
  soft: {background: color.fog, text: color.ink},
} satisfies Record<string, {background?: string; border?: ViewStyle; text: string}>;

interface ChipProps {
  label: string;
  tone?: keyof typeof TONES;
  icon?: IconName;
  /** The colour of a dot at the start of the chip. */
  dot?: string;
  /** What screen readers say in place of the label. */
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
}

/** A small tag in capitals. */
export function Chip({label, tone = 'outline', icon, dot, accessibilityLabel, style, textStyle}: ChipProps) {
  const {background, border, text}: {background?: string; border?: ViewStyle; text: string} = TONES[tone];
  return (
    <Tag
      label={label}
      accessibilityLabel={accessibilityLabel}
      style={[styles.chip, border, {backgroundColor: background}, style]}
      textStyle={[type.tag, {color: text}, textStyle]}
    >
      {dot && <Dot size={7} color={dot} />}
      {icon && <Icon name={icon} size={11} strokeWidth={3.2} color={text} />}
    </Tag>
  );
}

const styles = StyleSheet.create({chip: {gap: 6, paddingVertical: 3, paddingHorizontal: 9}});
