/** As members write their numbers; shown wherever one is asked for. */
export const EXAMPLE_PHONE = '0712 345 678';
export const EXAMPLE_PHONE_ABROAD = '+254 712 345 678';

/** The ways to write a Kenyan number: 0712…, 712…, 254712… and, where a +254 stood already, +254 0712… */
const KENYAN = /^(?:\+?2540?|0|(?=[17]))(\d{9})$/;

/**
 * The number in its international form, or null when it can't be one. Copied from a phone's contacts it comes between
 * signs that nobody sees.
 */
export function toE164(typed: string | null | undefined): string | null {
  const number = (typed ?? '').replace(/[\s\p{Cf}\p{Pd}().]/gu, '').replace(KENYAN, '+254$1');
  return /^\+\d{7,15}$/.test(number) ? number : null;
}
