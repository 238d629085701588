import {describe, expect, test} from 'vitest';
import {parseTd1} from '../../../identity/cardRead/readMrz';
import {isServerReadUsable, missingRequired, readCardScan, serverKnowsModes} from './CardScanResult';
import {
  EMPTY_FIELDS,
  EMPTY_FORM,
  formFromDevice,
  formFromServer,
  mergeServerFront,
  mergeServerNames,
  nameSuggestionFrom,
  withCounty,
  withTypedField,
  withTypedName,
} from './IdForm';
import {scanAgreementPayload} from './scanAgreement';

// The last letter of KAMAU was read as V, and the nationality not at all.
const phoneRead = parseTd1(
  'IDKEN243524307264175738<<<<<<<',
  '8701129M3310104<<<64175738<<<2',
  'CHEPKOECH<<HASSAN<KAMAV<<<<<<<',
);
const suggestion = {
  relation: 'slip',
  source: 'card-front',
  surname: 'Chepkoech',
  first_name: 'Hassan',
  middle_name: 'Kamau',
};
const serverRead = readCardScan({
  success: true,
  full_name: ' CHEPKOECH HASSAN KAMAU ',
  id_number: 243524307,
  county: 'Nakuru',
  sub_county: 'Gilgil',
  documentFrontUrl: 'https://files.example/front.jpg',
  name_suggestion: suggestion,
  confidence: '0.9',
});

test('the form takes what the phone has read, and names the phone as the origin', () => {
  const {fields, origin} = formFromDevice(phoneRead);
  expect(fields).toMatchObject({
    fullName: 'CHEPKOECH HASSAN KAMAV',
    idNumber: '243524307',
    nationality: 'KEN',
    mrzValid: true,
    confidence: 0.95,
    county: '',
  });
  expect(origin).toMatchObject({fullName: 'mrz-phone', nationality: 'mrz-phone'});
  expect(origin).not.toHaveProperty('county');
});

test('the form takes what the server has read from both sides, and the addresses of the photos', () => {
  const {fields, origin} = formFromServer(serverRead);
  expect(fields).toMatchObject({
    fullName: 'CHEPKOECH HASSAN KAMAU',
    idNumber: '243524307',
    county: 'Nakuru',
    documentFrontUrl: 'https://files.example/front.jpg',
    documentType: 'NATIONAL_ID',
    confidence: 0,
    mrzValid: false,
  });
  expect(origin).toEqual({
    fullName: 'mrz-server',
    idNumber: 'mrz-server',
    nationality: 'mrz-server',
    documentType: 'mrz-server',
    county: 'card-front',
    subCounty: 'card-front',
  });
});

test("the card's front fills only what is empty", () => {
  const typed = withTypedField(formFromDevice(phoneRead), 'county', 'Nakuru County');
  const {form, filled} = mergeServerFront(typed, serverRead);
  expect(filled).toEqual(['subCounty']);
  expect(form.fields).toMatchObject({county: 'Nakuru County', subCounty: 'Gilgil'});
  expect(form.fields.documentFrontUrl).toBe('https://files.example/front.jpg');
  expect(form.origin).toMatchObject({county: 'typed', subCounty: 'card-front'});
  expect(mergeServerFront(form, serverRead).form).toBe(form);

  // The member chose another county than the card's. Gilgil is in neither Nyeri nor Embu.
  const elsewhere = mergeServerFront(
    withTypedField(formFromDevice(phoneRead), 'county', 'Nyeri'),
    serverRead,
  );
  expect(elsewhere.filled).toEqual([]);
  expect(elsewhere.form.fields.documentFrontUrl).toBe('https://files.example/front.jpg');
  expect(withCounty(form, 'Embu').fields).toMatchObject({county: 'Embu', subCounty: ''});
});

describe("a name that the phone misread is taken from the card's front", () => {
  test('and the correction is recorded', () => {
    const {form, applied, correction} = mergeServerNames(formFromDevice(phoneRead), serverRead);
    expect(applied).toBe(true);
    expect(correction).toEqual({from: 'CHEPKOECH HASSAN KAMAV', to: 'CHEPKOECH HASSAN KAMAU'});
    expect(form.fields).toMatchObject({fullName: 'CHEPKOECH HASSAN KAMAU', middleName: 'KAMAU'});
    expect(form.origin).toMatchObject({fullName: 'card-front', middleName: 'card-front'});
  });

  test('unless the member typed it, the server read it, or the names differ too much', () => {
    const read = formFromDevice(phoneRead);
    const otherName = readCardScan({name_suggestion: {...suggestion, middle_name: 'Kariuki'}});
    for (const [form, answer] of [
      [withTypedName(read, 'CHEPKOECH HASSAN KAMAV'), serverRead],
      [formFromServer(serverRead), serverRead],
      [read, otherName],
      [read, readCardScan({})],
    ] as const) {
      expect(mergeServerNames(form, answer)).toEqual({form, applied: false});
    }
  });

  test.each([
    ['another relation', {relation: 'same'}],
    ['another source', {source: 'mrz'}],
    ['no surname', {surname: ' 12 ', full_name: 'HASSAN KAMAU'}],
  ])('but not if the suggestion has %s', (_, change) => {
    expect(nameSuggestionFrom(readCardScan({name_suggestion: {...suggestion, ...change}}))).toBeNull();
  });
});

test('a typed name is split as on the card, and a cleared one has no origin', () => {
  const typed = withTypedName(EMPTY_FORM, ' Mwangi  John Kamau Otieno');
  expect(typed.fields).toMatchObject({
    fullName: ' Mwangi  John Kamau Otieno',
    surname: 'Mwangi',
    firstName: 'John',
    middleName: 'Kamau Otieno',
  });
  expect(typed.origin).toEqual({
    fullName: 'typed',
    firstName: 'typed',
    middleName: 'typed',
    surname: 'typed',
  });
  expect(withTypedName(typed, '  ')).toEqual({fields: {...EMPTY_FIELDS, fullName: '  '}, origin: {}});
  expect(withTypedField(withTypedField(EMPTY_FORM, 'county', 'Embu'), 'county', '').origin).toEqual({});
});

test.each([
  ['nothing', {}, ['full_name', 'id_number', 'date_of_birth'], false, false],
  [
    'all that is needed',
    {success: true, full_name: 'A B', id_number: 1, date_of_birth: '1990-05-17', mode: 'fast'},
    [],
    true,
    true,
  ],
  [
    'no date of birth',
    {success: true, full_name: 'A B', id_number: '1', timings_ms: {}},
    ['date_of_birth'],
    true,
    true,
  ],
  ['no success', {full_name: 'A B', id_number: '1', mode: 2}, ['date_of_birth'], false, true],
])(
  'the app finds what is missing in a server response with %s, and whether the response is usable',
  (_, answer, missing, usable, knowsModes) => {
    const read = readCardScan(answer);
    expect(missingRequired(read)).toEqual(missing);
    expect(isServerReadUsable(read)).toBe(usable);
    expect(serverKnowsModes(read)).toBe(knowsModes);
  },
);

describe('the report to the server on how the card was read', () => {
  const agreement = {by: 'app' as const, compared: true, matches: true, fields: {}, mismatched: []};
  const device = {ms: 700, frame: 'preview' as const, mrzValid: true};

  test('says that the server confirmed a read by the phone', () => {
    const payload = scanAgreementPayload({
      readSource: 'device',
      fields: EMPTY_FIELDS,
      check: {status: 'agreed', agreement, serverMrzValid: true, ms: 2400, timings: {ocr: 800}},
      device,
      timings: {phoneReadMs: 1, totalMs: 9000},
      nameOrigin: 'card-front',
      nameCorrection: {from: 'A'.repeat(130), to: 'B'},
    });
    expect(JSON.stringify(payload)).toBe(
      JSON.stringify({
        version: 1,
        nameOrigin: 'card-front',
        nameCorrection: {from: 'A'.repeat(120), to: 'B'},
        source: 'device',
        status: 'agreed',
        compared: true,
        matches: true,
        comparedBy: 'app',
        mismatched: [],
        fields: {},
        deviceMrzValid: true,
        deviceFrame: 'preview',
        serverMrzValid: true,
        timings: {phoneReadMs: 700, totalMs: 9000, serverCheckMs: 2400},
        serverTimings: {ocr: 800},
      }),
    );
  });

  test('tells a read by the server, a failed check and typed details apart', () => {
    const fields = {...EMPTY_FIELDS, mrzValid: true};
    expect(scanAgreementPayload({readSource: 'server', fields, check: {status: 'idle'}})).toMatchObject({
      source: 'server',
      status: 'not_compared',
      serverMrzValid: true,
      deviceMrzValid: null,
      matches: null,
      timings: {},
    });
    const failed = {status: 'failed', error: 'x'.repeat(250), ms: 90} as const;
    expect(scanAgreementPayload({readSource: 'device', fields, check: failed, device})).toMatchObject({
      status: 'failed',
      error: 'x'.repeat(200),
      serverMrzValid: null,
    });
    expect(scanAgreementPayload({readSource: null, fields, check: {status: 'idle'}}).source).toBe('none');
  });
});
