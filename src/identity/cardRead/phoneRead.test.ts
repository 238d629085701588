import {expect, test} from 'vitest';
import {deviceReadPayload, phoneReadFrom} from './phoneRead';
import {parseTd1} from './readMrz';

const read = parseTd1(
  'IDKEN243524307264175738<<<<<<<',
  '8701129M3310104KEN64175738<<<2',
  'CHEPKOECH<<HASSAN<KAMAU<<<<<<<',
);

test("if the photo can't be read, the latest reading of the preview is used", () => {
  const hit = {read, ms: 300, at: Date.now()};
  const misread = {...read, success: false};
  expect(phoneReadFrom({read, ms: 90, ran: true}, hit)).toEqual({read, ms: 90, frame: 'photo'});
  expect(phoneReadFrom({read: misread, ms: 90, ran: true}, hit)).toEqual({read, ms: 300, frame: 'preview'});
  expect(phoneReadFrom({read: null, ms: 0, ran: false}, null)).toBeNull();
});

test('the server gets what the phone read and from which picture, with the fields in the usual order', () => {
  expect(Object.keys(deviceReadPayload({read, ms: 90, frame: 'photo'}))).toEqual([
    ...['source', 'engine', 'app', 'frame', 'ms', 'success', 'mrz_found', 'mrz_valid', 'full_name'],
    ...['first_name', 'middle_name', 'surname', 'id_number', 'serial_number', 'date_of_birth'],
    ...['date_of_expiry', 'gender', 'nationality', 'document_type', 'mrz_check_digits', 'raw_lines'],
    'accepts_name_suggestion',
  ]);
});
