import type {ReactNode} from 'react';
import {StyleSheet, View} from 'react-native';
import {useMoveGuard} from '../../platform/letPressesThrough';
import {Card, color, font, space, Txt} from '../../ui';

interface InboxRowProps {
  avatar: ReactNode;
  /** Shown on one line with the time. */
  top: ReactNode;
  when: string;
  isNew: boolean;
  /** Shows a dot at the end, for something new without a count. */
  hasDot?: boolean;
  accessibilityLabel: string;
  onPress: () => void;
  children: ReactNode;
}

/** A row for a conversation or a ticket. */
export function InboxRow({avatar, top, when, isNew, hasDot, children, ...card}: InboxRowProps) {
  // Each new message moves its row up. A tap on another row would open that conversation, and mark it as read.
  const row = useMoveGuard();
  return (
    <View ref={row}>
      <Card {...card} padding={space.l} style={styles.row}>
        {avatar}
        <View style={styles.texts}>
          <View style={styles.line}>
            {top}
            <Txt
              variant="small"
              color={isNew ? color.ink : color.slate}
              style={isNew && {fontFamily: font.semibold}}
            >
              {when}
            </Txt>
          </View>
          {children}
        </View>
        {hasDot && <View style={styles.dot} />}
      </Card>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: 80},
  texts: {flex: 1, minWidth: 0, gap: space.xs},
  line: {flexDirection: 'row', alignItems: 'center', gap: space.s},
  dot: {width: 12, height: 12, borderRadius: 6, backgroundColor: color.signal},
});
