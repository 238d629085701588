import type {ReactNode} from 'react';
import {StyleSheet} from 'react-native';
import {Card, color, space, Txt} from '../../ui';

interface NoteCardProps {
  title: string;
  body?: string;
  children?: ReactNode;
}

/** Something about a verification that the member should know first; it's read out when it appears. */
export function NoteCard({title, body, children}: NoteCardProps) {
  return (
    <Card tone="needs" accessibilityLiveRegion="polite" style={styles.card}>
      <Txt variant="strong" accessibilityRole="header">
        {title}
      </Txt>
      {body && (
        <Txt variant="bodyS" color={color.slate}>
          {body}
        </Txt>
      )}
      {children}
    </Card>
  );
}

const styles = StyleSheet.create({card: {gap: space.xs}});
