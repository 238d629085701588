import {now} from '../core/clock';
import {asJson, isRecord} from '../core/readers';
import {createUntil} from '../core/session/createUntil';
import {signedInMember} from '../core/session/signedInMember';
import {secureGetItem, secureRemoveItem, secureSetItem} from '../core/storage/secureStorage';
import type {GiveStatus} from './gifts';

/** Where a gift stands, from the press of the pay button to M-Pesa's answer. */
export type GiftStage =
  /** The server is being asked for the payment prompt. */
  | 'sending'
  /** Nobody knows whether the server has sent it. */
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
  /** The `Idempotency-Key` under which it is asked for. */
  key: string;
  /** When pay was last pressed for it, or the page has learnt what came of that. */
  at: number;
  /** None until the server has named it. */
  contributionId: string | null;
  appealId: string;
  appealTitle: string;
  amountKes: number;
  /** Whose prompt it is: the member's own number or another person's. */
  phone: string;
  monthly: boolean;
  dayOfMonth: number;
  demo: boolean;
  /** How it ended. */
  status: GiveStatus | null;
  /** Why it isn't made, in words. */
  reason: string | null;
}

const OPEN: GiftStage[] = ['sending', 'unanswered', 'waiting', 'timeout', 'left'];
export const isOpen = ({stage}: GiveAttempt) => OPEN.includes(stage);

export const useGift = createUntil<{gift: GiveAttempt | null}>('signOut')(() => ({gift: null}));
export const giftUnderWay = () => useGift.getState().gift;

const STORAGE_KEY = 'quillmere-gifts';

/**
 * Keeps on the phone what may still be paid, and nothing else: entering the PIN pushes the browser away, and the phone
 * may end it. It lies where the session does, for it holds a phone number. After a sign-out there is nothing to keep;
 * should that be noticed late, the next member's stays.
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

/** What has become of a gift. One that has been forgotten meanwhile stays so. */
export async function noteGift(key: string, news: Partial<GiveAttempt>) {
  const gift = giftUnderWay();
  if (gift?.key === key) await setGift({...gift, ...news});
}

const HOUR_MS = 3_600_000;
const DAY_MS = 24 * HOUR_MS;

/**
 * Whether the gift under way is long past. Next month's would else be taken for it, and by then the list of gifts tells
 * what has become of it.
 */
export function isGiftPast() {
  const gift = giftUnderWay();
  return (gift?.stage === 'unanswered' || gift?.stage === 'left') && now() - gift.at > HOUR_MS;
}

/** Finds the gift from before the app was ended. */
export async function recallGift() {
  if (giftUnderWay()) return;
  const isOwn = (kept: unknown): kept is GiveAttempt => isRecord(kept) && kept.memberId === signedInMember();
  const gift = asJson(await secureGetItem(STORAGE_KEY));
  if (giftUnderWay() || !isOwn(gift)) return;
  const recalled: GiveAttempt = gift.stage === 'sending' ? {...gift, stage: 'unanswered'} : {...gift};
  // The version before noted no time.
  recalled.at ??= now();
  // Its prompt is long gone from her phone. Thanks for it would now be taken for the gift that she has come to make.
  if (recalled.contributionId && now() - recalled.at > DAY_MS) recalled.stage = 'left';
  await setGift(recalled);
}

/** The member turns to the form. What may still be paid stays behind it, what has ended goes. */
export function turnToForm() {
  const gift = giftUnderWay();
  if (!gift) return;
  if (!isOpen(gift)) void setGift(null);
  else if (gift.contributionId && gift.stage !== 'left') void noteGift(gift.key, {stage: 'left', at: now()});
}
