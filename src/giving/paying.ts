import {
  type ApiError,
  isUnanswered,
  mayHaveHappened,
  messageOf,
  refusedRetryError,
} from '../core/api/ApiError';
import {apiClient} from '../core/api/apiClient';
import {now} from '../core/clock';
import {signedInMemberId} from '../core/session/signedInMemberId';
import {uuid} from '../core/uuid';
import {tr} from '../i18n';
import {failureText, outcomeOf} from './giftRules';
import {type Gift, readGiveResult, readGiveStatus, readMyGifts} from './gifts';
import {type GiveAttempt, giftUnderWay, setGift, updateGift, useGift} from './giftUnderWay';
import './texts/sending';

/** A gift as the member has chosen it in the form. */
export type ChosenGift = Pick<
  GiveAttempt,
  'appealId' | 'appealTitle' | 'amountKes' | 'phone' | 'monthly' | 'dayOfMonth' | 'demo'
>;

/** Returns the body of the request for the prompt. */
const requestOf = ({appealId, amountKes, phone, monthly, dayOfMonth}: ChosenGift) => ({
  appealId,
  amountKes,
  phone,
  monthly,
  ...(monthly && {dayOfMonth}),
});

/** True if the form still asks for the same as the gift under way. */
export const isUnchanged = (chosen: ChosenGift, gift: GiveAttempt | null) =>
  gift !== null && JSON.stringify(requestOf(chosen)) === JSON.stringify(requestOf(gift));

/** Returns the gift that got no response, if the form is unchanged: it must be sent again before any other. */
export function unansweredGift(chosen: ChosenGift) {
  const gift = giftUnderWay();
  return gift?.stage === 'unanswered' && isUnchanged(chosen, gift) ? gift : null;
}

/** Adds the gift under way to the listed ones. A server may list a gift only once it is paid. */
export async function withGiftUnderWay(listed: Gift[]): Promise<Gift[]> {
  const id = giftUnderWay()?.contributionId;
  if (!id || listed.some(known => known.id === id)) return listed;
  return [...listed, ...readMyGifts({items: [await apiClient.fundraisingContribution(id)]}).items];
}

/**
 * Returns what must come before a new prompt: the thanks, if the gift under way is paid by now, or a question, if an
 * earlier prompt may still be open and the member might pay twice. `listed` is null if the gifts couldn't be loaded.
 */
export function stepBeforePrompt(chosen: ChosenGift, listed: Gift[] | null): 'thanks' | 'question' | null {
  const gift = giftUnderWay();
  const isPaid = ({id, status}: Gift) =>
    id === gift?.contributionId && !['waiting', 'failed'].includes(outcomeOf(status));
  // The member has gone back from this prompt and changed the form, so she wants another prompt.
  const isReplaced = ({id}: Gift) => id === gift?.contributionId && !isUnchanged(chosen, gift);
  if (listed?.some(isPaid)) return 'thanks';
  const isSafe = listed?.every(known => outcomeOf(known.status) !== 'waiting' || isReplaced(known));
  return isSafe ? null : 'question';
}

/** Asks the server for the prompt, and returns what the response means for the gift. */
async function sendGift(gift: GiveAttempt): Promise<Partial<GiveAttempt>> {
  try {
    const result = readGiveResult(await apiClient.fundraisingGive(requestOf(gift), gift.key));
    if (!result) return {stage: 'unanswered', reason: tr('give.err.unreadable')};
    const {contributionId, mode, status, message} = result;
    // The party may have ended its demonstration since the page loaded, and this prompt takes real money.
    const known = {contributionId, demo: mode ? mode === 'DEMO' : gift.demo};
    return status === 'FAILED'
      ? {...known, stage: 'failed', reason: failureText(message)}
      : {...known, stage: 'waiting', reason: null};
  } catch (failure) {
    if (mayHaveHappened(failure)) {
      return {stage: 'unanswered', reason: isUnanswered(failure) ? null : tr('give.err.unreadable')};
    }
    // The server has refused a retry. The first request, whose response was lost, may still have sent a prompt. `at`
    // stays as it is, so that the gift is forgotten after an hour: the server may refuse its key for ever.
    if (gift.stage === 'unanswered') {
      return {stage: 'unanswered', at: gift.at, reason: refusedRetryError(failure as ApiError).message};
    }
    return {stage: 'refused', reason: messageOf(failure, tr('give.err.send'))};
  }
}

/**
 * Asks for the payment prompt. For a key that it knows, the server sends no second prompt, but returns the first one.
 */
export async function askForPrompt(gift: GiveAttempt) {
  // `at` must not go back if the phone's clock was put back after the first press.
  const latest = () => Math.max(gift.at, now());
  await setGift({...gift, stage: 'sending', at: latest()});
  // The member may have signed out meanwhile.
  if (giftUnderWay()?.key !== gift.key) return;
  const changes = await sendGift(gift);
  // If the phone froze the page, the response may come hours later. The hour until the gift is forgotten begins now.
  await updateGift(gift.key, {at: latest(), ...changes});
}

export const startNewGift = (chosen: ChosenGift) =>
  askForPrompt({
    ...chosen,
    stage: 'sending',
    memberId: signedInMemberId()!,
    key: uuid(),
    at: now(),
    contributionId: null,
    status: null,
    reason: null,
  });

/** Asks the server for a gift's status. If it has ended, the page shows how, unless the member is back at the form. */
export async function checkGiftStatus({key, contributionId}: GiveAttempt) {
  const status = readGiveStatus(await apiClient.fundraisingContribution(contributionId!));
  const outcome = outcomeOf(status?.status);
  const gift = giftUnderWay();
  if (!status || outcome === 'waiting' || gift?.key !== key || gift.stage === 'left') return;
  // Changed in memory only. If the phone ends the browser now, the stored gift is still waiting, and so the member sees
  // after the restart how it ended.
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
