import {ADULT_AGE} from '../../identity';

/** Returns the age in whole years, or null for an invalid or future date. 30 February counts as valid. */
export function ageFromBirthDate(dateOfBirth: string | null | undefined, today = new Date()): number | null {
  const [, ...parts] = /^(\d{4})-(\d\d)-(\d\d)$/.exec((dateOfBirth ?? '').trim()) ?? [];
  const [year = 0, month = 0, day = 0] = parts.map(Number);
  if (month < 1 || month > 12 || day < 1 || day > 31) return null;
  const [thisMonth, thisDay] = [today.getMonth() + 1, today.getDate()];
  const isBeforeBirthday = thisMonth < month || (thisMonth === month && thisDay < day);
  const age = today.getFullYear() - year - (isBeforeBirthday ? 1 : 0);
  return age < 0 ? null : age;
}

/** True if the card gave a date of birth. The server registers nobody without one. */
export const isBirthDateRead = (dateOfBirth: string) => ageFromBirthDate(dateOfBirth) !== null;

/** True if the member is known to be too young. */
export function knownUnder18(dateOfBirth: string | null | undefined, today?: Date) {
  const age = ageFromBirthDate(dateOfBirth, today);
  return age !== null && age < ADULT_AGE;
}
