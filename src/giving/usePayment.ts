import {useEffect, useRef, useState} from 'react';
import {AccessibilityInfo, Alert, AppState} from 'react-native';
import {useInFront} from '../core/navigation/useInFront';
import {useRefreshOnFocus} from '../core/requests/useRefreshOnFocus';
import {useRequest} from '../core/requests/useRequest';
import {useSignOutNotice} from '../core/session/signOutNotice';
import {tr, useT} from '../i18n';
import {useIsScreenVisible} from '../platform/useIsScreenVisible';
import {spokenKes} from './giftRules';
import type {Gift, MyGifts} from './gifts';
import {
  type GiftStage,
  type GiveAttempt,
  giftUnderWay,
  isGiftPast,
  isOpen,
  keepGift,
  noteGift,
  turnToForm,
  useGift,
} from './giftUnderWay';
import {askForPrompt, type GiftWish, giveAnew, lookAtGift, stepBefore, unansweredGift} from './paying';
import {maskPhone} from './payingPhone';
import './texts/sending';

export type GivePhase = 'form' | Exclude<GiftStage, 'unanswered' | 'refused' | 'left'>;

const POLL_EVERY_MS = 2000;
const POLL_FOR_MS = 90_000;

const announce = (text: string) => AccessibilityInfo.announceForAccessibility(text);

/** Returns what a screen reader says when a gift has got further. */
function spokenNews({stage, status, reason, phone}: GiveAttempt, before: GiftStage): string | null {
  switch (stage) {
    case 'waiting':
      return before === 'sending'
        ? tr('give.promptSent', {phone: maskPhone(phone), pin: tr('give.pinLine')})
        : null;
    case 'timeout':
      return tr('give.noAnswerYet');
    case 'failed':
      return tr('give.notMade', {reason: reason ?? ''});
    case 'held':
      return tr('give.receivedHeld');
    case 'returned':
      return tr('give.receivedReturning');
    case 'confirmed': {
      const amount = status?.amountKes;
      const received =
        amount == null ? tr('give.received') : tr('give.receivedAmount', {amount: spokenKes(amount)});
      const number = status?.receiptNumber;
      return number ? `${received} ${tr('give.receiptNo', {number})}` : received;
    }
    // Problems on the form are in an alert, which screen readers read anyway.
    default:
      return null;
  }
}

function useSpokenNews(gift: GiveAttempt | null) {
  const previous = useRef(gift);
  useEffect(() => {
    const before = previous.current;
    previous.current = gift;
    const isNews = gift && before?.key === gift.key && before.stage !== gift.stage;
    const news = isNews && spokenNews(gift, before.stage);
    if (news) announce(news);
  }, [gift]);
}

/** Gives the page the stage of the gift, and asks the server until M-Pesa has answered. */
export function usePayment(readGifts: () => Promise<MyGifts>) {
  const {t} = useT();
  const gift = useGift(known => known.gift);
  const list = useRequest();
  const inFront = useInFront();
  useSpokenNews(gift);
  // The session's end also forgets the gift: without a word about it, the member might pay twice.
  useSignOutNotice(gift && isOpen(gift) ? 'give.parting' : null);

  const isSeen = useIsScreenVisible();
  useEffect(() => {
    if (isSeen && gift && !isOpen(gift)) void keepGift();
  }, [gift, isSeen]);

  useEffect(
    () => () => {
      // Forgotten in memory only: this page may close behind another one, before the member has seen how the gift
      // ended.
      const latest = giftUnderWay();
      if (latest && !isOpen(latest)) useGift.setState({gift: null});
    },
    [],
  );

  useRefreshOnFocus(() => {
    // A member who returns after the time-out may have just entered her PIN.
    if (gift?.stage === 'timeout') void noteGift(gift.key, {stage: 'waiting'});
  });

  function payUnlessTwice(wish: GiftWish, listed: Gift[] | null) {
    // The list's response may have corrected the clock, so that the gift isn't past after all.
    const unanswered = listed && unansweredGift(wish);
    if (unanswered) return void askForPrompt(unanswered);
    const step = stepBefore(wish, listed);
    const known = giftUnderWay();
    if (known && step === 'thanks') return void noteGift(known.key, {stage: 'waiting'});
    if (!step) return void giveAnew(wish);
    if (!inFront()) return;
    Alert.alert(t('give.another.title'), t(listed ? 'give.another.open' : 'give.another.unknown'), [
      {text: t('common.cancel'), style: 'cancel'},
      {text: t('give.another.send'), onPress: () => void giveAnew(wish)},
    ]);
  }

  const isSending = list.busy || gift?.stage === 'sending';
  const isOnForm = !gift || ['unanswered', 'refused', 'left'].includes(gift.stage);
  const waited = useStatusChecks(gift?.stage === 'waiting' ? gift : null);
  return {
    gift,
    phase: (isSending ? 'sending' : isOnForm ? 'form' : gift.stage) as GivePhase,
    /** Why the form is still there after the pay button was pressed. */
    problem:
      gift?.stage === 'unanswered'
        ? (gift.reason ?? t('give.err.timeout'))
        : gift?.stage === 'refused'
          ? gift.reason
          : null,
    waited,
    pay: (wish: GiftWish) => {
      const unanswered = unansweredGift(wish);
      if (unanswered && !isGiftPast()) return void askForPrompt(unanswered);
      turnToForm();
      void list.send(
        readGifts,
        ({items}) => payUnlessTwice(wish, items),
        () => payUnlessTwice(wish, null),
      );
    },
    checkAgain: () => {
      announce(tr('give.checkingAgain'));
      if (gift) void noteGift(gift.key, {stage: 'waiting'});
    },
    backToForm: turnToForm,
  };
}

/**
 * Asks how the gift stands until it has ended or the time is over. Returns the seconds waited, without those in which
 * the page was hidden: the member enters her PIN then.
 */
function useStatusChecks(gift: GiveAttempt | null) {
  const [waited, setWaited] = useState(0);
  const latest = useRef(gift);
  latest.current = gift;
  const key = gift?.key;

  useEffect(() => {
    const asked = latest.current;
    if (!asked || !key) return;
    let isOver = false;
    let isAsking = false;
    let next: ReturnType<typeof setTimeout> | undefined;
    let seenBefore = 0;
    let seenSince: number | null = AppState.currentState === 'background' ? null : performance.now();
    const seenMs = () => seenBefore + (seenSince === null ? 0 : performance.now() - seenSince);

    const check = async () => {
      if (isAsking) return;
      isAsking = true;
      // Even a refusal doesn't mean that no money moves: the prompt is on the member's phone.
      await lookAtGift(asked).catch(() => {});
      isAsking = false;
      if (isOver || giftUnderWay()?.stage !== 'waiting') return;
      if (seenMs() < POLL_FOR_MS) next = setTimeout(check, POLL_EVERY_MS);
      else void noteGift(key, {stage: 'timeout'});
    };

    setWaited(0);
    next = setTimeout(check, POLL_EVERY_MS);
    const clock = setInterval(() => setWaited(Math.floor(seenMs() / 1000)), 1000);
    const seen = AppState.addEventListener('change', state => {
      clearTimeout(next);
      if (state === 'active') {
        seenSince ??= performance.now();
        void check();
      } else {
        seenBefore = seenMs();
        seenSince = null;
        // Asks once more soon after the page was hidden: later, browsers slow the page down or freeze it.
        next = setTimeout(check, POLL_EVERY_MS);
      }
    });
    return () => {
      isOver = true;
      clearTimeout(next);
      clearInterval(clock);
      seen.remove();
    };
  }, [key]);

  return waited;
}
