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
  /** The server refused the request, so no prompt was sent. */
  | 'refused'
  /** The prompt is on the phone. */
  | 'waiting'
  /** M-Pesa hasn't answered in time. */
  | 'timeout'
  /** The member has gone back to the form, or the prompt is over a day old. It may have been paid. */
  | 'left'
  /** No money moved: the prompt couldn't be sent, or it wasn't paid. */
  | 'failed'
  /** Paid, and the organisation has the gift. */
  | 'confirmed'
  /** Paid, and the organisation reviews the gift before it counts. */
  | 'held'
  /** Paid, and the organisation gives the money back. */
  | 'returned';

/** The gift being made. */
export interface GiveAttempt {
  stage: GiftStage;
  memberId: string;
  /** The `Idempotency-Key` of the request for the prompt. */
  key: string;
  /** When the member last pressed pay for this gift, got a response, or went back to the form. See `isGiftExpired`. */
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
  /** The text that explains why the gift was refused or failed, or what is wrong with the server's response. */
  reason: string | null;
}

const PAYABLE_STAGES: GiftStage[] = ['sending', 'unanswered', 'waiting', 'timeout', 'left'];
export const mayStillBePaid = ({stage}: GiveAttempt) => PAYABLE_STAGES.includes(stage);

export const useGift = createStoreUntil<{gift: GiveAttempt | null}>('signOut')(() => ({gift: null}));
export const giftUnderWay = () => useGift.getState().gift;

const STORAGE_KEY = 'quillmere-gifts';

/**
 * Stores the gift under way, because the phone may end the browser while the member enters her PIN. If there is no gift,
 * or it can't be paid any more, the stored one is deleted. Secure storage is used because a gift holds a phone number.
 * The gift isn't a parameter: otherwise a late call could store the gift of a member who has signed out.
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

/** Changes the gift with this key, unless it has been forgotten or replaced by another one. */
export async function updateGift(key: string, changes: Partial<GiveAttempt>) {
  const gift = giftUnderWay();
  if (gift?.key === key) await setGift({...gift, ...changes});
}

const HOUR_MS = 3_600_000;
const DAY_MS = 24 * HOUR_MS;

/**
 * True if the gift under way got no response, or the member went back to the form, more than an hour ago. Such a gift
 * must be forgotten. Otherwise an equal gift next month would count as a retry of this one, and no prompt would come.
 */
export function isGiftExpired() {
  const gift = giftUnderWay();
  return (gift?.stage === 'unanswered' || gift?.stage === 'left') && now() - gift.at > HOUR_MS;
}

/** Loads the stored gift, after a restart of the app or a return to the page. */
export async function restoreGift() {
  if (giftUnderWay()) return;
  const isOwn = (stored: unknown): stored is GiveAttempt =>
    isRecord(stored) && stored.memberId === signedInMemberId();
  const gift = asJson(await secureGetItem(STORAGE_KEY));
  if (giftUnderWay() || !isOwn(gift)) return;
  const restored: GiveAttempt = gift.stage === 'sending' ? {...gift, stage: 'unanswered'} : {...gift};
  // Older versions of the app stored no time.
  restored.at ??= now();
  // A prompt can't be paid after a day, so don't wait for it. If it was paid, don't show the thanks either: they would
  // seem to be for the gift that the member is about to make.
  if (restored.contributionId && now() - restored.at > DAY_MS) restored.stage = 'left';
  await setGift(restored);
}

/**
 * Called when the member goes back to the form, or changes it. Forgets the gift under way if it has ended. If its
 * prompt may still be paid, remembers the gift as `left`. A gift without a response stays as it is.
 */
export function leaveGift() {
  const gift = giftUnderWay();
  if (!gift) return;
  if (!mayStillBePaid(gift)) {
    void setGift(null);
  } else if (gift.contributionId && gift.stage !== 'left') {
    void updateGift(gift.key, {stage: 'left', at: now()});
  }
}
