import {useState} from 'react';
import {AccessibilityInfo, Alert} from 'react-native';
import {apiClient} from '../core/api/apiClient';
import {isFinalRefusal} from '../core/api/finalRefusal';
import {useInFront} from '../core/navigation/useInFront';
import {alertFailure} from '../core/requests/alertFailure';
import {useT} from '../i18n';
import {fmtKes} from '../i18n/numbers';
import {type MyGifts, type RecurringGift, readMyGifts, stoppedGift} from './gifts';
import './texts/yourGiving';

const isRunning = (gifts: MyGifts, id: string) =>
  gifts.recurring.some(gift => gift.id === id && gift.status !== 'CANCELLED');

/** Returns a function that asks the member, then stops a monthly gift. `updateGifts` changes the list on the page. */
export function useStopMonthly(updateGifts: (change: (gifts: MyGifts) => MyGifts) => void) {
  const {t} = useT();
  const inFront = useInFront();
  const [stoppingId, setStoppingId] = useState<string | null>(null);

  const showFailure = (failure: unknown) =>
    inFront() && alertFailure(t('give.stop.failed'), failure, t('common.offlineBody'));

  async function stop(gift: RecurringGift) {
    setStoppingId(gift.id);
    try {
      const answer = await apiClient.fundraisingCancelRecurring(gift.id);
      updateGifts(gifts => ({
        ...gifts,
        recurring: gifts.recurring.map(known => (known.id === gift.id ? stoppedGift(known, answer) : known)),
      }));
    } catch (failure) {
      if (isFinalRefusal(failure)) return showFailure(failure);
      // Perhaps only the response was lost. The server's list shows whether the gift is stopped.
      const gifts = await apiClient.fundraisingGifts().then(readMyGifts, () => null);
      if (gifts) updateGifts(() => gifts);
      if (!gifts) return showFailure(failure);
      if (isRunning(gifts, gift.id)) return showFailure(null);
    } finally {
      setStoppingId(null);
    }
    AccessibilityInfo.announceForAccessibility(t('give.stop.done'));
  }

  function askToStop(gift: RecurringGift) {
    const {amountKes, appealTitle: title} = gift;
    const amount = amountKes === null ? t('give.thisGift') : fmtKes(amountKes);
    Alert.alert(t('give.stop.title'), t('give.stop.body', {what: t('give.everyMonthTo', {amount, title})}), [
      {text: t('give.stop.keep'), style: 'cancel'},
      {text: t('give.stop.confirm'), style: 'destructive', onPress: () => stop(gift)},
    ]);
  }
  return {stoppingId, askToStop};
}
