import {useNavigation} from '@react-navigation/native';
import {useEffect} from 'react';
import {AccessibilityInfo, Alert, Linking} from 'react-native';
import {apiClient} from '../core/api/apiClient';
import {useParams} from '../core/navigation/useParams';
import {useRefreshOnFocus} from '../core/requests/useRefreshOnFocus';
import {useRemote} from '../core/requests/useRemote';
import {useRetryOnError} from '../core/requests/useRetryWhile';
import {orgNameOf} from '../core/session/organisationName';
import {useAuthStore} from '../core/session/session';
import {isGivingRefused} from '../core/shell/shellStore';
import {useT} from '../i18n';
import {readMemberAppeals} from './appeals';
import {FormPage} from './form/FormPage';
import {useGiftForm} from './form/useGiftForm';
import {readMyGifts} from './gifts';
import {type GiveAttempt, isGiftExpired, restoreGift, setGift} from './giftUnderWay';
import {DonePage} from './pages/DonePage';
import {WaitPage} from './pages/WaitPage';
import {type ChosenGift, isUnchanged} from './paying';
import './texts/form';
import './texts/yourGiving';
import {usePayment} from './usePayment';
import {useStopMonthly} from './useStopMonthly';
import {YourGiving} from './YourGiving';

type Reload = () => Promise<void>;

/**
 * Sends a request, and forgets the gift under way if it has expired. The gift must be expired both before and after the
 * request, because the response may correct the app's clock.
 */
async function forgetExpiredGift<Answer>(sendRequest: () => Promise<Answer>) {
  const seemedExpired = isGiftExpired();
  const answer = await sendRequest();
  if (seemedExpired && isGiftExpired()) await setGift(null);
  return answer;
}

const loadAppeals = async () => {
  // Restore the gift under way first: when the appeals have loaded, the form opens with that gift.
  await restoreGift();
  return readMemberAppeals(await forgetExpiredGift(() => apiClient.fundraisingAppeals()));
};
const loadGifts = async () => readMyGifts(await forgetExpiredGift(() => apiClient.fundraisingGifts()));

/**
 * Loads the list of gifts again when the gift under way reaches a new stage. After a lost response, only this list
 * shows what became of the gift, so the member must see if it fails to load.
 */
function useGiftsReload(gift: GiveAttempt | null, {reload, refresh}: {reload: Reload; refresh: Reload}) {
  const stage = gift?.stage;
  useEffect(() => {
    if (stage === 'unanswered') void reload();
    else if (stage && stage !== 'sending' && stage !== 'waiting') void refresh();
  }, [stage, reload, refresh]);
}

/** A gift to one of the organisation's appeals: the form, the wait for M-Pesa, and the thanks. */
export function GiveScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const {appealId} = useParams('Give');
  const user = useAuthStore(session => session.user);
  const appeals = useRemote(loadAppeals);
  const gifts = useRemote(loadGifts);
  useRefreshOnFocus(() => {
    for (const list of [appeals, gifts]) void (list.data ? list.refresh() : list.reload());
  });
  useRetryOnError(appeals.error, appeals.reload);
  useRetryOnError(gifts.error, gifts.reload);

  const isOff = isGivingRefused(appeals.error) || appeals.data?.mode === 'OFF';
  const payment = usePayment(async () => {
    const loaded = await loadGifts();
    gifts.update(() => loaded);
    return loaded;
  });
  const {phase, gift} = payment;
  useGiftsReload(gift, gifts);
  const form = useGiftForm({
    appeals: isOff ? undefined : appeals.data?.appeals,
    requestedAppeal: appealId,
    user,
  });
  const {stoppingId, askToStop} = useStopMonthly(gifts.update);

  const openReceipt = (url: string) =>
    Linking.openURL(url).catch(() =>
      Alert.alert(t('give.receipt.openFailed'), t('give.receipt.openFailedBody')),
    );
  const leave = () => navigation.goBack();

  const {appeal, amountKes, phone, monthly, day} = form;
  const isDemo = appeals.data?.mode === 'DEMO';
  const chosen: ChosenGift | null =
    appeal && amountKes !== null && phone
      ? {
          appealId: appeal.id,
          appealTitle: appeal.title,
          amountKes,
          phone,
          monthly,
          dayOfMonth: day,
          demo: isDemo,
        }
      : null;
  const pay = () => {
    if (phase === 'sending') return;
    form.showProblems();
    if (chosen) return payment.pay(chosen);
    payment.leaveGift();
    if (!phone) form.openPhoneField();
    AccessibilityInfo.announceForAccessibility(form.amountProblem ?? form.phoneProblem ?? '');
  };

  const orgName = appeals.data?.org?.name ?? orgNameOf(user);
  if (gift && (phase === 'waiting' || phase === 'timeout' || phase === 'failed')) {
    return (
      <WaitPage
        phase={phase}
        attempt={gift}
        orgName={orgName ?? t('give.yourPartyLower')}
        waitedSeconds={payment.waitedSeconds}
        onStartAgain={payment.leaveGift}
        onCheckAgain={payment.checkAgain}
        // The form may have changed since: its appeal has closed, or the member has tapped another amount while this
        // gift was being sent. She must see the form before she pays for something else than this page shows.
        onTryAgain={chosen && isUnchanged(chosen, gift) ? pay : payment.leaveGift}
      />
    );
  }
  if (gift && (phase === 'confirmed' || phase === 'held' || phase === 'returned')) {
    return (
      <DonePage
        phase={phase}
        attempt={gift}
        orgName={orgName ?? t('give.yourPartyLower')}
        firstName={user?.fullName?.trim().split(/\s+/)[0]}
        gifts={gifts.data}
        onOpenReceipt={openReceipt}
        onGiveAgain={payment.leaveGift}
        onDone={leave}
      />
    );
  }
  const loadState = isOff || appeals.data ? 'ready' : appeals.error ? 'failed' : 'loading';
  return (
    <FormPage
      form={form}
      user={user}
      appeals={appeals.data}
      loadState={loadState}
      refreshing={appeals.data !== null && (appeals.loading || gifts.loading)}
      onReload={() => Promise.all([appeals.reload(), gifts.reload()])}
      orgName={orgName}
      demo={isDemo || gift?.demo === true}
      sending={phase === 'sending'}
      error={payment.problem}
      onChange={payment.leaveGift}
      onPay={pay}
      onBack={leave}
      yourGiving={
        !isGivingRefused(gifts.error) && (
          <YourGiving
            gifts={gifts.data}
            loading={gifts.loading}
            failed={gifts.error !== null}
            onRetry={gifts.reload}
            onOpenReceipt={openReceipt}
            stoppingId={stoppingId}
            onStop={askToStop}
          />
        )
      }
    />
  );
}
