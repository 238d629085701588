import {receiptStateOf} from '../../elections';
import {useT} from '../../i18n';
import {fmtDayTime} from '../../i18n/dates';
import {Txt} from '../../ui';
import type {OwnReceipt} from './ownReceipts';
import {ReceiptActions} from './ReceiptActions';
import {NotShown, ReceiptSlip} from './ReceiptSlip';
import '../../elections/texts/records';
import '../texts/receipts';

export function NewestReceipt({receipt}: {receipt: OwnReceipt}) {
  const {t} = useT();
  const {election, codes, votedAt} = receipt;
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
        <ReceiptActions
          receipt={receipt}
          openTitle={t('elections.receipts.openElection')}
          openVariant="primary"
        />
      }
    />
  );
}
