import {type StyleProp, StyleSheet, type ViewStyle} from 'react-native';
import {Icon, type IconName} from './Icon';
import {Dot, Tag} from './Tag';
import {color, type} from './theme';

const TONES = {
  ink: {background: color.ink, label: color.white, dot: color.mint},
  ok: {background: color.okSoft, label: color.okInk, dot: color.brand},
  warm: {background: color.tileCoral, label: color.coralPillInk, dot: color.signal},
  amber: {background: color.tileAmber, label: color.amberPillInk, dot: color.orgAccent},
  grey: {background: color.greySoft, label: color.greyInk, dot: color.ink3},
  brand: {background: color.brand, label: color.ink, dot: color.ink},
  signal: {background: color.signal, label: color.ink, dot: color.ink},
  white: {background: color.white, label: color.ink, dot: color.brand},
  mintOnInk: {background: color.mintOnInk, label: color.mint, dot: color.mint},
};

interface PillProps {
  label: string;
  tone?: keyof typeof TONES;
  dot?: boolean;
  icon?: IconName;
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
}

/** A small status label. */
export function Pill({label, tone = 'ink', dot = false, icon, accessibilityLabel, style}: PillProps) {
  const look = TONES[tone];
  return (
    <Tag
      label={label}
      accessibilityLabel={accessibilityLabel}
      style={[styles.pill, {backgroundColor: look.background}, style]}
      textStyle={[type.chipText, {color: look.label}]}
    >
      {dot && <Dot size={8} color={look.dot} />}
      {icon && <Icon name={icon} size={15} strokeWidth={2.6} color={look.label} />}
    </Tag>
  );
}

const styles = StyleSheet.create({pill: {gap: 7, paddingVertical: 5, paddingHorizontal: 11}});
