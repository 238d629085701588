import {type StyleProp, StyleSheet, type ViewStyle} from 'react-native';
import {Icon, type IconName} from './Icon';
import {Dot, Tag} from './Tag';
import {color, type} from './theme';

const TONES = {
  ink: {face: color.ink, label: color.white, dot: color.mint},
  ok: {face: color.okSoft, label: color.okInk, dot: color.brand},
  warm: {face: color.tileCoral, label: color.coralPillInk, dot: color.signal},
  amber: {face: color.tileAmber, label: color.amberPillInk, dot: color.orgAccent},
  grey: {face: color.greySoft, label: color.greyInk, dot: color.ink3},
  brand: {face: color.brand, label: color.ink, dot: color.ink},
  signal: {face: color.signal, label: color.ink, dot: color.ink},
  white: {face: color.white, label: color.ink, dot: color.brand},
  mintOnInk: {face: color.mintOnInk, label: color.mint, dot: color.mint},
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
      style={[styles.pill, {backgroundColor: look.face}, style]}
      textStyle={[type.chipText, {color: look.label}]}
    >
      {dot && <Dot size={8} color={look.dot} />}
      {icon && <Icon name={icon} size={15} strokeWidth={2.6} color={look.label} />}
    </Tag>
  );
}

const styles = StyleSheet.create({pill: {gap: 7, paddingVertical: 5, paddingHorizontal: 11}});
