import {now} from '../core/clock';
import {asJson, isRecord} from '../core/readers';
import {createStoreUntil} from '../core/session/createStoreUntil';
import {signedInMemberId} from '../core/session/signedInMemberId';
import {secureGetItem, secureRemoveItem, secureSetItem} from '../core/storage/secureStorage';
import type {GiveStatus} from './gifts';

/** The stages of a gift, from the press of the pay button to M-Pesa's answer. */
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
  /** The prompt may still be paid, but the member has gone back to the form. */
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

const PAYABLE_STAGES: GiftStage[] = ['sending', 'unanswered', 'waiting', 'timeout', 'left'];
export const mayStillBePaid = ({stage}: GiveAttempt) => PAYABLE_STAGES.includes(stage);

export const useGift = createStoreUntil<{gift: GiveAttempt | null}>('signOut')(() => ({gift: null}));
export const giftUnderWay = () => useGift.getState().gift;

const STORAGE_KEY = 'quillmere-gifts';

/**
 * Stores the gift under way, because the phone may end the browser while the member enters her PIN. Once the gift can't
 * be paid any more, it's removed from storage. Secure storage is used because a gift holds a phone number. The gift
 * isn't a parameter: a late call after a sign-out must not store the gift of the member who has left.
 */
export function syncStoredGift() {
  const gift = giftUnderWay();
  return gift && mayStillBePaid(gift)
    ? secureSetItem(STORAGE_KEY, JSON.stringify(gift))
    : secureRemoveItem(STORAGE_KEY);
}

export function setGift(gift: GiveAttempt | null) {
  useGift.setState({gift});
  return syncStoredGift();
}

/** Changes the gift under way, unless this gift has been forgotten or replaced meanwhile. */
export async function updateGift(key: string, changes: Partial<GiveAttempt>) {
  const gift = giftUnderWay();
  if (gift?.key === key) await setGift({...gift, ...changes});
}

const HOUR_MS = 3_600_000;
const DAY_MS = 24 * HOUR_MS;

/**
 * True if the gift under way got no response, or the member turned away from it, over an hour ago. It's forgotten then:
 * next month's gift must not be taken for the same one, and the list of gifts shows by now what became of this one.
 */
export function isGiftExpired() {
  const gift = giftUnderWay();
  return (gift?.stage === 'unanswered' || gift?.stage === 'left') && now() - gift.at > HOUR_MS;
}

/** Restores the gift that was under way when the phone ended the app. */
export async function restoreGift() {
  if (giftUnderWay()) return;
  const isOwn = (stored: unknown): stored is GiveAttempt =>
    isRecord(stored) && stored.memberId === signedInMemberId();
  const gift = asJson(await secureGetItem(STORAGE_KEY));
  if (giftUnderWay() || !isOwn(gift)) return;
  const restored: GiveAttempt = gift.stage === 'sending' ? {...gift, stage: 'unanswered'} : {...gift};
  // Older versions of the app stored no time.
  restored.at ??= now();
  // After a day the prompt is gone from the phone. If this gift was paid, its thanks would seem to be for the gift that
  // the member is about to make.
  if (restored.contributionId && now() - restored.at > DAY_MS) restored.stage = 'left';
  await setGift(restored);
}

/** Brings the member back to the form. A gift that may still be paid is remembered, one that has ended is forgotten. */
export function leaveGift() {
  const gift = giftUnderWay();
  if (!gift) return;
  if (!mayStillBePaid(gift)) {
    void setGift(null);
  } else if (gift.contributionId && gift.stage !== 'left') {
    void updateGift(gift.key, {stage: 'left', at: now()});
  }
}
