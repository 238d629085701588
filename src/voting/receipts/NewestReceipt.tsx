import {StyleSheet, View} from 'react-native';
import {fmtDayTime, receiptStateOf} from '../../elections';
import {useT} from '../../i18n';
import {Button, space, Txt} from '../../ui';
import type {OwnReceipt} from './ownReceipts';
import {NotShown, ReceiptSlip} from './ReceiptSlip';
import {useReceiptWays} from './useReceiptWays';
import '../../elections/texts/elections';
import '../../elections/texts/records';
import '../texts/receipts';

export function NewestReceipt({receipt}: {receipt: OwnReceipt}) {
  const {t} = useT();
  const {election, codes, votedAt} = receipt;
  const {open, share} = useReceiptWays(receipt);
  const {chip, tone, line} = receiptStateOf(election.status);
  return (
    <ReceiptSlip
      chip={chip}
      tone={tone}
      heading={election.title}
      subheading={election.organization?.name}
      codes={codes}
      noCode={<Txt variant="bodyS">{t('elections.receipts.noServerCode')}</Txt>}
      rows={[
        {label: t('elections.receipt.recorded'), value: fmtDayTime(votedAt) ?? '—'},
        {label: t('elections.receipts.status'), value: line},
        {label: t('elections.slip.yourChoices'), value: <NotShown />},
      ]}
      footer={
        <View style={styles.buttons}>
          <Button
            size="m"
            variant="secondary"
            full={false}
            leadingIcon="share"
            title={t('elections.shareCode')}
            disabled={!codes.length}
            onPress={share}
            style={styles.button}
          />
          <Button
            size="m"
            full={false}
            title={t('elections.receipts.openElection')}
            accessibilityLabel={t('elections.openTitle', {title: election.title})}
            onPress={open}
            style={styles.button}
          />
        </View>
      }
    />
  );
}

const styles = StyleSheet.create({
  buttons: {flexDirection: 'row', gap: space.s},
  button: {flex: 1, paddingHorizontal: space.s},
});
