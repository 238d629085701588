import {expect, test} from 'vitest';
import {ApiError} from '../../core/api/ApiError';
import {isOfflineError} from './accredit';
import {outcomeLabel} from './outcomes';
import {newScanId} from './scanId';

test.each([
  ['ACCREDITED', 'Let them in', 'ok'],
  ['DUPLICATE', 'Already in', 'warn'],
  ['SEEN_HERE', 'Already in', 'warn'],
  ['SAVED', 'Saved on phone', 'wait'],
  ['CONFLICT', 'Pass used twice', 'bad'],
  ['INVALID', 'Not a valid pass', 'bad'],
  ['accredited', 'Not a valid pass', 'bad'],
  ['toString', 'Not a valid pass', 'bad'],
  [undefined, 'Not a valid pass', 'bad'],
])('the outcome %s is shown as "%s"', (outcome, title, tone) =>
  expect(outcomeLabel(outcome)).toEqual({title, tone}),
);

test.each([
  [new ApiError('', 0), true],
  [new ApiError('', 408), true],
  [new ApiError('', 429), true],
  [new ApiError('', 503), true],
  [new ApiError('', 400), false],
  [new ApiError('', 401), false],
  [new ApiError('', 404), false],
  [{statusCode: 409, status: 500}, false],
  [new Error('The line broke'), true],
  [undefined, true],
])('the failure %j counts as having no signal: %s', (failure, isOffline) =>
  expect(isOfflineError(failure)).toBe(isOffline),
);

test('the id of a scan consists of the time and random characters', () => {
  expect(newScanId(36 ** 3, () => 0.5)).toBe('app-1000-zik0zjzik0zj');
});
