import {type ApiError, isUnanswered, mayHaveHappened, messageOf, refusedSince} from '../core/api/ApiError';
import {apiClient} from '../core/api/apiClient';
import {now} from '../core/clock';
import {signedInMember} from '../core/session/signedInMember';
import {uuid} from '../core/uuid';
import {tr} from '../i18n';
import {failureText, outcomeOf} from './giftRules';
import {type Gift, readGiveResult, readGiveStatus} from './gifts';
import {type GiveAttempt, giftUnderWay, noteGift, setGift, useGift} from './giftUnderWay';
import './texts/sending';

/** A gift as the member has chosen it in the form. */
export type GiftWish = Pick<
  GiveAttempt,
  'appealId' | 'appealTitle' | 'amountKes' | 'phone' | 'monthly' | 'dayOfMonth' | 'demo'
>;

/** Returns the request for the server. */
const requestOf = ({appealId, amountKes, phone, monthly, dayOfMonth}: GiftWish) => ({
  appealId,
  amountKes,
  phone,
  monthly,
  ...(monthly && {dayOfMonth}),
});

/** True if the form still asks for the same as the gift under way. */
const isUnchanged = (wish: GiftWish, gift: GiveAttempt | null) =>
  gift !== null && JSON.stringify(requestOf(wish)) === JSON.stringify(requestOf(gift));

/** Returns the gift that got no response, if the form is unchanged: it must be sent again before any other. */
export function unansweredGift(wish: GiftWish) {
  const gift = giftUnderWay();
  return gift?.stage === 'unanswered' && isUnchanged(wish, gift) ? gift : null;
}

/** Returns what must come before a new prompt. `listed` is null if the gifts couldn't be loaded. */
export function stepBefore(wish: GiftWish, listed: Gift[] | null): 'thanks' | 'question' | null {
  const gift = giftUnderWay();
  const isPaid = ({id, status}: Gift) =>
    id === gift?.contributionId && !['waiting', 'failed'].includes(outcomeOf(status));
  // The member has turned away from this prompt and changed the form, so she wants another prompt.
  const isLeft = ({id}: Gift) => id === gift?.contributionId && !isUnchanged(wish, gift);
  if (listed?.some(isPaid)) return 'thanks';
  const isSafe = listed?.every(known => outcomeOf(known.status) !== 'waiting' || isLeft(known));
  return isSafe ? null : 'question';
}

/** Asks the server for the prompt, and returns what the response means for the gift. */
async function answerTo(gift: GiveAttempt): Promise<Partial<GiveAttempt>> {
  try {
    const result = readGiveResult(await apiClient.fundraisingGive(requestOf(gift), gift.key));
    if (!result) return {stage: 'unanswered', reason: tr('give.err.unreadable')};
    const {contributionId, mode, status, message} = result;
    const known = {contributionId, demo: gift.demo || mode === 'DEMO'};
    return status === 'FAILED'
      ? {...known, stage: 'failed', reason: failureText(message)}
      : {...known, stage: 'waiting', reason: null};
  } catch (failure) {
    if (mayHaveHappened(failure)) {
      return {stage: 'unanswered', reason: isUnanswered(failure) ? null : tr('give.err.unreadable')};
    }
    // A refusal doesn't tell what became of the first request, whose response was lost. `at` stays, so that the gift is
    // past after an hour: its key may be refused for ever.
    if (gift.stage === 'unanswered') {
      return {stage: 'unanswered', at: gift.at, reason: refusedSince(failure as ApiError).message};
    }
    return {stage: 'refused', reason: messageOf(failure, tr('give.err.send'))};
  }
}

/**
 * Asks for the payment prompt. For a key that it knows, the server sends no second prompt, but returns the first one.
 */
export async function askForPrompt(gift: GiveAttempt) {
  // The phone's clock may have been put back since the first press.
  const latest = () => Math.max(gift.at, now());
  await setGift({...gift, stage: 'sending', at: latest()});
  // The member may have signed out meanwhile.
  if (giftUnderWay()?.key !== gift.key) return;
  const news = await answerTo(gift);
  // If the phone froze the page, the response may come hours later: the gift's hour starts again.
  await noteGift(gift.key, {at: latest(), ...news});
}

export const giveAnew = (wish: GiftWish) =>
  askForPrompt({
    ...wish,
    stage: 'sending',
    memberId: signedInMember()!,
    key: uuid(),
    at: now(),
    contributionId: null,
    status: null,
    reason: null,
  });

/** Asks how a gift stands, and notes its end if the member still waits for it. */
export async function lookAtGift({key, contributionId}: GiveAttempt) {
  const status = readGiveStatus(await apiClient.fundraisingContribution(contributionId!));
  const outcome = outcomeOf(status?.status);
  const gift = giftUnderWay();
  if (!status || outcome === 'waiting' || gift?.key !== key || gift.stage === 'left') return;
  // Not stored: if the phone ends the browser before the member has seen the end, she must see it after the restart.
  useGift.setState({
    gift: {
      ...gift,
      stage: outcome,
      status,
      demo: gift.demo || status.isDemo,
      reason: outcome === 'failed' ? failureText(status.failureReason) : null,
    },
  });
}
