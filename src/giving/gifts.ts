import {type AnyRecord, isRecord} from '../core/readers';
import {tr} from '../i18n';
import {type GivingMode, kesOrNull, listOf, modeOf, present, recordOf, textOrNull} from './appeals';
import './texts/rules';

/** The server's answer to a new gift. */
export interface GiveResult {
  contributionId: string;
  mode: GivingMode;
  status: 'PENDING' | 'FAILED';
  /** Why no prompt was sent. */
  message: string;
}

/** How a gift stands with M-Pesa and the organisation. */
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

const upperCased = (value: unknown) => textOrNull(value)?.toUpperCase() ?? null;

export function readGiveResult(answer: unknown): GiveResult | null {
  const {contributionId, id, mode, status, message} = recordOf(answer);
  const known = textOrNull(contributionId) ?? textOrNull(id);
  if (!known) return null;
  return {
    contributionId: known,
    mode: modeOf(mode),
    status: status === 'FAILED' ? 'FAILED' : 'PENDING',
    message: textOrNull(message) ?? '',
  };
}

export function readGiveStatus(answer: unknown): GiveStatus | null {
  const gift = recordOf(answer);
  const [id, status] = [textOrNull(gift.id), upperCased(gift.status)];
  if (!id || !status) return null;
  return {
    id,
    status,
    amountKes: kesOrNull(gift.amountKes),
    appealTitle: textOrNull(gift.appealTitle) ?? '',
    receiptNumber: textOrNull(gift.receiptNumber),
    mpesaReceipt: textOrNull(gift.mpesaReceipt),
    failureReason: textOrNull(gift.failureReason),
    isDemo: gift.isDemo === true,
  };
}

/** A page on the web, or null: nothing else is ever opened. */
export function openableUrl(value: unknown): string | null {
  const address = textOrNull(value)?.trim() ?? '';
  return /^https?:\/\/\S+$/i.test(address) ? address : null;
}

function readGift(value: unknown): Gift | null {
  const gift = recordOf(value);
  const id = textOrNull(gift.id);
  if (!id) return null;
  return {
    id,
    appealTitle: textOrNull(gift.appealTitle) ?? 'Gift',
    amountKes: kesOrNull(gift.amountKes),
    status: upperCased(gift.status) ?? '',
    receiptNumber: textOrNull(gift.receiptNumber),
    receivedAt: textOrNull(gift.receivedAt),
    receiptUrl: openableUrl(gift.receiptUrl),
  };
}

const dayOrNull = (value: unknown) => {
  const day = kesOrNull(value);
  return day !== null && day >= 1 && day <= 31 ? day : null;
};

export function readRecurring(value: unknown): RecurringGift | null {
  const gift = recordOf(value);
  const id = textOrNull(gift.id);
  if (!id) return null;
  return {
    id,
    appealId: textOrNull(gift.appealId) ?? '',
    appealTitle: textOrNull(gift.appealTitle) ?? tr('give.monthlyGift'),
    donorPhoneMasked: textOrNull(gift.donorPhoneMasked) ?? '',
    amountKes: kesOrNull(gift.amountKes),
    dayOfMonth: dayOrNull(gift.dayOfMonth),
    status: upperCased(gift.status) ?? 'ACTIVE',
    nextRunAt: textOrNull(gift.nextRunAt),
  };
}

export function readMyGifts(answer: unknown): MyGifts {
  const {yearKes, count, items, recurring} = recordOf(answer);
  return {
    yearKes: kesOrNull(yearKes),
    count: kesOrNull(count),
    items: listOf(items).map(readGift).filter(present),
    recurring: listOf(recurring).map(readRecurring).filter(present),
  };
}

/** A monthly gift after its stop: what the answer tells counts, and one that tells no status has stopped it. */
export function stopped(gift: RecurringGift, answer: unknown): RecurringGift {
  const told: AnyRecord = isRecord(answer) ? answer : {};
  const named = Object.fromEntries(Object.entries(told).filter(([, value]) => value != null));
  return {
    ...gift,
    ...(readRecurring(answer) && readRecurring({...gift, ...named})),
    status: (readRecurring(answer) && upperCased(told.status)) ?? 'CANCELLED',
  };
}
