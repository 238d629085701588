import {type StyleProp, StyleSheet, Text, View, type ViewStyle} from 'react-native';
import {HIDDEN_WHEN_ENLARGED} from './enlarged';
import {imageAccessibility} from './imageAccessibility';
import {color as colors, font, size as sizes} from './theme';

/** Returns the first letters of a name's first two words, or the first two letters of a single word. */
export function initialsOf(name: string) {
  const [first, second] = name.trim().split(/\s+/);
  if (!first) return '?';
  const letters = second ? [...first].slice(0, 1).concat([...second].slice(0, 1)) : [...first].slice(0, 2);
  return letters.join('').toUpperCase();
}

/** Returns a name's initials. A short name in capitals, such as a party's, stays as it is. */
export function monogramOf(name: string) {
  const short = name.trim();
  const isAbbreviation = short !== '' && short.length <= 3 && short === short.toUpperCase();
  return isAbbreviation ? short : initialsOf(name);
}

interface MonogramProps {
  name: string;
  size?: number;
  /** Tiles stand for organisations, circles for people. */
  shape?: 'tile' | 'round';
  background?: string;
  color?: string;
  ring?: string;
  /** Without it, screen readers skip the badge, because the name is beside it. */
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
}

/** A badge with the initials of a person or an organisation. */
export function Monogram({
  name,
  size = sizes.monogram,
  shape = 'tile',
  background,
  color,
  ring,
  accessibilityLabel,
  style,
}: MonogramProps) {
  const isRound = shape === 'round';
  const badge = {
    width: size,
    height: size,
    borderRadius: isRound ? size / 2 : Math.round(size * 0.28),
    backgroundColor: background ?? (isRound ? colors.org : colors.orgAccent),
  };
  const letters = {
    fontFamily: isRound ? font.extrabold : font.condensed,
    fontSize: Math.max(11, Math.round(size * (isRound ? 0.36 : 0.5))),
    lineHeight: Math.max(13, Math.round(size * (isRound ? 0.44 : 0.56))),
    color: color ?? (isRound ? colors.white : colors.orgInk),
  };
  return (
    <View
      {...imageAccessibility(accessibilityLabel)}
      {...(!accessibilityLabel && HIDDEN_WHEN_ENLARGED)}
      style={[styles.badge, badge, ring && {borderWidth: 2, borderColor: ring}, style]}
    >
      <Text numberOfLines={1} ellipsizeMode="clip" style={[styles.letters, letters]}>
        {monogramOf(name)}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  badge: {alignItems: 'center', justifyContent: 'center', overflow: 'hidden'},
  letters: {includeFontPadding: false},
});
