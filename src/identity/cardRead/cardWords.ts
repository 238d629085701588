import {SHORT_MONTHS} from '../../i18n/dates';

/** Turns 1990-05-07 into "7 May 1990". Any other text stays as it is. */
export function displayDate(text: string | null | undefined) {
  const [, year, month, day] = /^(\d{4})-(\d\d)-(\d\d)$/.exec(text ?? '') ?? [];
  const name = SHORT_MONTHS[Number(month) - 1];
  return name ? `${Number(day)} ${name} ${year}` : (text ?? '');
}

export function displayGender(value: string | null | undefined) {
  const gender = (value ?? '').trim().toUpperCase();
  if (gender === 'M') return 'Male';
  if (gender === 'F') return 'Female';
  return gender.slice(0, 1) + gender.slice(1).toLowerCase();
}

const FIELD_WORDS: Record<string, string> = {
  id_number: 'ID number',
  date_of_birth: 'date of birth',
  full_name: 'name',
  date_of_expiry: 'expiry date',
};

/** Returns plain words for a field of the card: "expiry date" for `date_of_expiry`. */
export const fieldWords = (field: string) => FIELD_WORDS[field] ?? field.replaceAll('_', ' ');
