/** Examples for the fields in which members enter a phone number. */
export const EXAMPLE_PHONE = '0712 345 678';
export const EXAMPLE_PHONE_ABROAD = '+254 712 345 678';

/** Matches a Kenyan number written as 0712…, 712…, 254712…, +254712… or +254 0712… */
const KENYAN = /^(?:\+?2540?|0|(?=[17]))(\d{9})$/;

/**
 * Returns a phone number in its international form, or null if it can't be one. Numbers copied from a phone's contacts
 * come with invisible characters, which are removed.
 */
export function toE164(typed: string | null | undefined): string | null {
  const number = (typed ?? '')
    // People abroad write +44 (0)7911 123456, where the zero counts only without +44.
    .replace(/(\+.*)\(0\)/, '$1')
    .replace(/[\s\p{Cf}\p{Pd}().]/gu, '')
    .replace(KENYAN, '+254$1');
  return /^\+\d{7,15}$/.test(number) ? number : null;
}
