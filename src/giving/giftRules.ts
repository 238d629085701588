import {type TextKey, tr} from '../i18n';
import {fmtKes, fmtNum} from '../i18n/numbers';
import {MAX_GIFT_KES, MIN_GIFT_KES} from './amounts';
import './texts/rules';

/** The latest day of the month for a monthly gift: every month has it. */
export const LAST_GIVING_DAY = 28;

export type GiveOutcome = 'confirmed' | 'held' | 'returned' | 'failed' | 'waiting';

const upperCased = (value: unknown) => (typeof value === 'string' ? value.toUpperCase() : '');

const OUTCOMES: Record<string, GiveOutcome> = {
  CONFIRMED: 'confirmed',
  // The organisation reviews the gift first.
  QUARANTINED: 'held',
  REFUND_DUE: 'returned',
  REFUNDED: 'returned',
  FAILED: 'failed',
  CANCELLED: 'failed',
};

/** Returns what became of a gift. With a status that the app doesn't know, the gift counts as still waiting. */
export const outcomeOf = (status: unknown): GiveOutcome => OUTCOMES[upperCased(status)] ?? 'waiting';

export interface GiftChip {
  label: string;
  tone: 'soft' | 'neg' | 'outline';
}

const CHIPS: Record<string, [TextKey, GiftChip['tone']]> = {
  QUARANTINED: ['give.chip.held', 'soft'],
  REFUNDED: ['give.chip.returned', 'soft'],
  REFUND_DUE: ['give.chip.beingReturned', 'soft'],
  CANCELLED: ['give.chip.cancelled', 'neg'],
  FAILED: ['give.chip.notPaid', 'neg'],
};

/** Returns the label of a past gift; null for a confirmed one, which needs none. */
export function giftChip(status: unknown): GiftChip | null {
  const word = upperCased(status);
  if (word === 'CONFIRMED') return null;
  const [label, tone] = CHIPS[word] ?? ['give.chip.waiting', 'outline'];
  return {label: tr(label), tone};
}

const MAX_AMOUNT_LENGTH = 9;

const MEANS_SHILLINGS = /^(kes|kshs?|shs?|shillings?|shilingi|bob)\.?$/i;

/**
 * Removes currency words and signs from a typed or pasted amount: "Ksh. 12,500/=" becomes "12,500". The text is cut to
 * length only afterwards, so that no digits are lost. Everything else stays: 12.50, 20k and 50-100 must show as wrong,
 * and not be read as 1,250, 20 and 50,100.
 */
export const cleanAmountInput = (typed: string) =>
  typed
    .replace(/\p{L}+\.?/gu, word => (MEANS_SHILLINGS.test(word) ? '' : word))
    .replace(/[\s\p{Cf}]|\/[=-]\s*$/gu, '')
    .slice(0, MAX_AMOUNT_LENGTH);

/** Returns the typed amount in whole shillings, or null. A comma counts only where it groups thousands. */
export function parseAmount(typed: string | null | undefined): number | null {
  const amount = (typed ?? '').replace(/\s/g, '');
  const digits = amount.replaceAll(',', '');
  return /^\d+(,\d{3})*$/.test(amount) && digits.length <= MAX_AMOUNT_LENGTH ? Number(digits) : null;
}

/** Returns why an amount can't be given, or null if it can. */
export function amountProblem(amount: number | null): string | null {
  if (amount === null || !Number.isInteger(amount) || amount <= 0) return tr('give.err.whole');
  if (amount < MIN_GIFT_KES) return tr('give.err.min', {amount: fmtKes(MIN_GIFT_KES)});
  if (amount > MAX_GIFT_KES) return tr('give.err.max', {amount: fmtKes(MAX_GIFT_KES)});
  return null;
}

export const spokenKes = (amount: number) => tr('give.shillings', {amount: fmtNum(amount)});

export const clampDay = (day: number) =>
  Number.isFinite(day) ? Math.min(LAST_GIVING_DAY, Math.max(1, Math.round(day))) : 1;

export const defaultGivingDay = (today: Date) => clampDay(today.getDate());

/** Why a payment failed, in M-Pesa's words or ours. */
export const failureText = (reason?: string | null) => reason?.trim() || tr('give.failedDefault');
