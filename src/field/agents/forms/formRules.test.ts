import {expect, test} from 'vitest';
import {frameIn} from './FormFrame';
import {figureTexts, padPress, parseCount, sumCheck} from './figures';
import {formIdFor, formRowStatus, shouldOfferSms, smsText, smsUrl} from './formRules';
import {photoProblem} from './photoCheck';

const MINUTE = 60_000;

test.each([
  ['1,204', 1204],
  [' 12 ', 12],
  ['0', 0],
  ['', null],
  [3.5, null],
  ['-1', null],
  ['1e3', null],
  ['١٢', null],
  [null, null],
])('the text %j means the count %j', (text, count) => expect(parseCount(text)).toBe(count));

test('typed figures are compared with their total', () => {
  expect(sumCheck([10, 20], 30)).toEqual({sum: 30, matches: true});
  expect(sumCheck([10, 20], 31).matches).toBe(false);
  expect(sumCheck([10, null], 10).matches).toBeNull();
  expect(sumCheck([10, 20], null).matches).toBeNull();
  const figures = {lines: [{candidateId: 'a', votes: 0}], rejectedVotes: 3, totalValidVotes: 0};
  expect(figureTexts(['a', 'b'], figures)).toEqual({votes: {a: '0', b: ''}, rejected: '3', total: '0'});
});

test('the number pad takes six digits and no leading zero', () => {
  const typed = (keys: string) => [...keys].reduce(padPress, '');
  expect(typed('007')).toBe('7');
  expect(typed('1234567')).toBe('123456');
  expect([padPress('12', 'back'), padPress('', 'back'), padPress('12', 'clear')]).toEqual(['1', '', '']);
});

test.each([
  ['a small photo', {width: 1200, height: 900}, 'small'],
  ['no picture at all', {width: 0, height: 0}, 'small'],
  // Sent at 2400 by 1800, which is 4.32 megapixels.
  ['a dark one', {bytes: 34_999 * 4.32}, 'dark'],
  ['a blurred one', {bytes: 89_999 * 4.32}, 'blurred'],
  ['one without text', {bytes: 400_000, textLines: 5}, 'blurred'],
  ['a good one', {bytes: 400_000, textLines: 6}, null],
  ['one that could not be examined', {}, null],
])('photo of a form: %s %j has the problem %s', (_, photo, problem) => {
  const usual = {width: 4000, height: 3000, bytes: null, maxDim: 2400, textLines: null};
  expect(photoProblem({...usual, ...photo})).toBe(problem);
});

test.each([
  ['the one in the race’s record, if the agent has sent no photo', null, null, 'VERIFIED'],
  ['unknown while the photo is being sent', {}, null, null],
  ['the one in the race’s record, if the new photo was refused', {rejected: true}, null, 'VERIFIED'],
  [
    'the one in the race’s record, if that has the photo’s form',
    {},
    {id: 'f1', status: 'READING'},
    'VERIFIED',
  ],
  [
    'the one in the race’s record, if that was loaded later',
    {lastAttemptAt: 1},
    {id: 'f2', status: 'READING'},
    'VERIFIED',
  ],
  [
    'the one in the response to the photo, if the race’s record still has the earlier form',
    {lastAttemptAt: 1, meta: {formIdBefore: 'f1'}},
    {id: 'f2', status: 'READING'},
    'READING',
  ],
  [
    'otherwise the one in the response to the photo',
    {lastAttemptAt: 9},
    {id: 'f2', status: 'READING'},
    'READING',
  ],
])('a form’s status is %s', (_, job, jobForm, status) => {
  const sent = job && {
    rejected: false,
    meta: {},
    ...job,
    lastAttemptAt: new Date(('lastAttemptAt' in job && job.lastAttemptAt) || 9).toISOString(),
  };
  const race = {formStatus: 'VERIFIED', formId: 'f1'};
  expect(formRowStatus({job: sent, jobForm, race, recordLoadedAt: 5})).toBe(status);
});

test.each([
  ['counts even if it names no form', null, 'VERIFIED'],
  ['is ignored if it names the form of an earlier photo', 'f1', 'READING'],
])('a race’s record loaded after its photo was sent %s', (_, formId, status) => {
  const job = {rejected: false, lastAttemptAt: new Date(1).toISOString(), meta: {formIdBefore: null}};
  const race = {formStatus: 'VERIFIED', formId};
  const jobForm = {id: 'f2', status: 'READING'};
  expect(formRowStatus({job, jobForm, race, recordLoadedAt: 5, earlierIds: ['f1']})).toBe(status);
});

test('a page follows an earlier form only while no new photo is being sent', () => {
  const ids = {loadedId: null, jobFormId: null, routeFormId: 'old', stationFormId: 'older'};
  expect(formIdFor({...ids, isPhotoOnItsWay: true})).toBeNull();
  expect(formIdFor({...ids, isPhotoOnItsWay: false})).toBe('old');
  expect(formIdFor({...ids, jobFormId: 'new', isPhotoOnItsWay: false})).toBe('new');
});

test('SMS is offered after ten minutes without a connection, or after three with all numbers typed', () => {
  const job = (minutes: number, more = {}) => ({
    status: 'failed' as const,
    rejected: false,
    createdAt: new Date(60 * MINUTE - minutes * MINUTE).toISOString(),
    ...more,
  });
  const offered = (state: object) =>
    shouldOfferSms({
      photoJob: null,
      figuresJob: null,
      areFiguresTyped: false,
      isReading: false,
      lastAnswerAt: null,
      openedAt: 0,
      now: 60 * MINUTE,
      ...state,
    });
  expect(offered({photoJob: job(9)})).toBe(false);
  expect(offered({photoJob: job(10)})).toBe(true);
  expect(offered({photoJob: job(3), areFiguresTyped: true})).toBe(true);
  expect(offered({photoJob: job(30, {rejected: true})})).toBe(false);
  expect(offered({figuresJob: job(30, {status: 'received'}), isReading: true})).toBe(false);
  expect(offered({isReading: true, lastAnswerAt: 51 * MINUTE})).toBe(false);
  expect(offered({isReading: true})).toBe(true);
});

test('the SMS holds the counts in the order of the candidates', () => {
  expect(smsText(' 123 ', 'PRESIDENT', [120, 85, 0], 4)).toBe('QM 123 P 120 85 0 R 4');
  expect(smsText('123', 'WOMAN_REP', [1], 0)).toBe('QM 123 WR 1 R 0');
  expect(smsText('123', 'PRESIDENT', [120, null], 4)).toBeNull();
  expect(smsText('123', 'PRESIDENT', [120], null)).toBeNull();
  expect(smsText(' ', 'PRESIDENT', [120], 4)).toBeNull();
  expect(smsText('123', 'KADHI', [120], 4)).toBeNull();
  expect(smsUrl(' 22141 ', 'QM 1 R 4')).toBe('sms:22141?body=QM%201%20R%204');
});

test('the frame has the shape of a sheet of paper and fits the view', () => {
  const tall = frameIn(400, 800);
  expect([tall.width, Math.round(tall.height)]).toEqual([356, 503]);
  const wide = frameIn(800, 500);
  expect([Math.round(wide.width), wide.height]).toEqual([294, 416]);
  expect(frameIn(407, 224)).toMatchObject({top: 12, height: 200});
});
