import {type AnyRecord, asList, asRecord, isRecord, strictText} from '../core/readers';
import {tr} from '../i18n';
import {type GivingMode, isPresent, modeOf, wholeNumberOrNull} from './appeals';
import './texts/rules';

/** The server's answer to a new gift. */
export interface GiveResult {
  contributionId: string;
  /** Null if the server doesn't say. */
  mode: GivingMode | null;
  status: 'PENDING' | 'FAILED';
  /** Why no prompt was sent. */
  message: string;
}

/** What the server knows of a gift: whether it's paid, and its receipt. */
export interface GiveStatus {
  id: string;
  status: string;
  amountKes: number | null;
  appealTitle: string;
  receiptNumber: string | null;
  mpesaReceipt: string | null;
  failureReason: string | null;
  isDemo: boolean;
}

export interface Gift {
  id: string;
  appealTitle: string;
  amountKes: number | null;
  status: string;
  receiptNumber: string | null;
  receivedAt: string | null;
  receiptUrl: string | null;
}

export interface RecurringGift {
  id: string;
  appealId: string;
  appealTitle: string;
  donorPhoneMasked: string;
  amountKes: number | null;
  dayOfMonth: number | null;
  status: string;
  nextRunAt: string | null;
}

export interface MyGifts {
  yearKes: number | null;
  count: number | null;
  items: Gift[];
  recurring: RecurringGift[];
}

const upperCased = (value: unknown) => strictText(value)?.toUpperCase() ?? null;

export function readGiveResult(answer: unknown): GiveResult | null {
  const {contributionId, id, mode, status, message} = asRecord(answer);
  const giftId = strictText(contributionId) ?? strictText(id);
  if (!giftId) return null;
  return {
    contributionId: giftId,
    mode: mode ? modeOf(mode) : null,
    status: status === 'FAILED' ? 'FAILED' : 'PENDING',
    message: strictText(message) ?? '',
  };
}

export function readGiveStatus(answer: unknown): GiveStatus | null {
  const gift = asRecord(answer);
  const [id, status] = [strictText(gift.id), upperCased(gift.status)];
  if (!id || !status) return null;
  return {
    id,
    status,
    amountKes: wholeNumberOrNull(gift.amountKes),
    appealTitle: strictText(gift.appealTitle) ?? '',
    receiptNumber: strictText(gift.receiptNumber),
    mpesaReceipt: strictText(gift.mpesaReceipt),
    failureReason: strictText(gift.failureReason),
    isDemo: gift.isDemo === true,
  };
}

/** Returns a web address, or null for anything else, such as a `javascript:` link, which must never be opened. */
export function openableUrl(value: unknown): string | null {
  const address = strictText(value)?.trim() ?? '';
  return /^https?:\/\/\S+$/i.test(address) ? address : null;
}

function readGift(value: unknown): Gift | null {
  const gift = asRecord(value);
  const id = strictText(gift.id);
  if (!id) return null;
  return {
    id,
    appealTitle: strictText(gift.appealTitle) ?? 'Gift',
    amountKes: wholeNumberOrNull(gift.amountKes),
    status: upperCased(gift.status) ?? '',
    receiptNumber: strictText(gift.receiptNumber),
    receivedAt: strictText(gift.receivedAt),
    receiptUrl: openableUrl(gift.receiptUrl),
  };
}

const dayOrNull = (value: unknown) => {
  const day = wholeNumberOrNull(value);
  return day !== null && day >= 1 && day <= 31 ? day : null;
};

export function readRecurring(value: unknown): RecurringGift | null {
  const gift = asRecord(value);
  const id = strictText(gift.id);
  if (!id) return null;
  return {
    id,
    appealId: strictText(gift.appealId) ?? '',
    appealTitle: strictText(gift.appealTitle) ?? tr('give.monthlyGift'),
    donorPhoneMasked: strictText(gift.donorPhoneMasked) ?? '',
    amountKes: wholeNumberOrNull(gift.amountKes),
    dayOfMonth: dayOrNull(gift.dayOfMonth),
    status: upperCased(gift.status) ?? 'ACTIVE',
    nextRunAt: strictText(gift.nextRunAt),
  };
}

export function readMyGifts(answer: unknown): MyGifts {
  const {yearKes, count, items, recurring} = asRecord(answer);
  return {
    yearKes: wholeNumberOrNull(yearKes),
    count: wholeNumberOrNull(count),
    items: asList(items).map(readGift).filter(isPresent),
    recurring: asList(recurring).map(readRecurring).filter(isPresent),
  };
}

/** Returns a monthly gift as it is after a request to stop it. If the answer gives no status, the gift is stopped. */
export function stoppedGift(gift: RecurringGift, answer: unknown): RecurringGift {
  const record: AnyRecord = isRecord(answer) ? answer : {};
  const givenFields = Object.fromEntries(Object.entries(record).filter(([, value]) => value != null));
  return {
    ...gift,
    ...(readRecurring(answer) && readRecurring({...gift, ...givenFields})),
    status: (readRecurring(answer) && upperCased(record.status)) ?? 'CANCELLED',
  };
}
