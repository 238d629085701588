import {describe, expect, test, vi} from 'vitest';
import {checkDigit, parseTd1, readMrz, ymdFrom} from './readMrz';

const CARD = [
  'IDKEN243524307264175738<<<<<<<',
  '8701129M3310104KEN64175738<<<2',
  'CHEPKOECH<<HASSAN<KAMAU<<<<<<<',
] as const;

/** Parses the card with some characters misread: the line (from 0), the place in it (from 1), the text read there. */
function misread(...changes: [line: number, place: number, text: string][]) {
  const lines: string[] = [...CARD];
  for (const [line, place, text] of changes) {
    const before = lines[line]!;
    lines[line] = before.slice(0, place - 1) + text + before.slice(place - 1 + text.length);
  }
  return parseTd1(lines[0]!, lines[1]!, lines[2]!);
}

/** Parses a card with this number and matching check digits. `read` is how it was recognised. */
function cardNumbered(number: string, read = number) {
  const rest = CARD[0].slice(15);
  const dates = CARD[1].slice(0, 7) + CARD[1].slice(8, 15) + CARD[1].slice(18, 29);
  const digit = checkDigit(number);
  const overall = checkDigit(`${number}${digit}${rest}${dates}`);
  return parseTd1(`IDKEN${read}${digit}${rest}`, CARD[1].slice(0, 29) + overall, CARD[2]);
}

test('every field of a card is read, and its four check digits are right', () => {
  const right = (digit: number) => ({expected: digit, calculated: digit, valid: true});
  expect(readMrz(CARD.join('\r\n'))).toEqual({
    success: true,
    mrz_found: true,
    mrz_valid: true,
    full_name: 'CHEPKOECH HASSAN KAMAU',
    first_name: 'HASSAN',
    middle_name: 'KAMAU',
    surname: 'CHEPKOECH',
    id_number: '243524307',
    serial_number: '64175738',
    date_of_birth: '1987-01-12',
    date_of_expiry: '2033-10-10',
    gender: 'MALE',
    nationality: 'KEN',
    document_type: 'NATIONAL_ID',
    mrz_check_digits: {
      document_number: right(2),
      date_of_birth: right(9),
      date_of_expiry: right(4),
      overall: right(2),
    },
    confidence: 0.95,
    source: 'device',
    raw_lines: [...CARD],
  });
});

describe('digits misread as letters', () => {
  test('are corrected in dates and check digits', () => {
    expect(misread([1, 1, 'B7OII'], [1, 11, 'I'], [1, 30, 'Z'])).toMatchObject({
      success: true,
      date_of_birth: '1987-01-12',
      date_of_expiry: '2033-10-10',
    });
  });

  test.each([
    ['a digit read as a letter', '243524307', '243S243O7', '243524307'],
    ['letters that begin the number', 'AB5105223', 'AB5105223', 'AB5105223'],
    ['letters that all look like digits', 'SQ5218730', 'SQ5218730', 'SQ5218730'],
    ['letters first and a misread digit later', 'KA9254085', 'KA9254O85', 'KA9254085'],
    ['a letter that has the check value of its digit', 'KL9254085', 'KL9254085', 'KL9254085'],
    ['the same letter in a number of digits', '163524307', 'LG3524307', '163524307'],
  ])('are corrected in the card number, where real letters stay: %s', (_, number, read, expected) => {
    expect(cardNumbered(number, read)).toMatchObject({success: true, id_number: expected});
  });
});

test.each([
  ['M', 'MALE'],
  ['F', 'FEMALE'],
  ['H', 'MALE'],
  ['N', 'MALE'],
  ['X', ''],
  ['<', ''],
])('the sex read as %s is "%s"', (sex, gender) => {
  expect(misread([1, 8, sex]).gender).toBe(gender);
});

test('a missing or wrong check digit makes the reading fail, but its fields are kept', () => {
  const fields = {
    success: false,
    mrz_valid: false,
    confidence: 0.6,
    id_number: '243524307',
    surname: 'CHEPKOECH',
  };
  expect(misread([0, 15, '<'])).toMatchObject({
    ...fields,
    mrz_check_digits: {document_number: {expected: null, calculated: 2, valid: false}},
  });
  expect(misread([1, 30, '3'])).toMatchObject({
    ...fields,
    mrz_check_digits: {document_number: {valid: true}, overall: {expected: 3, calculated: 2, valid: false}},
  });
});

test.each([
  ['I<KEN', 'NATIONAL_ID'],
  ['P<KEN', 'PASSPORT'],
])('a document of code %s is a %s', (code, type) => {
  expect(misread([0, 1, code]).document_type).toBe(type);
});

test.each([
  ['500101', '1950-01-01'],
  ['510101', '1951-01-01'],
  ['991231', '1999-12-31'],
  ['261223', '2026-12-23'],
  ['261224', '1926-12-24'],
  ['080229', '2008-02-29'],
  ['900231', '1990-02-31'],
  ['901301', ''],
  ['900001', ''],
  ['900532', ''],
  ['90051<', ''],
])('a member whose card says %s was born on "%s"', (field, date) => {
  vi.useFakeTimers({now: new Date('2026-12-23T09:00:00Z')});
  expect(ymdFrom(field)).toBe(date);
});

test('cards expire in this century', () => {
  expect(ymdFrom('991231', true)).toBe('2099-12-31');
});

test('a card with an impossible birth date fails, even if all check digits are right', () => {
  const birth = `870012${checkDigit('870012')}`;
  const dates = birth + CARD[1].slice(8, 15);
  const overall = checkDigit(CARD[0].slice(5) + dates + CARD[1].slice(18, 29));
  expect(parseTd1(CARD[0], `${birth}M${CARD[1].slice(8, 29)}${overall}`, CARD[2])).toMatchObject({
    mrz_valid: true,
    date_of_birth: '',
    success: false,
  });
});
