import type {ReactNode} from 'react';
import {type StyleProp, StyleSheet, Text, View, type ViewStyle} from 'react-native';
import {groupedCode, pillToneOf} from '../../elections';
import {useT} from '../../i18n';
import {color, font, Pill, radius, Spoken, space, TearLine, Txt, type} from '../../ui';
import '../texts/receipts';

interface ReceiptSlipProps {
  chip: string;
  /** The tone that `receiptStateOf` returns for the election. */
  tone: string;
  heading?: string;
  subheading?: string;
  codes: readonly {hash: string; position: string | null}[];
  /** Shown instead of the codes when there are none. */
  noCode: ReactNode;
  rows: readonly {label: string; value: ReactNode}[];
  footer?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** Shows a member's receipt codes on a slip of paper. */
export function ReceiptSlip({
  chip,
  tone,
  heading,
  subheading,
  codes,
  noCode,
  rows,
  footer,
  style,
}: ReceiptSlipProps) {
  const {t} = useT();
  return (
    <View style={[styles.slip, style]}>
      <View style={styles.part}>
        <View style={styles.head}>
          <Text accessibilityRole="header" style={[styles.label, styles.grow]}>
            {t('elections.slip.title')}
          </Text>
          <Pill label={chip} tone={pillToneOf(tone)} />
        </View>
        {heading ? <Txt variant="rowTitle">{heading}</Txt> : null}
        {subheading ? (
          <Txt variant="bodyS" color={color.slate}>
            {subheading}
          </Txt>
        ) : null}
        <ReceiptCodes codes={codes} noCode={noCode} />
      </View>
      <TearLine backdrop={color.fog} />
      <View style={styles.part}>
        <View>
          {rows.map(({label, value}, index) => (
            <View key={label} style={[styles.row, index > 0 && styles.ruled]}>
              <Txt variant="bodyS" color={color.slate} style={styles.rowLabel}>
                {label}
              </Txt>
              {typeof value === 'string' ? (
                <Txt variant="strongS" style={styles.grow}>
                  {value}
                </Txt>
              ) : (
                value
              )}
            </View>
          ))}
        </View>
        {footer}
      </View>
    </View>
  );
}

type ReceiptCodesProps = Pick<ReceiptSlipProps, 'codes' | 'noCode'>;

/** Shows each code, under the title of its race if there are several. */
export function ReceiptCodes({codes, noCode}: ReceiptCodesProps) {
  const {t} = useT();
  if (!codes.length) return noCode;
  return codes.map(({hash, position}) => (
    <ReceiptCode
      key={hash}
      hash={hash}
      label={
        codes.length > 1 && position ? t('elections.slip.codeFor', {position}) : t('elections.slip.code')
      }
    />
  ));
}

const GROUPS_IN_LINE = /((?:\S+ ){3}\S+) /g;

function ReceiptCode({hash, label}: {hash: string; label: string}) {
  const {t} = useT();
  return (
    <View style={styles.code}>
      <Text style={styles.label}>{label}</Text>
      <Spoken label={t('elections.slip.codeA11y', {code: [...hash].join(' ')})} style={styles.codeBox}>
        <Text selectable style={styles.codeText}>
          {groupedCode(hash).replace(GROUPS_IN_LINE, '$1\n')}
        </Text>
      </Spoken>
    </View>
  );
}

/** Shown instead of the member's choices, which no receipt contains. */
export function NotShown() {
  const {t} = useT();
  return <Pill tone="grey" icon="eye-off" label={t('elections.slip.notShown')} />;
}

const styles = StyleSheet.create({
  slip: {
    borderRadius: radius.card,
    backgroundColor: color.white,
    boxShadow: `0 8px 20px ${color.shadow}`,
  },
  part: {padding: 18, gap: space.m},
  head: {flexDirection: 'row', alignItems: 'center', gap: space.m},
  grow: {flex: 1, minWidth: 0},
  label: {...type.eyebrow, letterSpacing: 1.2, color: color.slate},
  code: {gap: 6},
  codeBox: {padding: space.m, borderRadius: 14, backgroundColor: color.fog, alignItems: 'center'},
  codeText: {...type.code, fontFamily: font.monoSemibold, fontSize: 17, lineHeight: 26, textAlign: 'center'},
  row: {flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: 40, paddingVertical: space.s},
  ruled: {borderTopWidth: 1, borderTopColor: color.divider},
  rowLabel: {width: 112, alignSelf: 'flex-start'},
});
