import {apiClient} from '../core/api/apiClient';
import {isFinalRefusal} from '../core/api/finalRefusal';
import {now} from '../core/clock';
import {isRecord} from '../core/readers';
import {isStillTheirs, whoseWork} from '../core/session/WorkOwner';
import {jsonBodyDigest} from '../core/signing/bodyDigest';
import {forgetAnswer, keepAnswer, keptAnswer} from '../core/storage/keptAnswers';
import {uuid} from '../core/uuid';
import {type GiveResult, type GiveStatus, readGiveResult, readGiveStatus} from './gifts';

/** What the server is asked for. */
export interface GiftRequest {
  appealId: string;
  amountKes: number;
  phone: string;
  monthly: boolean;
  dayOfMonth?: number;
}

/** The gift being made, as its pages show it. */
export interface GiveAttempt {
  /** None until the server has named it. */
  contributionId: string | null;
  appealId: string;
  appealTitle: string;
  amountKes: number;
  monthly: boolean;
  dayOfMonth: number;
  phoneMasked: string;
  demo: boolean;
  /** How it ended. */
  status: GiveStatus | null;
  reason: string | null;
}

/**
 * Entering the PIN pushes the browser away, and the phone may end it. So the gift is kept for its member before the
 * request goes out, and found again when she comes back.
 */
export interface GiftUnderWay {
  attempt: GiveAttempt;
  /** The request's digest: it holds the phone number, which needn't lie open. */
  asked: string | null;
  key: string;
  since: number;
}

const NAME = 'giftUnderWay';
/** Later, the same press is a new gift, and no prompt is open any more. */
const SAME_GIFT_MS = 15 * 60_000;

export const isRecent = ({since}: GiftUnderWay) => Math.abs(now() - since) < SAME_GIFT_MS;

export async function giftUnderWay(): Promise<GiftUnderWay | null> {
  const answer = (await keptAnswer(NAME))?.answer;
  return isRecord(answer) && isRecord(answer.attempt) ? (answer as unknown as GiftUnderWay) : null;
}

export const forgetGift = () => forgetAnswer(NAME);

export const readStatus = async (contributionId: string) =>
  readGiveStatus(await apiClient.fundraisingContribution(contributionId));

/**
 * Asks for the payment prompt. After a lost answer the unchanged gift goes out with the same key, so that pressing
 * again brings the first prompt's gift and not a second one. Null for an answer that can't be read.
 */
export async function sendGift(request: GiftRequest, attempt: GiveAttempt): Promise<GiveResult | null> {
  const owner = whoseWork();
  const asked = await jsonBodyDigest(JSON.stringify(request));
  const earlier = await giftUnderWay();
  const isSame =
    earlier && !earlier.attempt.contributionId && asked && earlier.asked === asked && isRecent(earlier);
  const gift = isSame ? earlier : {attempt, asked, key: uuid(), since: now()};
  await keepAnswer(NAME, gift);
  try {
    const result = readGiveResult(await apiClient.fundraisingGive(request, gift.key));
    if (!result || !isStillTheirs(owner)) return result;
    if (result.status === 'FAILED') await forgetGift();
    else await keepAnswer(NAME, {...gift, attempt: {...attempt, contributionId: result.contributionId}});
    return result;
  } catch (failure) {
    if (isFinalRefusal(failure) && isStillTheirs(owner)) await forgetGift();
    throw failure;
  }
}
