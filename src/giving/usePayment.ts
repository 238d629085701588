import {useEffect, useRef, useState} from 'react';
import {AccessibilityInfo, AppState} from 'react-native';
import {useInView} from '../core/asking/useInView';
import {usePartingWord} from '../core/session/partingWord';
import {tr, useT} from '../i18n';
import {spokenKes} from './giftRules';
import type {Gift} from './gifts';
import {
  type GiftStage,
  type GiveAttempt,
  heldGifts,
  isBehindForm,
  isOpen,
  isRecent,
  noteGift,
  recallGifts,
  shownGift,
  turnToForm,
  useGifts,
} from './giftsUnderWay';
import {type GiftWish, lookAtGift, lookBehindForm, payGift} from './paying';
import {maskPhone} from './payingPhone';
import './texts/sending';

export type GivePhase = 'form' | Exclude<GiftStage, 'unanswered' | 'refused' | 'leftOpen' | 'givenUp'>;

const POLL_EVERY_MS = 2000;
const POLL_FOR_MS = 90_000;

const announce = (text: string) => AccessibilityInfo.announceForAccessibility(text);

/** What a screen reader tells when a gift has come further. */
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
    // The form's own line is an alert, which is read by itself.
    default:
      return null;
  }
}

function useSpokenNews(gift: GiveAttempt | undefined) {
  const told = useRef(gift);
  useEffect(() => {
    const before = told.current;
    told.current = gift;
    const isNews = gift && before?.key === gift.key && before.stage !== gift.stage;
    const news = isNews && spokenNews(gift, before.stage);
    if (news) announce(news);
  }, [gift]);
}

/** The page's side of a gift: it shows where the latest one stands, and asks while M-Pesa hasn't answered. */
export function usePayment() {
  const {t} = useT();
  const gift = useGifts(shownGift);
  /** The gift that was there when the page was opened. */
  const [found, setFound] = useState<GiveAttempt | null>(null);
  /** The member has only just pressed: M-Pesa can't have answered yet. */
  const isFresh = useRef(false);
  useSpokenNews(gift);
  // A gift is forgotten with the session: nothing else would keep her from paying it twice.
  usePartingWord(gift && isOpen(gift) ? 'give.parting' : null);

  useEffect(() => {
    void recallGifts().then(() => setFound(heldGifts().findLast(isRecent) ?? null));
    return () => {
      const left = shownGift();
      if (left?.stage !== 'waiting') turnToForm(left);
    };
  }, []);

  useInView(() => {
    // Who comes back after the time-out may have just entered her PIN.
    if (gift?.stage === 'timeout') void noteGift(gift.key, {stage: 'waiting'});
    recallGifts()
      .then(lookBehindForm)
      .catch(() => {});
  });

  const waited = useStatusChecks(gift?.stage === 'waiting' ? gift : undefined, isFresh);
  return {
    gift,
    phase: (!gift || isBehindForm(gift) ? 'form' : gift.stage) as GivePhase,
    /** Why the form is still there after the pay button was pressed. */
    problem:
      gift?.stage === 'unanswered'
        ? (gift.reason ?? t('give.err.timeout'))
        : gift?.stage === 'refused'
          ? gift.reason
          : null,
    found,
    waited,
    pay: (wish: GiftWish, listed: Gift[]) => {
      isFresh.current = true;
      void payGift(wish, listed);
    },
    checkAgain: () => {
      isFresh.current = true;
      announce(tr('give.checkingAgain'));
      if (gift) void noteGift(gift.key, {stage: 'waiting'});
    },
    backToForm: () => turnToForm(gift),
  };
}

/**
 * Asks how the gift stands until it has ended or the time is over, and gives the seconds waited. Time in which the
 * page can't be seen doesn't count: the member is entering her PIN then.
 */
function useStatusChecks(gift: GiveAttempt | undefined, isFresh: {current: boolean}) {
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
    const isWaiting = () =>
      !isOver && heldGifts().some(known => known.key === key && known.stage === 'waiting');

    const check = async () => {
      if (isAsking) return;
      isAsking = true;
      // Not even a refusal tells that no money moves: the prompt is on the member's phone.
      await lookAtGift(asked).catch(() => {});
      isAsking = false;
      if (!isWaiting()) return;
      if (seenMs() < POLL_FOR_MS) next = setTimeout(check, POLL_EVERY_MS);
      else void noteGift(key, {stage: 'timeout'});
    };

    setWaited(0);
    // A prompt that was there before may have been answered by now.
    next = setTimeout(check, isFresh.current ? POLL_EVERY_MS : 0);
    isFresh.current = false;
    const clock = setInterval(() => setWaited(Math.floor(seenMs() / 1000)), 1000);
    const seen = AppState.addEventListener('change', state => {
      clearTimeout(next);
      if (state === 'active') {
        seenSince ??= performance.now();
        void check();
      } else {
        seenBefore = seenMs();
        seenSince = null;
        // Once more while nobody looks: browsers slow the page down now, or stop it.
        next = setTimeout(check, POLL_EVERY_MS);
      }
    });
    return () => {
      isOver = true;
      clearTimeout(next);
      clearInterval(clock);
      seen.remove();
    };
  }, [key, isFresh]);

  return waited;
}
