import {type RouteProp, useNavigation, useRoute} from '@react-navigation/native';
import {useCallback, useEffect} from 'react';
import {AccessibilityInfo, Alert, Linking} from 'react-native';
import {ApiError} from '../core/api/ApiError';
import {apiClient} from '../core/api/apiClient';
import {useRemote} from '../core/asking/useRemote';
import {orgNameOf} from '../core/session/organisationName';
import {useAuthStore} from '../core/session/session';
import {useT} from '../i18n';
import {readMemberAppeals} from './appeals';
import {FormPage} from './form/FormPage';
import {useGiftForm} from './form/useGiftForm';
import {readMyGifts} from './gifts';
import {DonePage} from './pages/DonePage';
import {WaitPage} from './pages/WaitPage';
import {maskPhone} from './payingPhone';
import './texts/form';
import './texts/yourGiving';
import {usePayment} from './usePayment';
import {useStopMonthly} from './useStopMonthly';
import {YourGiving} from './YourGiving';

/** Answers that say that the organisation takes no gifts here; nothing has failed. */
const isNotOffered = (error: unknown) => error instanceof ApiError && [403, 404, 409].includes(error.status);

const readAppeals = async () => readMemberAppeals(await apiClient.fundraisingAppeals());
const readGifts = async () => readMyGifts(await apiClient.fundraisingGifts());

/** A gift to one of the organisation's appeals: the form, the wait for M-Pesa, and the thanks. */
export function GiveScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const {params} = useRoute<RouteProp<Pick<ReactNavigation.RootParamList, 'Give'>>>();
  const user = useAuthStore(session => session.user);
  const appeals = useRemote(readAppeals);
  const gifts = useRemote(readGifts);
  const {reload: reloadAppeals} = appeals;
  const {reload: reloadGifts} = gifts;
  const reload = useCallback(
    () => void Promise.all([reloadAppeals(), reloadGifts()]),
    [reloadAppeals, reloadGifts],
  );
  useEffect(reload, [reload]);

  const isOff = isNotOffered(appeals.error) || appeals.data?.mode === 'OFF';
  const payment = usePayment({onPaid: gifts.refresh});
  const {phase, attempt} = payment;
  const form = useGiftForm({
    appeals: isOff ? undefined : appeals.data?.appeals,
    wanted: params?.appealId,
    user,
    unanswered: payment.unanswered,
  });
  const {stoppingId, askToStop} = useStopMonthly(gifts.update);

  const openReceipt = (url: string) =>
    Linking.openURL(url).catch(() =>
      Alert.alert(t('give.receipt.openFailed'), t('give.receipt.openFailedBody')),
    );
  const leave = () => navigation.goBack();

  const {appeal, amountKes, phone, monthly, day} = form;
  const isDemo = appeals.data?.mode === 'DEMO';
  const pay = () => {
    if (!appeal || phase === 'sending') return;
    form.noteTry();
    payment.clearError();
    if (amountKes === null || !phone) {
      payment.backToForm();
      if (!phone) form.openPhone();
      AccessibilityInfo.announceForAccessibility(form.amountProblem ?? form.phoneProblem ?? '');
      return;
    }
    void payment.pay(
      {appealId: appeal.id, amountKes, phone, monthly, ...(monthly && {dayOfMonth: day})},
      {
        contributionId: null,
        appealId: appeal.id,
        appealTitle: appeal.title,
        amountKes,
        monthly,
        dayOfMonth: day,
        phoneMasked: maskPhone(phone),
        demo: isDemo,
        status: null,
        reason: null,
      },
    );
  };

  const orgName = appeals.data?.org?.name ?? orgNameOf(user);
  if (attempt && (phase === 'waiting' || phase === 'timeout' || phase === 'failed')) {
    return (
      <WaitPage
        phase={phase}
        attempt={attempt}
        orgName={orgName ?? t('give.yourPartyLower')}
        waitedSeconds={payment.waited}
        onStartAgain={payment.backToForm}
        onCheckAgain={payment.checkAgain}
        onTryAgain={pay}
      />
    );
  }
  if (attempt && (phase === 'confirmed' || phase === 'held' || phase === 'returned')) {
    return (
      <DonePage
        phase={phase}
        attempt={attempt}
        orgName={orgName ?? t('give.yourPartyLower')}
        firstName={user?.fullName?.trim().split(/\s+/)[0]}
        gifts={gifts.data}
        onOpenReceipt={openReceipt}
        onGiveAgain={payment.backToForm}
        onDone={leave}
      />
    );
  }
  const loads = isOff || appeals.data ? 'ready' : appeals.error ? 'failed' : 'loading';
  return (
    <FormPage
      form={form}
      user={user}
      appeals={appeals.data}
      loads={loads}
      refreshing={appeals.data !== null && (appeals.loading || gifts.loading)}
      onReload={reload}
      orgName={orgName}
      demo={isDemo || attempt?.demo === true}
      sending={phase === 'sending'}
      error={payment.formError}
      onChange={payment.clearError}
      onPay={pay}
      onBack={leave}
      yourGiving={
        !isNotOffered(gifts.error) && (
          <YourGiving
            gifts={gifts.data}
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
