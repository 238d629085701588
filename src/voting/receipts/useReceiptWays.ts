import {useNavigation} from '@react-navigation/native';
import {openInTab} from '../../core/ways/openInTab';
import {dateLocaleNow, validDate} from '../../i18n/dates';
import type {OwnReceipt} from './ownReceipts';
import {shareReceipt} from './shareReceipt';

/** Where a receipt leads: to its election, and to whoever the member shares its codes with. */
export function useReceiptWays({election, codes, votedAt}: OwnReceipt) {
  const navigation = useNavigation();
  return {
    open: () => {
      const params = {id: election.id};
      // The Profile tab has no elections of its own.
      if (navigation.getState()?.routeNames.includes('ElectionDetail')) {
        navigation.navigate('ElectionDetail', params);
      } else {
        openInTab(navigation, 'Elections', 'ElectionDetail', params);
      }
    },
    share: () =>
      shareReceipt({
        title: election.title ?? '',
        codes: codes.map(({hash, position}) => ({hash, position: codes.length > 1 ? position : null})),
        recorded: validDate(votedAt)?.toLocaleString(dateLocaleNow()),
      }),
  };
}
