import type {ComponentProps, ReactNode} from 'react';
import {Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle} from 'react-native';
import {useT} from '../../i18n';
import {
  Card,
  color,
  Icon,
  IconBadge,
  type IconName,
  KeyValue,
  ListRow,
  radius,
  size,
  space,
  type TILE_TONES,
  type,
} from '../../ui';

interface Fact {
  label: string;
  value: string | null | undefined;
  /** For numbers and codes. */
  mono?: boolean;
}

/** What is known of something, label by label. What isn't known has no row, and a card without rows isn't there. */
export function Facts({rows, style}: {rows: Fact[]; style?: StyleProp<ViewStyle>}) {
  const known = rows.filter(({value}) => value);
  if (known.length === 0) return null;
  return (
    <Card style={style}>
      <KeyValue rows={known} labelWidth={128} />
    </Card>
  );
}

/** Rows that read as one group. */
export const GroupCard = ({children, style}: {children: ReactNode; style?: StyleProp<ViewStyle>}) => (
  <Card padding={0} style={[styles.group, style]}>
    <View style={styles.rows}>{children}</View>
  </Card>
);

export const GroupRow = (row: ComponentProps<typeof ListRow>) => (
  <ListRow size="large" card={false} divider {...row} />
);

interface InfoRowProps {
  icon: IconName;
  tone: keyof typeof TILE_TONES;
  title: string;
  line: string;
  trailing?: ReactNode;
}

/** A row that only tells something, and tells it whole. */
export const InfoRow = ({icon, tone, title, line, trailing}: InfoRowProps) => (
  <View style={styles.info}>
    <IconBadge icon={icon} tone={tone} />
    <View style={styles.texts}>
      <Text style={[type.rowTitle, {color: color.ink}]}>{title}</Text>
      <Text style={[type.rowSub, {color: color.slate}]}>{line}</Text>
    </View>
    {trailing}
  </View>
);

/** Whoever uses it asks the member before signing her out. */
export function SignOutButton({onPress}: {onPress: () => void}) {
  const {t} = useT();
  return (
    <Pressable
      accessibilityRole="button"
      onPress={onPress}
      android_ripple={{color: color.signalSoft}}
      style={({pressed}) => [styles.signOut, pressed && styles.pressed]}
    >
      <Icon name="sign-out" color={color.signalDeep} />
      <Text style={[type.buttonL, {color: color.signalDeep}]}>{t('common.signOut')}</Text>
    </Pressable>
  );
}

/** The look of a switch. What it stands in is the control. */
export function Toggle({on, locked = false}: {on: boolean; locked?: boolean}) {
  return (
    <View aria-hidden style={[styles.track, on && styles.on, locked && styles.locked]}>
      <View style={styles.knob} />
    </View>
  );
}

const styles = StyleSheet.create({
  info: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    minHeight: size.rowL,
    paddingVertical: space.m,
    borderBottomWidth: 1,
    borderBottomColor: color.divider,
  },
  texts: {flex: 1, minWidth: 0, gap: 2},
  group: {overflow: 'hidden'},
  // The line under the last row falls outside the card.
  rows: {marginBottom: -1, paddingHorizontal: space.l},
  signOut: {
    minHeight: size.buttonL,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
    borderRadius: radius.pill,
    borderWidth: 2,
    borderColor: color.signalDeep,
    backgroundColor: color.white,
  },
  pressed: {opacity: 0.8},
  track: {
    width: 48,
    height: 28,
    padding: 3,
    borderRadius: 14,
    alignItems: 'flex-start',
    backgroundColor: color.accentGrey,
  },
  on: {alignItems: 'flex-end', backgroundColor: color.brand},
  locked: {opacity: 0.6},
  knob: {width: 22, height: 22, borderRadius: 11, backgroundColor: color.white},
});
