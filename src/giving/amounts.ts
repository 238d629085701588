import type {Appeal} from './appeals';

export const MIN_GIFT_KES = 10;
export const MAX_GIFT_KES = 250_000;
const DEFAULT_AMOUNTS = [100, 200, 500, 1000];
const MAX_CHOICES = 5;

/** The amounts that a member can tap, from those that an appeal suggests. */
export function amountChoices(suggested: readonly number[] | null | undefined): number[] {
  const possible = (suggested ?? []).filter(
    amount => Number.isInteger(amount) && amount >= MIN_GIFT_KES && amount <= MAX_GIFT_KES,
  );
  const choices = [...new Set(possible)].sort((one, other) => one - other).slice(0, MAX_CHOICES);
  return choices.length ? choices : [...DEFAULT_AMOUNTS];
}

/** Returns the preselected amount: the second choice, unless the first is the least that can be given. */
export const defaultAmount = ([first, second]: readonly number[]) =>
  first === MIN_GIFT_KES ? first : (second ?? first ?? 200);

/** Returns how much of its target an appeal has raised, from 0 to 1; null if either amount isn't known. */
export function appealProgress({raisedKes, targetKes}: Pick<Appeal, 'raisedKes' | 'targetKes'>) {
  if (raisedKes === null || targetKes === null || targetKes <= 0) return null;
  return Math.min(1, Math.max(0, raisedKes / targetKes));
}
