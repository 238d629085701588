import {addTexts, type TranslationOf} from '../../i18n';

/** Texts for the values on an ID card, and for picking a date. */
const en = {
  'auth.gender.male': 'Male',
  'auth.gender.female': 'Female',

  'auth.fieldWord.id_number': 'ID number',
  'auth.fieldWord.date_of_birth': 'date of birth',
  'auth.fieldWord.full_name': 'name',
  'auth.fieldWord.gender': 'gender',
  'auth.fieldWord.date_of_expiry': 'expiry date',
  'auth.fieldWord.serial_number': 'serial number',
  'auth.fieldWord.nationality': 'nationality',
  'auth.fields.single': 'your {a}',
  'auth.fields.list': 'your {list} and {last}',

  'auth.date.choose': 'Choose the date',
  'auth.date.year': 'Year',
  'auth.date.month': 'Month',
  'auth.date.day': 'Day',
  'auth.month.1': 'January',
  'auth.month.2': 'February',
  'auth.month.3': 'March',
  'auth.month.4': 'April',
  'auth.month.5': 'May',
  'auth.month.6': 'June',
  'auth.month.7': 'July',
  'auth.month.8': 'August',
  'auth.month.9': 'September',
  'auth.month.10': 'October',
  'auth.month.11': 'November',
  'auth.month.12': 'December',
} as const;

const sw: TranslationOf<typeof en> = {
  'auth.gender.male': 'Mwanamume',
  'auth.gender.female': 'Mwanamke',

  'auth.fieldWord.id_number': 'nambari ya kitambulisho',
  'auth.fieldWord.date_of_birth': 'tarehe ya kuzaliwa',
  'auth.fieldWord.full_name': 'jina',
  'auth.fieldWord.gender': 'jinsia',
  'auth.fieldWord.date_of_expiry': 'tarehe ya kuisha muda',
  'auth.fieldWord.serial_number': 'nambari ya mfululizo',
  'auth.fieldWord.nationality': 'uraia',
  'auth.fields.single': '{a}',
  'auth.fields.list': '{list} na {last}',

  'auth.date.choose': 'Chagua tarehe',
  'auth.date.year': 'Mwaka',
  'auth.date.month': 'Mwezi',
  'auth.date.day': 'Siku',
  'auth.month.1': 'Januari',
  'auth.month.2': 'Februari',
  'auth.month.3': 'Machi',
  'auth.month.4': 'Aprili',
  'auth.month.5': 'Mei',
  'auth.month.6': 'Juni',
  'auth.month.7': 'Julai',
  'auth.month.8': 'Agosti',
  'auth.month.9': 'Septemba',
  'auth.month.10': 'Oktoba',
  'auth.month.11': 'Novemba',
  'auth.month.12': 'Desemba',
};

addTexts(en, sw);
type CardWords = typeof en;
declare global {
  interface AllTexts extends CardWords {}
}
