import {useNavigation} from '@react-navigation/native';
import {StyleSheet, View} from 'react-native';
import {openInTab} from '../../core/navigation/openInTab';
import {useT} from '../../i18n';
import {fmtInDigits} from '../../i18n/dates';
import {Button, space} from '../../ui';
import type {OwnReceipt} from './ownReceipts';
import {shareReceipt} from './shareReceipt';
import '../../elections/texts/elections';

interface ReceiptActionsProps {
  receipt: OwnReceipt;
  /** The title of the button that opens the receipt's election. */
  openTitle: string;
  openVariant?: 'primary' | 'secondary';
}

/** Shows a receipt's buttons: share the codes, and open the election. */
export function ReceiptActions({receipt, openTitle, openVariant = 'secondary'}: ReceiptActionsProps) {
  const {t} = useT();
  const navigation = useNavigation();
  const {election, codes, votedAt} = receipt;
  const open = () => {
    const params = {id: election.id};
    // The Profile tab has no page for an election.
    if (navigation.getState()?.routeNames.includes('ElectionDetail')) {
      navigation.navigate('ElectionDetail', params);
    } else {
      openInTab(navigation, 'Elections', 'ElectionDetail', params);
    }
  };
  const share = () =>
    shareReceipt({
      title: election.title ?? '',
      codes: codes.map(({hash, position}) => ({hash, position: codes.length > 1 ? position : null})),
      recorded: fmtInDigits(votedAt),
    });
  return (
    <View style={styles.row}>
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
        variant={openVariant}
        full={false}
        title={openTitle}
        accessibilityLabel={t('elections.openTitle', {title: election.title})}
        onPress={open}
        style={styles.button}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', gap: space.s},
  button: {flex: 1, paddingHorizontal: space.s},
});
