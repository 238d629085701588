import type {ReactNode} from 'react';
import {type StyleProp, StyleSheet, Text, View, type ViewStyle} from 'react-native';
import {OWN_LINE_WHEN_ENLARGED} from './enlarged';
import {InlineRow} from './InlineRow';
import {type HeaderLink, TextLink} from './TextLink';
import {color, font, size, type} from './theme';

interface SectionHeaderProps {
  title: string;
  variant?: 'eyebrow' | 'title' | 'display';
  note?: string;
  link?: HeaderLink;
  right?: ReactNode;
  onInk?: boolean;
  style?: StyleProp<ViewStyle>;
}

export function SectionHeader({
  title,
  variant = 'eyebrow',
  note,
  link,
  right,
  onInk = false,
  style,
}: SectionHeaderProps) {
  const look = LOOKS[variant];
  const colors = onInk ? look.onInk : look.light;
  return (
    <View style={[styles.row, look.row, style]}>
      <Text
        {...OWN_LINE_WHEN_ENLARGED}
        accessibilityRole="header"
        numberOfLines={look.lines}
        style={[look.title, styles.title, {color: colors.title}]}
      >
        {title}
      </Text>
      {note ? <Text style={[look.note, styles.note, {color: colors.note}]}>{note}</Text> : null}
      {link && <TextLink {...link} textStyle={[look.link, {color: onInk ? color.mint : color.brandDeep}]} />}
      <InlineRow>{right}</InlineRow>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignItems: 'center', gap: 10},
  titleRow: {gap: 12, paddingTop: 10, paddingHorizontal: 4, minHeight: size.touch},
  eyebrowRow: {minHeight: 22, marginBottom: -4},
  title: {flex: 1, minWidth: 0},
  note: {maxWidth: '100%'},
  sectionNote: {...type.sectionLink, fontFamily: font.semibold},
});

const small = {lines: 1, note: type.caption, link: type.link};

const LOOKS = {
  title: {
    lines: 2,
    row: styles.titleRow,
    title: type.section,
    note: styles.sectionNote,
    link: type.sectionLink,
    light: {title: color.ink, note: color.slate},
    onInk: {title: color.white, note: color.onInk64},
  },
  eyebrow: {
    ...small,
    row: styles.eyebrowRow,
    title: type.eyebrow,
    light: {title: color.ink3, note: color.ink3},
    onInk: {title: color.onInkMuted, note: color.onInk64},
  },
  display: {
    ...small,
    row: undefined,
    // Letters such as g reach a little below this tight line, and `numberOfLines` would cut them off.
    title: {...type.displayS, paddingBottom: 2, marginBottom: -2},
    light: {title: color.ink, note: color.ink3},
    onInk: {title: color.white, note: color.onInk64},
  },
};
