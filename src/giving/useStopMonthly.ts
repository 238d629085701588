import {useState} from 'react';
import {AccessibilityInfo, Alert} from 'react-native';
import {apiClient} from '../core/api/apiClient';
import {isFinalRefusal} from '../core/api/finalRefusal';
import {useInFront} from '../core/navigation/useInFront';
import {alertFailure} from '../core/requests/alertFailure';
import {useT} from '../i18n';
import {fmtKes} from '../i18n/numbers';
import {type MyGifts, type RecurringGift, readMyGifts, stopped} from './gifts';
import './texts/yourGiving';

const runs = (gifts: MyGifts, id: string) =>
  gifts.recurring.some(gift => gift.id === id && gift.status !== 'CANCELLED');

/** Returns a function that stops a monthly gift, after a question. `change` updates the list that is shown. */
export function useStopMonthly(change: (after: (gifts: MyGifts) => MyGifts) => void) {
  const {t} = useT();
  const inFront = useInFront();
  const [stoppingId, setStoppingId] = useState<string | null>(null);

  const tell = (failure: unknown) =>
    inFront() && alertFailure(t('give.stop.failed'), failure, t('common.offlineBody'));

  async function stop(gift: RecurringGift) {
    setStoppingId(gift.id);
    try {
      const answer = await apiClient.fundraisingCancelRecurring(gift.id);
      change(gifts => ({
        ...gifts,
        recurring: gifts.recurring.map(known => (known.id === gift.id ? stopped(known, answer) : known)),
      }));
    } catch (failure) {
      if (isFinalRefusal(failure)) return tell(failure);
      // The server may have stopped the gift all the same: its list tells.
      const gifts = await apiClient.fundraisingGifts().then(readMyGifts, () => null);
      if (gifts) change(() => gifts);
      if (!gifts) return tell(failure);
      if (runs(gifts, gift.id)) return tell(null);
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
