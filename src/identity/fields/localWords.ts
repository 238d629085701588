import '../texts/cardWords';
import type {Lang, TextKey, Translate} from '../../i18n';
import {displayDate, displayGender, fieldWords} from '../cardRead/cardWords';

// Texts for the values of an ID card, in the member's language.

export const MONTH_KEYS = [
  'auth.month.1',
  'auth.month.2',
  'auth.month.3',
  'auth.month.4',
  'auth.month.5',
  'auth.month.6',
  'auth.month.7',
  'auth.month.8',
  'auth.month.9',
  'auth.month.10',
  'auth.month.11',
  'auth.month.12',
] as const satisfies TextKey[];

/** Returns 5 Mar 2000 or 5 Machi 2000. Any other text stays as it is. */
export function localDate(day: string | null | undefined, lang: Lang, t: Translate) {
  const [, year, month, date] = /^(\d{4})-(\d\d)-(\d\d)$/.exec(day ?? '') ?? [];
  const monthKey = MONTH_KEYS[Number(month) - 1];
  return lang !== 'en' && monthKey ? `${Number(date)} ${t(monthKey)} ${year}` : displayDate(day);
}

export function localGender(gender: string | null | undefined, t: Translate) {
  const word = displayGender(gender);
  if (word === 'Male') return t('auth.gender.male');
  if (word === 'Female') return t('auth.gender.female');
  return word;
}

const FIELD_WORDS = {
  id_number: 'auth.fieldWord.id_number',
  date_of_birth: 'auth.fieldWord.date_of_birth',
  full_name: 'auth.fieldWord.full_name',
  gender: 'auth.fieldWord.gender',
  date_of_expiry: 'auth.fieldWord.date_of_expiry',
  serial_number: 'auth.fieldWord.serial_number',
  nationality: 'auth.fieldWord.nationality',
} as const satisfies Record<string, TextKey>;

export const localFieldWord = (field: string, t: Translate) =>
  Object.hasOwn(FIELD_WORDS, field) ? t(FIELD_WORDS[field as keyof typeof FIELD_WORDS]) : fieldWords(field);

/** Names several fields in one phrase: "your ID number, date of birth and gender". */
export function localListFields(fields: readonly string[], t: Translate) {
  const words = fields.map(field => localFieldWord(field, t));
  const last = words.pop();
  if (last === undefined) return '';
  return words.length
    ? t('auth.fields.list', {list: words.join(', '), last})
    : t('auth.fields.single', {a: last});
}
