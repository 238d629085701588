import {describe, expect, test} from 'vitest';
import {parseTd1} from '../../../identity/cardRead/readMrz';
import {readCardScan} from './CardScanResult';
import {agreementFrom, checkFrom, isMrzVerified, type ReadSource} from './compareReads';

const phoneRead = parseTd1(
  'IDKEN243524307264175738<<<<<<<',
  '8701129M3310104KEN64175738<<<2',
  'CHEPKOECH<<HASSAN<KAMAU<<<<<<<',
);
const sameCard = {
  success: true,
  mrz_valid: true,
  id_number: 243524307,
  date_of_birth: '1987/01/12',
  full_name: 'Hassan Kamau Chepkoech',
  gender: 'M',
  date_of_expiry: '2033-10-10',
};
const agreement = (answer: object, read: typeof phoneRead | null = phoneRead) =>
  agreementFrom(readCardScan(answer), read);

describe('the app compares what the phone and the server have read', () => {
  test('and accepts values that are only written differently', () => {
    const {fields, ...verdict} = agreement(sameCard);
    expect(verdict).toEqual({by: 'app', compared: true, matches: true, mismatched: []});
    expect(Object.keys(fields)).toEqual([
      'id_number',
      'date_of_birth',
      'full_name',
      'gender',
      'date_of_expiry',
    ]);
    expect(fields.gender).toEqual({device: 'MALE', server: 'M', match: true});
  });

  test.each([
    ['id_number', '243524308'],
    ['date_of_birth', '1987-12-01'],
    ['full_name', 'CHEPKOECH HASSAN'],
    ['full_name', 'CHEPKOECH HASSAN KAMAV'],
    ['gender', 'FEMALE'],
    ['date_of_expiry', '2033-10-11'],
  ])('and finds that %s differs: %s', (field, value) => {
    expect(agreement({...sameCard, [field]: value})).toMatchObject({matches: false, mismatched: [field]});
  });

  test('and leaves out fields that only one of them has read', () => {
    const read = agreement({mrz_valid: true, id_number: '243524307', surname: 'OTHER'});
    expect(read).toMatchObject({compared: true, matches: true});
    expect(Object.keys(read.fields)).toEqual(['id_number']);
  });

  test.each<[string, object, typeof phoneRead | null]>([
    ['the server found the check digits wrong', {...sameCard, mrz_valid: false}, phoneRead],
    ['the server does not say whether they are right', {...sameCard, mrz_valid: 'true'}, phoneRead],
    ['the phone read nothing', sameCard, null],
    ['they have no field in common', {mrz_valid: true}, phoneRead],
  ])('but not when %s', (_, answer, read) => {
    expect(agreement(answer, read)).toEqual({
      by: 'app',
      compared: false,
      matches: null,
      fields: {},
      mismatched: [],
    });
  });
});

describe("the server's own comparison is used", () => {
  const field = (match: unknown) => ({device: 'a', server: 'b', match});

  test('with its mismatches in the app’s order', () => {
    const fields = {serial_number: field(false), gender: field(false), id_number: field(false)};
    expect(agreement({...sameCard, agreement: {compared: true, fields}})).toMatchObject({
      by: 'server',
      matches: false,
      mismatched: ['id_number', 'gender', 'serial_number'],
    });
  });

  test('but fields without a verdict are left out', () => {
    const fields = {gender: field('no'), id_number: field(true), surname: null};
    expect(agreement({agreement: {compared: true, matches: true, fields}})).toEqual({
      by: 'server',
      compared: true,
      matches: true,
      fields: {id_number: field(true)},
      mismatched: [],
    });
  });

  test('also when it compared nothing', () => {
    expect(agreement({...sameCard, agreement: {compared: false}})).toMatchObject({
      by: 'server',
      compared: false,
      matches: null,
    });
  });
});

test('a misread name that the server accepts is a mismatch until the form has the printed name', () => {
  const full_name = {
    device: 'CHEPKOECH HASSAN KAMAV',
    server: 'CHEPKOECH HASSAN KAMAV',
    match: true,
    rule: 'printed-slip',
    printed: ' CHEPKOECH HASSAN KAMAU ',
  };
  const id_number = {device: '1', server: '1', match: true};
  const scan = readCardScan({
    mrz_valid: true,
    agreement: {compared: true, matches: true, fields: {id_number, full_name}},
    timings_ms: {ocr: 812.5, total: Number.NaN, engine: 'fast'},
  });
  const check = checkFrom(scan, phoneRead, 2400);
  expect(check).toMatchObject({
    status: 'mismatch',
    serverMrzValid: true,
    ms: 2400,
    timings: {ocr: 812.5},
    agreement: {matches: false, mismatched: ['full_name']},
  });
  expect(check.agreement?.fields.full_name).toEqual({
    device: 'CHEPKOECH HASSAN KAMAV',
    server: 'CHEPKOECH HASSAN KAMAU',
    match: false,
  });
  expect(checkFrom(scan, phoneRead, 2400, {namesAdopted: true}).status).toBe('agreed');
});

test.each<[string, ReadSource, boolean, Parameters<typeof isMrzVerified>[2], boolean]>([
  ['a phone read that the server confirmed', 'device', true, {status: 'agreed', serverMrzValid: true}, true],
  ['a phone read that the server contradicts', 'device', true, {status: 'mismatch'}, false],
  ['a phone read still being checked', 'device', true, {status: 'running'}, true],
  ['a phone read whose check failed', 'device', true, {status: 'failed'}, true],
  [
    'a phone read whose code lines the server found wrong',
    'device',
    true,
    {status: 'not_compared', serverMrzValid: false},
    false,
  ],
  ['a server read', 'server', true, {status: 'mismatch'}, true],
  ['a server read with wrong check digits', 'server', false, {status: 'idle'}, false],
])(
  'the check digits confirm %s (read by: %s, digits valid: %s, check: %j): %s',
  (_, source, mrzValid, check, verified) => {
    expect(isMrzVerified(source, {mrzValid}, check)).toBe(verified);
  },
);
