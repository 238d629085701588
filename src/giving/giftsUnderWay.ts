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
  /** The server said no, or wasn't asked at all. */
  | 'refused'
  /** The prompt is on the phone. */
  | 'waiting'
  /** It still is, but the member has turned back to the form. */
  | 'leftOpen'
  /** M-Pesa hasn't answered in time. */
  | 'timeout'
  /** Nor has it since, and the member has turned to a new gift, which may bring another prompt. */
  | 'givenUp'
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
  since: number;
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

const OPEN: GiftStage[] = ['sending', 'unanswered', 'waiting', 'leftOpen', 'timeout', 'givenUp'];
const BEHIND_FORM: GiftStage[] = ['unanswered', 'refused', 'leftOpen', 'givenUp'];

export const isOpen = ({stage}: GiveAttempt) => OPEN.includes(stage);
export const isBehindForm = ({stage}: GiveAttempt) => BEHIND_FORM.includes(stage);

/**
 * The gifts that have no known end, or one that the member hasn't seen. They outlive the page, since an answer may come
 * when she has left it, and the app: entering the PIN pushes the browser away, and the phone may end it. They lie where
 * the session does, for they hold phone numbers.
 */
export const useGifts = createUntil<{gifts: GiveAttempt[]}>('signOut')(() => ({gifts: []}));

const STORAGE_KEY = 'quillmere-gifts';
/** Later, the same press is a new gift, and no prompt is open any more. */
const SAME_GIFT_MS = 15 * 60_000;
/** So long a late payment is still looked for. */
const LOOKED_FOR_MS = 24 * 60 * 60_000;

function change(after: (gifts: GiveAttempt[]) => GiveAttempt[]) {
  useGifts.setState(({gifts}) => ({gifts: after(gifts)}));
  const {gifts} = useGifts.getState();
  // An end that another gift keeps from being shown is told after a restart: else she would pay once more.
  const isUnseen = (gift: GiveAttempt) => !isBehindForm(gift) && gift !== shownGift({gifts});
  const kept = gifts.filter(gift => isOpen(gift) || isUnseen(gift));
  return kept.length ? secureSetItem(STORAGE_KEY, JSON.stringify(kept)) : secureRemoveItem(STORAGE_KEY);
}

/** Adds a gift, as the latest one. */
export const addGift = (gift: GiveAttempt) => change(gifts => [...gifts, gift]);

/** What has become of a gift. One that has been forgotten meanwhile stays so. */
export const noteGift = (key: string, news: Partial<GiveAttempt>) =>
  change(gifts => gifts.map(gift => (gift.key === key ? {...gift, ...news} : gift)));

export const dropGift = (key: string) => change(gifts => gifts.filter(gift => gift.key !== key));

/** Takes them off the phone after a sign-out. Should it come late, the next member keeps hers. */
export const forgetGifts = () => change(gifts => gifts);

export const heldGifts = () => useGifts.getState().gifts;

/** The gift that the page shows: what lies behind the form waits until no other has a page. */
export const shownGift = ({gifts} = useGifts.getState()): GiveAttempt | undefined =>
  gifts.findLast(gift => !isBehindForm(gift)) ?? gifts.at(-1);

const afterRestart = (gift: GiveAttempt): GiveAttempt => ({
  ...gift,
  stage: gift.stage === 'sending' ? 'unanswered' : gift.stage === 'timeout' ? 'givenUp' : gift.stage,
});

const ageOf = ({since}: Pick<GiveAttempt, 'since'>) => Math.abs(now() - since);
export const isRecent = (gift: Pick<GiveAttempt, 'since'>) => ageOf(gift) < SAME_GIFT_MS;

function aged(gift: GiveAttempt): GiveAttempt[] {
  if (!isOpen(gift) || isRecent(gift)) return [gift];
  return gift.contributionId && ageOf(gift) < LOOKED_FOR_MS ? [{...gift, stage: 'givenUp'}] : [];
}

/** Finds the gifts from before the app was ended, and lets go of those that are too old. */
export async function recallGifts() {
  const saved = asJson(await secureGetItem(STORAGE_KEY));
  const own = (Array.isArray(saved) ? saved : []).filter(
    (gift): gift is GiveAttempt => isRecord(gift) && gift.memberId === signedInMember(),
  );
  useGifts.setState(({gifts}) => {
    const found = own.filter(({key}) => !gifts.some(known => known.key === key));
    return {gifts: [...found.map(afterRestart), ...gifts].flatMap(aged)};
  });
}

/** The member turns to the form. What may still be paid stays behind it, what has ended goes. */
export function turnToForm(gift: GiveAttempt | undefined) {
  if (gift?.stage === 'waiting') void noteGift(gift.key, {stage: 'leftOpen'});
  else if (gift?.stage === 'timeout') void noteGift(gift.key, {stage: 'givenUp'});
  else if (gift && !isOpen(gift)) void dropGift(gift.key);
}
