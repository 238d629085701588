import {useCallback, useEffect, useRef, useState} from 'react';
import {AccessibilityInfo, AppState} from 'react-native';
import {ApiError, messageOf} from '../core/api/ApiError';
import {isUnanswered} from '../core/api/askOnce';
import {isFinalRefusal} from '../core/api/finalRefusal';
import {tr} from '../i18n';
import {failureText, outcomeOf, spokenKes} from './giftRules';
import type {GiveStatus} from './gifts';
import {
  forgetGift,
  type GiftRequest,
  type GiveAttempt,
  giftUnderWay,
  isRecent,
  readStatus,
  sendGift,
} from './giftUnderWay';
import './texts/sending';

export type GivePhase =
  'form' | 'sending' | 'waiting' | 'timeout' | 'failed' | 'confirmed' | 'held' | 'returned';

const POLL_EVERY_MS = 2000;
const POLL_FOR_MS = 90_000;

const announce = (text: string) => AccessibilityInfo.announceForAccessibility(text);

/** The server may have acted: no answer came, or one that says that it stumbled. */
const mayHaveHappened = (failure: unknown) =>
  isUnanswered(failure) || (failure instanceof ApiError && failure.status >= 500);

function spokenEnd({status, reason}: GiveAttempt) {
  const outcome = outcomeOf(status?.status);
  if (outcome === 'failed') return tr('give.notMade', {reason: reason ?? ''});
  if (outcome === 'held') return tr('give.receivedHeld');
  if (outcome === 'returned') return tr('give.receivedReturning');
  const amount = status?.amountKes;
  return [
    amount == null ? tr('give.received') : tr('give.receivedAmount', {amount: spokenKes(amount)}),
    status?.receiptNumber && tr('give.receiptNo', {number: status.receiptNumber}),
  ]
    .filter(Boolean)
    .join(' ');
}

/** One gift from the press of the pay button to its end, whatever happens to the page meanwhile. */
export function usePayment({onPaid}: {onPaid: () => void}) {
  const [phase, setPhase] = useState<GivePhase>('form');
  const [attempt, setAttempt] = useState<GiveAttempt | null>(null);
  const [formError, setFormError] = useState<string | null>(null);
  /** A gift of which nobody knows whether it was asked for, from before the app was ended. */
  const [unanswered, setUnanswered] = useState<GiveAttempt | null>(null);
  /** Rises with each new wait; the first look comes at once when the member returns to one. */
  const [wait, setWait] = useState({number: 0, looksAtOnce: false});
  const isOpen = useRef(true);
  const isPaying = useRef(false);
  const latestOnPaid = useRef(onPaid);
  latestOnPaid.current = onPaid;

  const startWaiting = useCallback((looksAtOnce: boolean) => {
    setWait(({number}) => ({number: number + 1, looksAtOnce}));
    setPhase('waiting');
  }, []);

  /** Shows how the gift ended, if it has. */
  const finish = useCallback((gift: GiveAttempt, status: GiveStatus | null) => {
    const outcome = outcomeOf(status?.status);
    if (!status || outcome === 'waiting') return false;
    const ended = {
      ...gift,
      status,
      demo: gift.demo || status.isDemo,
      reason: outcome === 'failed' ? failureText(status.failureReason) : null,
    };
    void forgetGift();
    setAttempt(ended);
    setPhase(outcome);
    announce(spokenEnd(ended));
    if (outcome !== 'failed') latestOnPaid.current();
    return true;
  }, []);

  // A gift from before the app was ended, or the page left.
  useEffect(() => {
    isOpen.current = true;
    const resume = async () => {
      const kept = await giftUnderWay();
      if (!kept || !isOpen.current || isPaying.current) return;
      const {contributionId} = kept.attempt;
      if (!contributionId) {
        if (!isRecent(kept)) return forgetGift();
        setUnanswered(kept.attempt);
        return setFormError(tr('give.err.timeout'));
      }
      if (isRecent(kept)) {
        setAttempt(kept.attempt);
        return startWaiting(true);
      }
      const status = await readStatus(contributionId);
      if (outcomeOf(status?.status) === 'failed') return forgetGift();
      if (isOpen.current && !isPaying.current) finish(kept.attempt, status);
    };
    resume().catch(() => {});
    return () => {
      isOpen.current = false;
    };
  }, [finish, startWaiting]);

  const waited = useStatusChecks({
    attempt,
    wait,
    isWaiting: phase === 'waiting',
    finish,
    onTimeout: setPhase,
  });

  const checkAgain = useCallback(() => {
    announce(tr('give.checkingAgain'));
    startWaiting(false);
  }, [startWaiting]);

  // Who comes back after the time-out may have just entered her PIN.
  useEffect(() => {
    if (phase !== 'timeout') return;
    const seen = AppState.addEventListener('change', state => state === 'active' && startWaiting(true));
    return () => seen.remove();
  }, [phase, startWaiting]);

  /** Whether an earlier gift turns out to be paid; its thank-you page then stands in place of a new prompt. */
  async function isPaidAlready() {
    const earlier = await giftUnderWay();
    const id = earlier?.attempt.contributionId;
    if (!id) return false;
    try {
      const status = await readStatus(id);
      const outcome = outcomeOf(status?.status);
      if (outcome === 'failed') await forgetGift();
      return outcome !== 'failed' && isOpen.current && finish(earlier.attempt, status);
    } catch (failure) {
      if (!isFinalRefusal(failure)) throw failure;
      await forgetGift();
      return false;
    }
  }

  async function send(request: GiftRequest, wanted: GiveAttempt) {
    const result = await sendGift(request, wanted);
    if (!isOpen.current) return;
    if (!result) {
      setPhase('form');
      return setFormError(tr('give.err.unreadable'));
    }
    const made = {
      ...wanted,
      contributionId: result.contributionId,
      demo: wanted.demo || result.mode === 'DEMO',
    };
    if (result.status === 'FAILED') {
      const reason = failureText(result.message);
      setAttempt({...made, reason});
      setPhase('failed');
      return announce(tr('give.notMade', {reason}));
    }
    setAttempt(made);
    startWaiting(false);
    announce(tr('give.promptSent', {phone: made.phoneMasked, pin: tr('give.pinLine')}));
  }

  async function pay(request: GiftRequest, wanted: GiveAttempt) {
    // A second tap comes before the button has been drawn as busy.
    if (isPaying.current) return;
    isPaying.current = true;
    setPhase('sending');
    setFormError(null);
    let isAsked = false;
    try {
      if (await isPaidAlready()) return;
      isAsked = true;
      await send(request, wanted);
    } catch (failure) {
      if (!isOpen.current) return;
      const problem =
        isAsked && mayHaveHappened(failure)
          ? tr('give.err.timeout')
          : messageOf(failure, tr('give.err.send'));
      setPhase('form');
      setFormError(problem);
      announce(problem);
    } finally {
      isPaying.current = false;
    }
  }

  const backToForm = () => {
    setPhase('form');
    setFormError(null);
  };
  const clearError = () => setFormError(null);

  return {phase, attempt, formError, unanswered, waited, pay, checkAgain, backToForm, clearError};
}

interface StatusChecks {
  attempt: GiveAttempt | null;
  wait: {number: number; looksAtOnce: boolean};
  isWaiting: boolean;
  finish: (attempt: GiveAttempt, status: GiveStatus | null) => boolean;
  onTimeout: (phase: 'timeout') => void;
}

/**
 * Asks how the gift stands until it has ended or the time is over, and gives the seconds waited. Time in which the
 * page can't be seen doesn't count: the member is entering her PIN then.
 */
function useStatusChecks({attempt, wait, isWaiting, finish, onTimeout}: StatusChecks) {
  const [waited, setWaited] = useState(0);
  const latest = useRef(attempt);
  latest.current = attempt;
  const contributionId = attempt?.contributionId;

  useEffect(() => {
    if (!isWaiting || !contributionId) return;
    let isOver = false;
    let isAsking = false;
    let next: ReturnType<typeof setTimeout> | undefined;
    let seenBefore = 0;
    let seenSince: number | null = AppState.currentState === 'background' ? null : performance.now();
    const seenMs = () => seenBefore + (seenSince === null ? 0 : performance.now() - seenSince);

    const check = async () => {
      if (isAsking) return;
      isAsking = true;
      // Not even a refusal tells that no money moves: the prompt is on the member's phone.
      const status = await readStatus(contributionId).catch(() => null);
      isAsking = false;
      if (isOver || finish(latest.current!, status)) return;
      if (seenMs() < POLL_FOR_MS) {
        next = setTimeout(check, POLL_EVERY_MS);
        return;
      }
      onTimeout('timeout');
      announce(tr('give.noAnswerYet'));
    };

    setWaited(0);
    next = setTimeout(check, wait.looksAtOnce ? 0 : POLL_EVERY_MS);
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
  }, [isWaiting, contributionId, wait, finish, onTimeout]);

  return waited;
}
