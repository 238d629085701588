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
import type {GiveAttempt} from '../giftsUnderWay';
import {localPhone, normaliseKenyanPhone} from '../payingPhone';
import '../texts/rules';

const NONE: Appeal[] = [];
const firstAmount = (appeal: Appeal) => defaultAmount(amountChoices(appeal.suggestedAmounts));

interface GiftFormProps {
  appeals: Appeal[] | undefined;
  /** An appeal's id or slug. */
  wanted: string | undefined;
  user: UserProfile | null;
  /** A gift from before: the form holds it again, so that pressing pay means the same one. */
  found: GiveAttempt | null;
}

/** What the member has chosen, and what of it can't be sent. */
export function useGiftForm({appeals = NONE, wanted, user, found}: GiftFormProps) {
  const profilePhone = user?.phone ?? '';
  const ownPhone = normaliseKenyanPhone(profilePhone);
  const [appealId, setAppealId] = useState<string | null>(null);
  const [choice, setChoice] = useState<number | 'other'>(200);
  const [otherText, setOtherText] = useState('');
  const [phoneText, setPhoneText] = useState(localPhone(ownPhone) || profilePhone);
  const [phoneOpen, setPhoneOpen] = useState(!ownPhone);
  const [monthly, setMonthly] = useState(false);
  const [day, setDay] = useState(() => defaultGivingDay(new Date(now())));
  /** Problems show from the first press of the pay button. */
  const [tries, setTries] = useState(0);
  const wrongField = useRef<View>(null);
  useEffect(() => {
    if (tries) comeIntoView(wrongField.current);
  }, [tries]);

  const appeal = appeals.find(({id}) => id === appealId) ?? null;
  useEffect(() => {
    if (appeal || appeals.length === 0) return;
    const first = appeals.find(({id, slug}) => wanted && [id, slug].includes(wanted)) ?? appeals[0]!;
    setAppealId(first.id);
    setChoice(firstAmount(first));
  }, [appeal, appeals, wanted]);

  // Once: what the member has chosen since is hers.
  const isHeldAgain = useRef(false);
  useEffect(() => {
    if (!found || appeals.length === 0 || isHeldAgain.current) return;
    isHeldAgain.current = true;
    const same = appeals.find(({id}) => id === found.appealId);
    if (!same) return;
    const {amountKes} = found;
    const isListed = amountChoices(same.suggestedAmounts).includes(amountKes);
    setAppealId(same.id);
    setChoice(isListed ? amountKes : 'other');
    if (!isListed) setOtherText(fmtNum(amountKes));
    setMonthly(found.monthly);
    setDay(found.dayOfMonth);
    if (found.phone === ownPhone) return;
    // Another person's phone shows in full, so that nobody takes it for her own.
    setPhoneText(localPhone(found.phone));
    setPhoneOpen(true);
  }, [found, appeals, ownPhone]);

  const amount = choice === 'other' ? parseAmount(otherText) : choice;
  const amountWrong = amountProblem(amount);
  const phone = normaliseKenyanPhone(phoneText);
  return {
    appeal,
    selectAppeal: (chosen: Appeal) => {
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
    phoneOpen,
    openPhone: () => setPhoneOpen(true),
    monthly,
    setMonthly,
    day,
    setDay,
    tried: tries > 0,
    noteTry: () => setTries(tries + 1),
    /** Takes the first field that can't be sent as it is: it comes into view with each try. */
    wrongField,
    amountProblem: amountWrong,
    amountKes: amountWrong ? null : amount,
    phone,
    phoneProblem: phone ? null : tr('give.err.phone'),
  };
}

export type GiftForm = ReturnType<typeof useGiftForm>;
