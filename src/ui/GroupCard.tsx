import type {ComponentProps, ReactNode} from 'react';
import {type StyleProp, StyleSheet, Text, View, type ViewStyle} from 'react-native';
import {Card} from './Card';
import {HIDDEN_WHEN_ENLARGED} from './enlarged';
import type {IconName} from './Icon';
import {IconBadge} from './IconBadge';
import {ListRow} from './ListRow';
import {color, size, space, type} from './theme';
import type {TileTone} from './tileLooks';

/** A card for rows that belong together. */
export const GroupCard = ({children, style}: {children: ReactNode; style?: StyleProp<ViewStyle>}) => (
  <Card padding={0} style={[styles.group, style]}>
    <View style={styles.rows}>{children}</View>
  </Card>
);

export const GroupRow = (row: ComponentProps<typeof ListRow>) => (
  <ListRow size="large" card={false} divider {...row} />
);

export interface InfoRowProps {
  icon: IconName;
  tone: TileTone;
  title: string;
  line: string;
  trailing?: ReactNode;
}

/** A row that only informs: it can't be pressed, and its texts are never cut. */
export const InfoRow = ({icon, tone, title, line, trailing}: InfoRowProps) => (
  <View style={styles.info}>
    <View {...HIDDEN_WHEN_ENLARGED}>
      <IconBadge icon={icon} tone={tone} />
    </View>
    <View style={styles.texts}>
      <Text style={[type.rowTitle, {color: color.ink}]}>{title}</Text>
      <Text style={[type.rowSub, {color: color.slate}]}>{line}</Text>
    </View>
    {trailing}
  </View>
);

const styles = StyleSheet.create({
  group: {overflow: 'hidden'},
  // Hides the line under the last row.
  rows: {marginBottom: -1, paddingHorizontal: space.l},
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
});
