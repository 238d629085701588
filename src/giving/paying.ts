import {isUnanswered, mayHaveHappened, messageOf} from '../core/api/ApiError';
import {apiClient} from '../core/api/apiClient';
import {isFinalRefusal} from '../core/api/finalRefusal';
import {now} from '../core/clock';
import {isStillTheirs, whoseWork} from '../core/session/WorkOwner';
import {uuid} from '../core/uuid';
import {tr} from '../i18n';
import {failureText, outcomeOf} from './giftRules';
import {type Gift, readGiveResult, readGiveStatus} from './gifts';
import {
  addGift,
  dropGift,
  type GiveAttempt,
  heldGifts,
  isBehindForm,
  isOpen,
  isRecent,
  noteGift,
  recallGifts,
  shownGift,
} from './giftsUnderWay';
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

const isSame = (one: GiftWish, other: GiftWish) =>
  JSON.stringify(requestOf(one)) === JSON.stringify(requestOf(other));

/** Asks how a gift stands, and notes its end. */
export async function lookAtGift({key, contributionId}: GiveAttempt) {
  const status = readGiveStatus(await apiClient.fundraisingContribution(contributionId!));
  const outcome = outcomeOf(status?.status);
  const gift = heldGifts().find(known => known.key === key);
  if (!gift || !status || outcome === 'waiting') return;
  // Whoever has turned to another gift needn't hear that no money moved for this one.
  if (outcome === 'failed' && isBehindForm(gift)) return dropGift(key);
  return noteGift(key, {
    stage: outcome,
    status,
    demo: gift.demo || status.isDemo,
    reason: outcome === 'failed' ? failureText(status.failureReason) : null,
  });
}

const unlessRefused = (failure: unknown) => {
  if (!isFinalRefusal(failure)) throw failure;
};

/** Whether a gift from which the member has turned away has been paid since: its thanks then take the form's place. */
export const lookBehindForm = () =>
  Promise.all(
    heldGifts()
      .filter(gift => gift.contributionId && isBehindForm(gift))
      .map(gift => lookAtGift(gift).catch(unlessRefused)),
  );

/**
 * The open prompt of the same gift from before the member signed out, since the phone has forgotten it then. Her list
 * still tells of it, though not on which number it came.
 */
async function findForgotten({key, appealTitle, amountKes}: GiveAttempt, listed: Gift[]) {
  const known = heldGifts().flatMap(gift => (gift.key === key ? [] : gift.contributionId));
  const open = listed.find(
    ({id, status, receivedAt, ...gift}) =>
      outcomeOf(status) === 'waiting' &&
      gift.appealTitle === appealTitle &&
      gift.amountKes === amountKes &&
      isRecent({since: Date.parse(receivedAt ?? '')}) &&
      !known.includes(id),
  );
  // A gift whose answer was lost has no id here, and may be the listed one.
  if (!open || known.includes(null)) return null;
  // The list may be older than its end.
  const status = readGiveStatus(await apiClient.fundraisingContribution(open.id).catch(unlessRefused));
  return outcomeOf(status?.status) === 'waiting' ? open.id : null;
}

/** What the server's answer means for the gift, or that there was none. */
async function askForPrompt(gift: GiveAttempt, isAgain: boolean): Promise<Partial<GiveAttempt>> {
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
    // A refusal tells nothing of the first request, whose answer was lost.
    return {stage: isAgain ? 'unanswered' : 'refused', reason: messageOf(failure, tr('give.err.send'))};
  }
}

/**
 * Asks for the payment prompt, unless that could be paid twice: an earlier gift that turns out to be paid shows its
 * thanks instead, and an unchanged one that is still open leads back to its own prompt.
 */
export async function payGift(wish: GiftWish, listed: Gift[]) {
  const owner = whoseWork();
  // A second tap comes before the button has been drawn as busy.
  if (!owner.memberId || shownGift()?.stage === 'sending') return;
  for (const {key, stage} of heldGifts()) if (stage === 'refused' || stage === 'failed') void dropGift(key);
  const fresh: GiveAttempt = {
    ...wish,
    stage: 'sending',
    memberId: owner.memberId,
    key: uuid(),
    since: now(),
    contributionId: null,
    status: null,
    reason: null,
  };
  const kept = addGift(fresh);
  let forgotten: string | null;
  try {
    await recallGifts();
    await lookBehindForm();
    forgotten = await findForgotten(fresh, listed);
  } catch (failure) {
    return noteGift(fresh.key, {stage: 'refused', reason: messageOf(failure, tr('give.err.send'))});
  }

  const earlier = heldGifts().filter(({key}) => key !== fresh.key);
  if (earlier.some(gift => !isOpen(gift))) return dropGift(fresh.key);
  if (forgotten) return noteGift(fresh.key, {contributionId: forgotten, stage: 'waiting'});
  const same = earlier.find(gift => gift.stage !== 'givenUp' && isSame(gift, fresh));
  // Under its own key the server tells what became of it, and sends no second prompt.
  if (same) void noteGift(same.key, {stage: same.contributionId ? 'waiting' : 'sending'});
  await (same ? dropGift(fresh.key) : kept);
  const gift = same ?? fresh;
  if (gift.contributionId || !isStillTheirs(owner)) return;
  return noteGift(gift.key, await askForPrompt(gift, same !== undefined));
}
