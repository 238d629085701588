import {useEffect, useRef, useState} from 'react';
import {AccessibilityInfo, Alert, AppState} from 'react-native';
import {useInFront} from '../core/navigation/useInFront';
import {useRefreshOnFocus} from '../core/requests/useRefreshOnFocus';
import {useRequest} from '../core/requests/useRequest';
import {useSignOutNotice} from '../core/session/signOutNotice';
import {isGivingRefused} from '../core/shell/shellStore';
import {tr, useT} from '../i18n';
import {useIsScreenVisible} from '../platform/useIsScreenVisible';
import {spokenKes} from './giftRules';
import type {Gift, MyGifts} from './gifts';
import {
  type GiftStage,
  type GiveAttempt,
  giftUnderWay,
  isGiftExpired,
  leaveGift,
  mayStillBePaid,
  syncStoredGift,
  updateGift,
  useGift,
} from './giftUnderWay';
import {
  askForPrompt,
  type ChosenGift,
  checkGiftStatus,
  startNewGift,
  stepBeforePrompt,
  unansweredGift,
  withGiftUnderWay,
} from './paying';
import {maskPhone} from './payingPhone';
import './texts/sending';

export type GivePhase = 'form' | Exclude<GiftStage, 'unanswered' | 'refused' | 'left'>;

const POLL_EVERY_MS = 2000;
const POLL_FOR_MS = 90_000;

const announce = (text: string) => AccessibilityInfo.announceForAccessibility(text);

/** Returns what a screen reader says when the gift reaches a new stage. */
function announcementOf({stage, status, reason, phone}: GiveAttempt, before: GiftStage): string | null {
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

function useStageAnnouncements(gift: GiveAttempt | null) {
  const previous = useRef(gift);
  useEffect(() => {
    const before = previous.current;
    previous.current = gift;
    const isNews = gift && before?.key === gift.key && before.stage !== gift.stage;
    const news = isNews && announcementOf(gift, before.stage);
    if (news) announce(news);
  }, [gift]);
}

/** Returns what the page shows of the gift under way, and asks the server until M-Pesa has answered. */
export function usePayment(loadGifts: () => Promise<MyGifts>) {
  const {t} = useT();
  const gift = useGift(state => state.gift);
  const giftsRequest = useRequest();
  const inFront = useInFront();
  useStageAnnouncements(gift);
  // When the session ends, the app forgets the gift. The sign-in page then says that it may still be paid: without this
  // notice, the member might give twice.
  useSignOutNotice(gift && mayStillBePaid(gift) ? 'give.parting' : null);

  const isVisible = useIsScreenVisible();
  useEffect(() => {
    // The member now sees how the gift has ended, so she needn't see it again after a restart.
    if (isVisible && gift && !mayStillBePaid(gift)) void syncStoredGift();
  }, [gift, isVisible]);

  useEffect(
    () => () => {
      // The gift is forgotten only in memory, not in storage: this page may close while another one covers it, before
      // the member has seen how the gift ended.
      const latest = giftUnderWay();
      if (latest && !mayStillBePaid(latest)) useGift.setState({gift: null});
    },
    [],
  );

  useRefreshOnFocus(() => {
    // A member who returns after the time-out may have just entered her PIN.
    if (gift?.stage === 'timeout') void updateGift(gift.key, {stage: 'waiting'});
  });

  const loadGiftsAndPay = (chosen: ChosenGift, hasAgreed = false) =>
    void giftsRequest.send(
      async () => withGiftUnderWay((await loadGifts()).items),
      items => payOrAsk(chosen, items, hasAgreed),
      // If the server keeps no list for her, only the phone can know of an earlier prompt.
      failure => payOrAsk(chosen, isGivingRefused(failure) && !giftUnderWay() ? [] : null, hasAgreed),
    );

  /** `hasAgreed` is true if the member has been asked about another prompt, and wants it. */
  function payOrAsk(chosen: ChosenGift, listed: Gift[] | null, hasAgreed: boolean) {
    // The response with the list may have corrected the clock, so that the gift hasn't expired after all.
    const unanswered = listed && unansweredGift(chosen);
    if (unanswered) return void askForPrompt(unanswered);
    const step = stepBeforePrompt(chosen, listed);
    const earlierGift = giftUnderWay();
    if (earlierGift && step === 'thanks') return void updateGift(earlierGift.key, {stage: 'waiting'});
    if (!step || hasAgreed) return void startNewGift(chosen);
    if (!inFront()) return;
    Alert.alert(t('give.another.title'), t(listed ? 'give.another.open' : 'give.another.unknown'), [
      {text: t('common.cancel'), style: 'cancel'},
      // The earlier prompt may have come late, and she may have paid it while this question was open.
      {text: t('give.another.send'), onPress: () => loadGiftsAndPay(chosen, true)},
    ]);
  }

  const isSending = giftsRequest.busy || gift?.stage === 'sending';
  const isOnForm = !gift || ['unanswered', 'refused', 'left'].includes(gift.stage);
  const waitedSeconds = useStatusChecks(gift?.stage === 'waiting' ? gift : null);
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
    waitedSeconds,
    pay: (chosen: ChosenGift) => {
      const unanswered = unansweredGift(chosen);
      if (unanswered && !isGiftExpired()) return void askForPrompt(unanswered);
      leaveGift();
      loadGiftsAndPay(chosen);
    },
    checkAgain: () => {
      announce(tr('give.checkingAgain'));
      if (gift) void updateGift(gift.key, {stage: 'waiting'});
    },
    leaveGift,
  };
}

/**
 * Asks for the gift's status until it has ended or the time is up. Returns how many seconds the member has waited.
 * Seconds in which the page was hidden don't count, because she may have been entering her PIN.
 */
function useStatusChecks(gift: GiveAttempt | null) {
  const [waitedSeconds, setWaitedSeconds] = useState(0);
  const latest = useRef(gift);
  latest.current = gift;
  const key = gift?.key;

  useEffect(() => {
    const checkedGift = latest.current;
    if (!checkedGift || !key) return;
    let isStopped = false;
    let isAsking = false;
    let next: ReturnType<typeof setTimeout> | undefined;
    let earlierVisibleMs = 0;
    let visibleSince: number | null = AppState.currentState === 'background' ? null : performance.now();
    const visibleMs = () => earlierVisibleMs + (visibleSince === null ? 0 : performance.now() - visibleSince);

    const check = async () => {
      if (isAsking) return;
      isAsking = true;
      // Even a refusal doesn't mean that no money moves: the prompt is on the member's phone.
      await checkGiftStatus(checkedGift).catch(() => {});
      isAsking = false;
      if (isStopped || giftUnderWay()?.stage !== 'waiting') return;
      if (visibleMs() < POLL_FOR_MS) next = setTimeout(check, POLL_EVERY_MS);
      else void updateGift(key, {stage: 'timeout'});
    };

    setWaitedSeconds(0);
    next = setTimeout(check, POLL_EVERY_MS);
    const clock = setInterval(() => setWaitedSeconds(Math.floor(visibleMs() / 1000)), 1000);
    const stateListener = AppState.addEventListener('change', state => {
      clearTimeout(next);
      if (state === 'active') {
        visibleSince ??= performance.now();
        void check();
      } else {
        earlierVisibleMs = visibleMs();
        visibleSince = null;
        // Asks once more soon after the page was hidden: later, browsers slow the page down or freeze it.
        next = setTimeout(check, POLL_EVERY_MS);
      }
    });
    return () => {
      isStopped = true;
      clearTimeout(next);
      clearInterval(clock);
      stateListener.remove();
    };
  }, [key]);

  return waitedSeconds;
}
