import {type StyleProp, StyleSheet, type ViewStyle} from 'react-native';
import {color, em, Icon, type IconName, radius, type} from '../../ui';
import {Dot, Tag} from '../../ui/Tag';

const outlined = (borderColor: string) => ({borderWidth: 1, borderColor});

const TONES = {
  brand: {box: {backgroundColor: color.okSoft}, text: color.okInk},
  signal: {box: {backgroundColor: color.signal}, text: color.ink},
  outline: {box: {backgroundColor: color.white, ...outlined(color.ink)}, text: color.ink},
  danger: {box: {backgroundColor: color.white, ...outlined(color.signalDeep)}, text: color.signalDeep},
  dashed: {box: {...outlined(color.sampleLine), borderStyle: 'dashed'}, text: color.slate},
  soft: {box: {backgroundColor: color.greySoft}, text: color.greyInk},
  amber: {box: {backgroundColor: color.tileAmber}, text: color.amberChipInk},
} as const satisfies Record<string, {box: ViewStyle; text: string}>;
export type ChipTone = keyof typeof TONES;

export interface ReviewChipProps {
  label: string;
  tone: ChipTone;
  icon?: IconName;
  /** The colour of a dot before the label. */
  dot?: string;
  /** What a screen reader says; by default the label in lower case. */
  accessibilityLabel?: string;
  small?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** Shows the state of a check or a step in one or two words. */
export function ReviewChip({
  label,
  tone,
  icon,
  dot,
  accessibilityLabel,
  small = false,
  style,
}: ReviewChipProps) {
  const {box, text} = TONES[tone];
  return (
    <Tag
      label={label}
      accessibilityLabel={accessibilityLabel ?? label.toLowerCase()}
      style={[styles.chip, small && styles.small, box, style]}
      textStyle={[styles.text, small && styles.smallText, {color: text}]}
    >
      {dot && <Dot size={7} color={dot} />}
      {icon && <Icon name={icon} size={13} strokeWidth={2.8} color={text} />}
    </Tag>
  );
}

const styles = StyleSheet.create({
  chip: {
    gap: 6,
    paddingVertical: 4,
    paddingHorizontal: 9,
    borderRadius: radius.pill,
    alignSelf: 'flex-start',
  },
  small: {paddingHorizontal: 6},
  text: {...type.chip, fontSize: 12, lineHeight: 15, letterSpacing: em(0.06, 12)},
  smallText: {fontSize: 10.5, letterSpacing: 0},
});
