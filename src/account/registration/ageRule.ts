import {ADULT_AGE} from '../../identity';

/** The age in whole years; null for a day that is no date or still to come. The 30th of February passes. */
export function ageFromBirthDate(dateOfBirth: string | null | undefined, today = new Date()): number | null {
  const [, ...parts] = /^(\d{4})-(\d\d)-(\d\d)$/.exec((dateOfBirth ?? '').trim()) ?? [];
  const [year = 0, month = 0, day = 0] = parts.map(Number);
  if (month < 1 || month > 12 || day < 1 || day > 31) return null;
  const [thisMonth, thisDay] = [today.getMonth() + 1, today.getDate()];
  const isBeforeBirthday = thisMonth < month || (thisMonth === month && thisDay < day);
  const age = today.getFullYear() - year - (isBeforeBirthday ? 1 : 0);
  return age < 0 ? null : age;
}

/** The server takes nobody whose card has told no birthday. */
export const isBirthDateRead = (dateOfBirth: string) => ageFromBirthDate(dateOfBirth) !== null;

/** Only a known birthday shows that somebody is too young. */
export function knownUnder18(dateOfBirth: string | null | undefined, today?: Date) {
  const age = ageFromBirthDate(dateOfBirth, today);
  return age !== null && age < ADULT_AGE;
}
