import {Alert, Share} from 'react-native';
import {tr} from '../../i18n';
import {RECEIPT_CHECK_ADDRESS} from './receiptCheck';
import '../texts/receipts';

interface SharedReceipt {
  title: string;
  /** A code without a position is written without a label. */
  codes: readonly {hash: string; position: string | null}[];
  recorded?: string | null;
}

export function receiptText({title, codes, recorded}: SharedReceipt) {
  return [
    tr('elections.share.title'),
    '',
    tr('elections.share.election', {title}),
    ...codes.map(({hash, position}) => (position ? `${position}: ${hash}` : hash)),
    ...(recorded ? [tr('elections.share.recorded', {when: recorded})] : []),
    '',
    tr('elections.share.note', {address: RECEIPT_CHECK_ADDRESS}),
  ].join('\n');
}

/** Shares a receipt. If that fails or the member cancels it, no message appears. */
export const shareReceipt = (receipt: SharedReceipt) =>
  void Share.share({message: receiptText(receipt)}).then(
    ({activityType}) => activityType === 'copied' && Alert.alert(tr('common.copied')),
    () => {},
  );
