import type {ReactNode} from 'react';
import {type StyleProp, StyleSheet, Text, View, type ViewStyle} from 'react-native';
import {OWN_LINE_WHEN_ENLARGED} from './enlarged';
import {InlineRow} from './InlineRow';
import {Spoken} from './Spoken';
import {color, type} from './theme';

/** A label with its value. A text gets the row's style; a component is shown as it is. */
interface LabelledValue {
  label: string;
  value?: ReactNode;
  /** Monospaced, for numbers and codes. */
  mono?: boolean;
}

const isText = (value: ReactNode) => typeof value === 'string' || typeof value === 'number';
const isLong = (value: ReactNode) => String(value).length > 14;
const spokenRow = ({label, value}: LabelledValue) => (isText(value) ? `${label}: ${value}` : undefined);
const ruleUnder = (onInk: boolean) => ({
  borderBottomWidth: 1,
  borderBottomColor: onInk ? color.onInkLine : color.divider,
});

interface DetailRowProps extends LabelledValue {
  divider?: boolean;
  onInk?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** One line with its label and its value at the two ends. */
export function DetailRow({divider = false, onInk = false, style, ...row}: DetailRowProps) {
  const valueStyle = [
    row.mono ? type.code : type.strongS,
    styles.detailValue,
    isLong(row.value) && styles.longValue,
    {color: onInk ? color.white : color.ink},
  ];
  return (
    <Spoken label={spokenRow(row)} style={[styles.detail, divider && ruleUnder(onInk), style]}>
      <Text style={[type.bodyS, styles.detailLabel, {color: onInk ? color.onInk64 : color.ink3}]}>
        {row.label}
      </Text>
      {isText(row.value) ? <Text style={valueStyle}>{row.value}</Text> : <InlineRow>{row.value}</InlineRow>}
    </Spoken>
  );
}

interface KeyValueProps {
  rows: readonly LabelledValue[];
  labelWidth?: number;
  onInk?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** A list of labels and values in two columns. */
export function KeyValue({rows, labelWidth = 112, onInk = false, style}: KeyValueProps) {
  const labelStyle = [type.kvLabel, {width: labelWidth, color: onInk ? color.onInkMuted : color.ink3}];
  const valueColor = {color: onInk ? color.white : color.ink};
  return (
    <View style={style}>
      {rows.map((row, index) => (
        <Spoken
          key={`${row.label} ${index}`}
          label={spokenRow(row)}
          style={[styles.line, index < rows.length - 1 && ruleUnder(onInk)]}
        >
          <Text style={labelStyle}>{row.label}</Text>
          {isText(row.value) ? (
            <Text
              {...OWN_LINE_WHEN_ENLARGED}
              style={[row.mono ? styles.code : type.kvValue, styles.value, valueColor]}
            >
              {row.value}
            </Text>
          ) : (
            <View {...OWN_LINE_WHEN_ENLARGED} style={styles.value}>
              {row.value}
            </View>
          )}
        </Spoken>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  detail: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 10,
    paddingVertical: 9,
  },
  detailLabel: {flexShrink: 1},
  // Dates, numbers and codes stay on one line. A longer value wraps to leave the label room, but keeps half the row.
  detailValue: {textAlign: 'right'},
  longValue: {flexShrink: 1000, minWidth: '50%'},
  line: {flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 32, paddingVertical: 6},
  value: {flex: 1, minWidth: 0},
  code: {...type.code, fontSize: 13.5, lineHeight: 19},
});
