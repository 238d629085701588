import type {ReactNode} from 'react';
import {StyleSheet} from 'react-native';
import {Card, color, space, Txt} from '../../ui';

interface NoteCardProps {
  title: string;
  body?: string;
  children?: ReactNode;
}

/** A note about a verification that the member should read first. A screen reader announces it when it appears. */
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
