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

/** What the member has chosen. */
export type GiftWish = Pick<
  GiveAttempt,
  'appealId' | 'appealTitle' | 'amountKes' | 'phone' | 'monthly' | 'dayOfMonth' | 'demo'
>;

/** What the server is asked for. */
const requestOf = ({appealId, amountKes, phone, monthly, dayOfMonth}: GiftWish) => ({
  appealId,
  amountKes,
  phone,
  monthly,
  ...(monthly && {dayOfMonth}),
});

/** Whether the form still says what the gift under way was asked for with. */
const isUnchanged = (wish: GiftWish, gift: GiveAttempt | null) =>
  gift !== null && JSON.stringify(requestOf(wish)) === JSON.stringify(requestOf(gift));

/** The gift that got no answer, while the form is unchanged: it goes out again before anything else. */
export function unansweredGift(wish: GiftWish) {
  const gift = giftUnderWay();
  return gift?.stage === 'unanswered' && isUnchanged(wish, gift) ? gift : null;
}

/** What pressing pay comes to, by the list of her gifts, or null where that can't be read. */
export function stepBefore(wish: GiftWish, listed: Gift[] | null): 'thanks' | 'question' | null {
  const gift = giftUnderWay();
  const isPaid = ({id, status}: Gift) =>
    id === gift?.contributionId && !['waiting', 'failed'].includes(outcomeOf(status));
  // She has turned away from this prompt and changed something, so she wants another one.
  const isLeft = ({id}: Gift) => id === gift?.contributionId && !isUnchanged(wish, gift);
  if (listed?.some(isPaid)) return 'thanks';
  const isSafe = listed?.every(known => outcomeOf(known.status) !== 'waiting' || isLeft(known));
  return isSafe ? null : 'question';
}

/** What the server's answer means for the gift, or that there was none. */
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
    // A refusal tells nothing of the first request, whose answer was lost. That one's hour goes on: the same key may
    // bring the same refusal for ever.
    if (gift.stage === 'unanswered') {
      return {stage: 'unanswered', at: gift.at, reason: refusedSince(failure as ApiError).message};
    }
    return {stage: 'refused', reason: messageOf(failure, tr('give.err.send'))};
  }
}

/** Asks for the payment prompt. Under a key that it knows the server sends no second one, and tells of the first. */
export async function askForPrompt(gift: GiveAttempt) {
  // The phone's clock may have been put back since the first press.
  const latest = () => Math.max(gift.at, now());
  await setGift({...gift, stage: 'sending', at: latest()});
  // She may have signed out by now.
  if (giftUnderWay()?.key !== gift.key) return;
  const news = await answerTo(gift);
  // A page that the phone had frozen meanwhile hears of it hours later.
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

/** Asks how a gift stands, and notes its end while the member waits for it. */
export async function lookAtGift({key, contributionId}: GiveAttempt) {
  const status = readGiveStatus(await apiClient.fundraisingContribution(contributionId!));
  const outcome = outcomeOf(status?.status);
  const gift = giftUnderWay();
  if (!status || outcome === 'waiting' || gift?.key !== key || gift.stage === 'left') return;
  // Her phone keeps it as open until she has seen the end, for it may end the browser before.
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
