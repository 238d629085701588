import {type StyleProp, StyleSheet, Text, View, type ViewStyle} from 'react-native';
import {Icon, type IconName} from './Icon';
import {spokenAs} from './spokenAs';
import {color, radius, type} from './theme';

const TONES = {
  ink: {face: color.ink, label: color.white, dot: color.mint},
  ok: {face: color.okSoft, label: color.okInk, dot: color.brand},
  warm: {face: color.tileCoral, label: '#8A2A0C', dot: color.signal},
  amber: {face: color.tileAmber, label: '#5A3D00', dot: color.orgAccent},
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
    <View {...spokenAs(accessibilityLabel)} style={[styles.pill, {backgroundColor: look.face}, style]}>
      {dot && <View style={[styles.dot, {backgroundColor: look.dot}]} />}
      {icon && <Icon name={icon} size={15} strokeWidth={2.6} color={look.label} />}
      <Text numberOfLines={1} style={[type.chipText, styles.label, {color: look.label}]}>
        {label}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: 7,
    paddingVertical: 5,
    paddingHorizontal: 11,
    borderRadius: radius.pill,
    maxWidth: '100%',
  },
  dot: {width: 8, height: 8, borderRadius: 4},
  label: {flexShrink: 1},
});
