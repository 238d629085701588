import type {StyleProp, ViewStyle} from 'react-native';
import {Card} from './Card';
import {KeyValue} from './DetailRow';

interface Fact {
  label: string;
  value: string | null | undefined;
  /** Monospaced, for numbers and codes. */
  mono?: boolean;
}

/** A card of labels and values. A row without a value is left out, and so is a card without rows. */
export function Facts({rows, style}: {rows: Fact[]; style?: StyleProp<ViewStyle>}) {
  const known = rows.filter(({value}) => value);
  if (known.length === 0) return null;
  return (
    <Card style={style}>
      <KeyValue rows={known} labelWidth={128} />
    </Card>
  );
}
