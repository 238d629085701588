import {expect, test} from 'vitest';
import type {CardReading} from '../capture/useCardReading';
import {parseTd1} from '../cardRead/readMrz';
import {documentRecord} from './documentRecord';

const read = parseTd1(
  'IDKEN243524307264175738<<<<<<<',
  '8701129M3310104KEN64175738<<<2',
  'CHEPKOECH<<HASSAN<KAMAU<<<<<<<',
);
const unchecked = {isChecking: false, answer: null};
const step = {
  photos: {front: 'file:///front.jpg', back: null},
  reading: {front: unchecked, back: unchecked, phone: {status: 'idle'}} as CardReading,
  profile: {id: 'hassan', nationalId: '243 524 307'},
  timings: {frontFramingMs: 1800},
  isRescan: false,
};

test('without any answers, the record says only what was photographed', () => {
  const {capturedAt, ...record} = documentRecord(step);
  expect(Date.parse(capturedAt)).toBeGreaterThan(0);
  expect(record).toEqual({
    frontCaptured: true,
    backCaptured: false,
    uploads: 'background',
    aiDocumentType: null,
    aiIsGenuine: null,
    aiConfidence: null,
    ocrConfidence: null,
    extractedFields: null,
    aiBackIsGenuine: null,
    deviceMrz: {success: false, ran: false, backCaptured: false},
    profileMatch: null,
    timings: {frontFramingMs: 1800},
  });
});

test('the record says what the phone read, and whether it matches the member’s account', () => {
  const phone = {status: 'read', phone: {read, ms: 300, frame: 'photo'}, ms: 300} as const;
  const record = documentRecord({...step, isRescan: true, reading: {...step.reading, phone}});
  expect(record).toMatchObject({
    rescan: true,
    deviceMrz: {success: true, id_number: '243524307', frame: 'photo'},
    profileMatch: {idNumber: true, dateOfBirth: null},
  });
  const officersRecord = documentRecord({...step, profile: null, reading: {...step.reading, phone}});
  expect(officersRecord.profileMatch).toEqual({idNumber: null, dateOfBirth: null});
});
