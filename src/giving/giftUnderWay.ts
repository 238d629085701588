import {now} from '../core/clock';
import {asJson, isRecord} from '../core/readers';
import {createStoreUntil} from '../core/session/createStoreUntil';
import {signedInMember} from '../core/session/signedInMember';
import {secureGetItem, secureRemoveItem, secureSetItem} from '../core/storage/secureStorage';
import type {GiveStatus} from './gifts';

/** Where a gift stands, from the press of the pay button to M-Pesa's answer. */
export type GiftStage =
  /** The server is being asked for the payment prompt. */
  | 'sending'
  /** No response came: the server may or may not have sent the prompt. */
  | 'unanswered'
  /** The server said no. */
  | 'refused'
  /** The prompt is on the phone. */
  | 'waiting'
  /** M-Pesa hasn't answered in time. */
  | 'timeout'
  /** The prompt may still be paid, but the member has turned back to the form. */
  | 'left'
  | 'failed'
  | 'confirmed'
  | 'held'
  | 'returned';

/** The gift being made. */
export interface GiveAttempt {
  stage: GiftStage;
  memberId: string;
  /** The `Idempotency-Key` of the request for the prompt. */
  key: string;
  /** The latest time at which pay was pressed for this gift, its response came, or the member turned away from it. */
  at: number;
  /** Null until the server has answered. */
  contributionId: string | null;
  appealId: string;
  appealTitle: string;
  amountKes: number;
  /** The number that gets the prompt: the member's own or another person's. */
  phone: string;
  monthly: boolean;
  dayOfMonth: number;
  demo: boolean;
  /** The server's status once the gift has ended. */
  status: GiveStatus | null;
  /** Why the gift wasn't made, in words. */
  reason: string | null;
}

const OPEN: GiftStage[] = ['sending', 'unanswered', 'waiting', 'timeout', 'left'];
export const isOpen = ({stage}: GiveAttempt) => OPEN.includes(stage);

export const useGift = createStoreUntil<{gift: GiveAttempt | null}>('signOut')(() => ({gift: null}));
export const giftUnderWay = () => useGift.getState().gift;

const STORAGE_KEY = 'quillmere-gifts';

/**
 * Stores the gift under way if it may still be paid, and otherwise removes it: while the member enters her PIN, the
 * phone may end the browser. In secure storage, because it holds a phone number. Takes no gift as a parameter, so that
 * a late call after a sign-out stores the next member's.
 */
export function keepGift() {
  const gift = giftUnderWay();
  return gift && isOpen(gift)
    ? secureSetItem(STORAGE_KEY, JSON.stringify(gift))
    : secureRemoveItem(STORAGE_KEY);
}

export function setGift(gift: GiveAttempt | null) {
  useGift.setState({gift});
  return keepGift();
}

/** Updates a gift, unless it has been forgotten meanwhile. */
export async function noteGift(key: string, news: Partial<GiveAttempt>) {
  const gift = giftUnderWay();
  if (gift?.key === key) await setGift({...gift, ...news});
}

const HOUR_MS = 3_600_000;
const DAY_MS = 24 * HOUR_MS;

/**
 * True if the gift under way is long past. Next month's gift must not be taken for the same one, and the list of gifts
 * shows by then what became of it.
 */
export function isGiftPast() {
  const gift = giftUnderWay();
  return (gift?.stage === 'unanswered' || gift?.stage === 'left') && now() - gift.at > HOUR_MS;
}

/** Restores the gift that was under way when the app was ended. */
export async function recallGift() {
  if (giftUnderWay()) return;
  const isOwn = (kept: unknown): kept is GiveAttempt => isRecord(kept) && kept.memberId === signedInMember();
  const gift = asJson(await secureGetItem(STORAGE_KEY));
  if (giftUnderWay() || !isOwn(gift)) return;
  const recalled: GiveAttempt = gift.stage === 'sending' ? {...gift, stage: 'unanswered'} : {...gift};
  // Older versions of the app stored no time.
  recalled.at ??= now();
  // After a day the prompt is gone from the phone, and thanks would seem to be for the gift that the member is about to
  // make.
  if (recalled.contributionId && now() - recalled.at > DAY_MS) recalled.stage = 'left';
  await setGift(recalled);
}

/** Takes the member back to the form. A gift that may still be paid is remembered, one that has ended is forgotten. */
export function turnToForm() {
  const gift = giftUnderWay();
  if (!gift) return;
  if (!isOpen(gift)) void setGift(null);
  else if (gift.contributionId && gift.stage !== 'left') void noteGift(gift.key, {stage: 'left', at: now()});
}
