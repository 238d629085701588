import {useEffect, useRef, useState} from 'react';
import type {View} from 'react-native';
import {now} from '../../core/clock';
import type {UserProfile} from '../../core/session/UserProfile';
import {tr} from '../../i18n';
import {fmtNum} from '../../i18n/numbers';
import {comeIntoView} from '../../platform/comeIntoView';
import {amountChoices, defaultAmount} from '../amounts';
import type {Appeal} from '../appeals';
import {amountProblem, defaultGivingDay, parseAmount} from '../giftRules';
import {giftUnderWay} from '../giftUnderWay';
import {localPhone, normaliseKenyanPhone} from '../payingPhone';
import '../texts/rules';

const NO_APPEALS: Appeal[] = [];
const firstAmount = (appeal: Appeal) => defaultAmount(amountChoices(appeal.suggestedAmounts));

interface GiftFormProps {
  appeals: Appeal[] | undefined;
  /** An appeal's id or slug. */
  requestedAppeal: string | undefined;
  user: UserProfile | null;
}

/** Holds what the member has entered, and what is wrong with it. */
export function useGiftForm({appeals = NO_APPEALS, requestedAppeal, user}: GiftFormProps) {
  const profilePhone = user?.phone ?? '';
  const ownPhone = normaliseKenyanPhone(profilePhone);
  const [appealId, setAppealId] = useState<string | null>(null);
  const [choice, setChoice] = useState<number | 'other'>(200);
  const [otherText, setOtherText] = useState('');
  /** Null while the member uses her own number, which may change in her profile. */
  const [otherPhone, setPhoneText] = useState<string | null>(null);
  const phoneText = otherPhone ?? (localPhone(ownPhone) || profilePhone);
  const [monthly, setMonthly] = useState(false);
  const [day, setDay] = useState(() => defaultGivingDay(new Date(now())));
  /** How often pay was pressed. Errors show from the first press on. */
  const [payPresses, setPayPresses] = useState(0);
  const wrongField = useRef<View>(null);
  useEffect(() => {
    if (payPresses) comeIntoView(wrongField.current);
  }, [payPresses]);

  const [hasAppealClosed, setHasAppealClosed] = useState(false);
  const appeal = appeals.find(({id}) => id === appealId) ?? null;
  const chooseAppeal = () => {
    setHasAppealClosed(appealId !== null);
    // The form opens with the gift under way, so that pressing pay repeats it. If the member has gone back from that
    // gift, she doesn't want it again.
    const underWay = giftUnderWay();
    const gift = underWay?.stage === 'left' ? null : underWay;
    const isRequested = ({id, slug}: Appeal) =>
      requestedAppeal !== undefined && [id, slug].includes(requestedAppeal);
    const first = appeals.find(({id}) => id === gift?.appealId) ?? appeals.find(isRequested) ?? appeals[0]!;
    setAppealId(first.id);
    if (first.id !== gift?.appealId) return setChoice(firstAmount(first));
    const isListed = amountChoices(first.suggestedAmounts).includes(gift.amountKes);
    setChoice(isListed ? gift.amountKes : 'other');
    if (!isListed) setOtherText(fmtNum(gift.amountKes));
    setMonthly(gift.monthly);
    setDay(gift.dayOfMonth);
    if (gift.phone === ownPhone) return;
    // Another person's number is shown in full, so that the member doesn't mistake it for her own.
    setPhoneText(localPhone(gift.phone));
  };
  // If an effect did this, the form would disappear for a moment, with the field in which the member is typing.
  if (!appeal && appeals.length > 0) chooseAppeal();

  const amount = choice === 'other' ? parseAmount(otherText) : choice;
  const amountError = amountProblem(amount);
  const phone = normaliseKenyanPhone(phoneText);
  return {
    appeal,
    /** True once the chosen appeal has closed and another has taken its place, until the member chooses or pays. */
    hasAppealClosed,
    selectAppeal: (chosen: Appeal) => {
      setHasAppealClosed(false);
      setAppealId(chosen.id);
      setChoice(firstAmount(chosen));
      setOtherText('');
    },
    choice,
    setChoice,
    otherText,
    setOtherText,
    phoneText,
    setPhoneText,
    isPhoneFieldOpen: otherPhone !== null || !ownPhone,
    openPhoneField: () => setPhoneText(phoneText),
    monthly,
    setMonthly,
    day,
    setDay,
    showsProblems: payPresses > 0,
    showProblems: () => {
      setHasAppealClosed(false);
      setPayPresses(payPresses + 1);
    },
    /** A ref for the first wrong field, which comes into view each time that pay is pressed. */
    wrongField,
    amountProblem: amountError,
    amountKes: amountError ? null : amount,
    phone,
    phoneProblem: phone ? null : tr('give.err.phone'),
  };
}

export type GiftForm = ReturnType<typeof useGiftForm>;
