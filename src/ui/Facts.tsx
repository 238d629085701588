import type {StyleProp, ViewStyle} from 'react-native';
import {Card} from './Card';
import {KeyValue} from './DetailRow';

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
