import {findTd1Lines, normaliseLine, pad30, type TextLine} from './codeLines';
import {mrzNameParts} from './mrzNames';

interface MrzCheck {
  /** The digit printed on the card; null if none could be read there. */
  expected: number | null;
  calculated: number;
  valid: boolean;
}

/** What the code lines on a card's back say. The server gets these fields under the same names. */
export interface MrzRead {
  /** True when all check digits are right, and the name, the number and the date of birth were read. */
  success: boolean;
  mrz_found: boolean;
  mrz_valid: boolean;
  full_name: string;
  first_name: string;
  middle_name: string;
  surname: string;
  id_number: string;
  serial_number: string;
  /** Dates are YYYY-MM-DD, or the empty text. */
  date_of_birth: string;
  date_of_expiry: string;
  gender: 'MALE' | 'FEMALE' | '';
  nationality: string;
  document_type: 'PASSPORT' | 'NATIONAL_ID';
  mrz_check_digits: Record<'document_number' | 'date_of_birth' | 'date_of_expiry' | 'overall', MrzCheck>;
  confidence: number;
  source: 'device';
  raw_lines: string[];
}

const DIGIT_FOR: Record<string, string> = {
  O: '0',
  Q: '0',
  D: '0',
  I: '1',
  L: '1',
  Z: '2',
  S: '5',
  G: '6',
  T: '7',
  B: '8',
};
const asDigits = (text: string) => text.replace(/[A-Z]/g, letter => DIGIT_FOR[letter] ?? letter);
const withoutFillers = (text: string) => text.replaceAll('<', '');

const WEIGHTS = [7, 3, 1];
const characterValue = (character: string) =>
  /[0-9A-Z]/.test(character) ? Number.parseInt(character, 36) : 0;

/** Returns a text's check digit by ICAO 9303. */
export const checkDigit = (text: string) =>
  [...text].reduce((sum, character, index) => sum + characterValue(character) * WEIGHTS[index % 3]!, 0) % 10;

function check(field: string, digit: string): MrzCheck {
  const expected = /^\d$/.test(digit) ? Number(digit) : null;
  const calculated = checkDigit(field);
  return {expected, calculated, valid: expected === calculated};
}

/**
 * Corrects a card number that was misread. Most numbers have nine digits: each letter in them is a misread digit.
 * Others begin with real letters. The check digit shows which kind this is, but not always: L counts the same as 1, and
 * G the same as 6. So if a letter at the start looks like no digit, the number is first treated as one with letters.
 */
function repairNumber(number: string, digit: string) {
  const digits = asDigits(number);
  const letters = /^[A-Z]*/.exec(number)![0];
  const lettered = letters + asDigits(number.slice(letters.length));
  const likely = /[A-Z]/.test(asDigits(letters)) ? [lettered, digits] : [digits, lettered];
  return likely.find(candidate => check(candidate, digit).valid) ?? digits;
}

export function repairLine1(line: string) {
  const digit = asDigits(line[14]!);
  return line.slice(0, 5) + repairNumber(line.slice(5, 14), digit) + digit + line.slice(15);
}

const repairSex = (sex: string) => (/[HN]/.test(sex) ? 'M' : /[MF]/.test(sex) ? sex : '<');

export const repairLine2 = (line: string) =>
  asDigits(line.slice(0, 7)) +
  repairSex(line[7]!) +
  asDigits(line.slice(8, 15)) +
  line.slice(15, 29) +
  asDigits(line[29]!);

/** Returns the date of a YYMMDD field, or an empty text. Expiry dates are always in this century. */
export function ymdFrom(field: string, isExpiry = false) {
  const [, year, month, day] = /^(\d\d)(\d\d)(\d\d)$/.exec(field) ?? [];
  const isDate = Number(month) >= 1 && Number(month) <= 12 && Number(day) >= 1 && Number(day) <= 31;
  if (!isDate) return '';
  const date = `20${year}-${month}-${day}`;
  const today = new Date().toISOString().slice(0, 10);
  // No birth date is in the future: 500101 means 1950.
  return !isExpiry && date > today ? `19${year}-${month}-${day}` : date;
}

/** Reads the three code lines, each of any length. Fields that can't be read are empty. */
export function parseTd1(first: string, second: string, third: string): MrzRead {
  const line1 = repairLine1(pad30(normaliseLine(first)));
  const line2 = repairLine2(pad30(normaliseLine(second)));
  const line3 = pad30(normaliseLine(third));

  const checks = {
    document_number: check(line1.slice(5, 14), line1[14]!),
    date_of_birth: check(line2.slice(0, 6), line2[6]!),
    date_of_expiry: check(line2.slice(8, 14), line2[14]!),
    overall: check(line1.slice(5) + line2.slice(0, 7) + line2.slice(8, 15) + line2.slice(18, 29), line2[29]!),
  };
  const valid = Object.values(checks).every(one => one.valid);
  const {surname, givenNames} = mrzNameParts(line3);
  const fullName = [surname, ...givenNames].join(' ').trim();
  const idNumber = withoutFillers(line1.slice(5, 14));
  const dateOfBirth = ymdFrom(line2.slice(0, 6));

  return {
    success: valid && [fullName, idNumber, dateOfBirth].every(Boolean),
    mrz_found: true,
    mrz_valid: valid,
    full_name: fullName,
    first_name: givenNames[0] ?? '',
    middle_name: givenNames.slice(1).join(' '),
    surname,
    id_number: idNumber,
    serial_number: withoutFillers(line1.slice(15)),
    date_of_birth: dateOfBirth,
    date_of_expiry: ymdFrom(line2.slice(8, 14), true),
    gender: line2[7] === 'M' ? 'MALE' : line2[7] === 'F' ? 'FEMALE' : '',
    nationality: withoutFillers(line2.slice(15, 18)),
    document_type: line1.startsWith('P<') ? 'PASSPORT' : 'NATIONAL_ID',
    mrz_check_digits: checks,
    confidence: valid ? 0.95 : 0.6,
    source: 'device',
    raw_lines: [line1, line2, line3],
  };
}

/** Finds and reads the code lines in the text recognised on a photo; null if there are none. */
export function readMrz(input: string | readonly TextLine[]): MrzRead | null {
  const lines = findTd1Lines(input);
  return lines && parseTd1(...lines);
}
