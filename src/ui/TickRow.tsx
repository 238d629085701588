import type {ReactNode} from 'react';
import {Pressable, StyleSheet, Text, View} from 'react-native';
import {Icon, type IconName} from './Icon';
import {IconBadge} from './IconBadge';
import {color, radius, space, type} from './theme';

interface TickRowProps {
  label: string;
  line?: string;
  icon?: IconName;
  /** Shown below the texts. Screen readers read only `accessibilityLabel`, which must say the same. */
  tag?: ReactNode;
  ticked: boolean;
  onChange: (ticked: boolean) => void;
  disabled?: boolean;
  accessibilityLabel?: string;
}

/** A checkbox in a card: something to agree to, or one of several things to choose. */
export function TickRow({
  label,
  line,
  icon,
  tag,
  ticked,
  onChange,
  disabled = false,
  accessibilityLabel = [label, line].filter(Boolean).join('. '),
}: TickRowProps) {
  return (
    <Pressable
      accessibilityRole="checkbox"
      accessibilityLabel={accessibilityLabel}
      accessibilityState={{checked: ticked, disabled}}
      disabled={disabled}
      onPress={() => onChange(!ticked)}
      style={[styles.card, ticked && styles.ticked, disabled && styles.disabled]}
    >
      {icon && (
        <IconBadge
          icon={icon}
          size={44}
          tone={ticked ? 'green' : 'grey'}
          style={ticked && {backgroundColor: color.white}}
        />
      )}
      <View style={styles.texts}>
        <Text style={[type.strong, {color: color.ink}]}>{label}</Text>
        {line ? <Text style={[type.bodyS, {color: color.ink2}]}>{line}</Text> : null}
        {tag}
      </View>
      <View style={[styles.box, ticked && styles.boxTicked]}>
        {ticked && <Icon name="check" size={18} strokeWidth={3} color={color.ink} />}
      </View>
    </Pressable>
  );
}

// A ticked card has a thicker border and less padding, so that a tick moves nothing.
const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    minHeight: 64,
    padding: 13,
    borderRadius: radius.card,
    borderWidth: 1,
    borderColor: color.line,
    backgroundColor: color.white,
  },
  ticked: {padding: 12, borderWidth: 2, borderColor: color.brand, backgroundColor: color.mintSoft},
  disabled: {opacity: 0.6},
  texts: {flex: 1, minWidth: 0, gap: 2},
  box: {
    width: 28,
    height: 28,
    borderRadius: 8,
    borderWidth: 2,
    borderColor: color.accentGrey,
    backgroundColor: color.white,
    alignItems: 'center',
    justifyContent: 'center',
  },
  boxTicked: {borderColor: color.brand, backgroundColor: color.brand},
});
