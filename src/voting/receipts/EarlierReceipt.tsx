import {Pressable, StyleSheet, View} from 'react-native';
import {pillToneOf, receiptStateOf, shortCode} from '../../elections';
import {useT} from '../../i18n';
import {fmtDate} from '../../i18n/dates';
import {Card, color, Icon, Pill, space, Txt} from '../../ui';
import type {OwnReceipt} from './ownReceipts';
import {ReceiptActions} from './ReceiptActions';
import {ReceiptCodes} from './ReceiptSlip';
import '../../elections/texts/elections';
import '../texts/receipts';

interface EarlierReceiptProps {
  receipt: OwnReceipt;
  isOpen: boolean;
  onToggle: () => void;
}

/** Shows an older receipt as one row; a press on it shows the codes. */
export function EarlierReceipt({receipt, isOpen, onToggle}: EarlierReceiptProps) {
  const {t} = useT();
  const {election, codes, votedAt} = receipt;
  const {chip, tone, line} = receiptStateOf(election.status);
  const [first, ...others] = codes;
  const code = first ? shortCode(first.hash) : t('elections.receipts.codeNotReturned');
  return (
    <Card padding={0}>
      <Pressable
        accessibilityRole="button"
        accessibilityState={{expanded: isOpen}}
        accessibilityLabel={t(isOpen ? 'elections.receipts.rowHide' : 'elections.receipts.rowShow', {
          title: election.title,
          state: chip.toLowerCase(),
        })}
        onPress={onToggle}
        style={styles.part}
      >
        <View style={styles.row}>
          <View style={styles.grow}>
            <Txt variant="rowTitle">{election.title}</Txt>
            {election.organization?.name ? (
              <Txt variant="bodyS" color={color.slate}>
                {election.organization.name}
              </Txt>
            ) : null}
          </View>
          <Pill label={chip} tone={pillToneOf(tone)} />
        </View>
        <View style={[styles.row, styles.ruled]}>
          <Icon name="receipt" size={18} color={color.slate} />
          <Txt
            variant="code"
            numberOfLines={1}
            adjustsFontSizeToFit
            minimumFontScale={0.7}
            style={styles.grow}
          >
            {others.length ? `${code}  +${others.length}` : code}
          </Txt>
          {votedAt && (
            <Txt variant="small" color={color.slate}>
              {fmtDate(votedAt, true)}
            </Txt>
          )}
          <View style={isOpen && {transform: [{rotate: '90deg'}]}}>
            <Icon name="chevron" size={18} color={color.ink3} />
          </View>
        </View>
        <Txt variant="small" color={color.slate}>
          {line}
        </Txt>
      </Pressable>
      {isOpen && (
        <View style={[styles.part, {paddingTop: 0}]}>
          <ReceiptCodes
            codes={codes}
            noCode={<Txt variant="bodyS">{t('elections.receipts.noServerCode')}</Txt>}
          />
          <ReceiptActions receipt={receipt} openTitle={t('elections.election')} />
        </View>
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  part: {padding: 18, gap: space.m},
  row: {flexDirection: 'row', alignItems: 'center', gap: space.s},
  ruled: {borderTopWidth: 1, borderTopColor: color.divider, paddingTop: space.m},
  grow: {flex: 1, minWidth: 0},
});
