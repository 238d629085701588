import {expect, test} from 'vitest';
import {classifySignError, fallbackOffer} from './setupRules';

test.each([
  [{keyInvalidated: true, errorCode: 7}, 'key_changed'],
  [{notRecognized: true}, 'not_recognised'],
  [{errorCode: 1}, 'sensor'],
  [{errorCode: 3}, 'timeout'],
  [{errorCode: 5}, 'cancelled'],
  [{errorCode: 9}, 'lockout_permanent'],
  [{errorCode: 13}, 'cancelled'],
  [{errorCode: 11}, 'no_fingerprints'],
  [{errorCode: 12}, 'no_sensor'],
  [{errorCode: 15}, 'security_update'],
  [{error: 'Sensor dirty'}, 'sensor'],
  [{}, 'sensor'],
])('a touch that gave %j means "%s"', (result, expected) => {
  const found = classifySignError(result);
  expect('reason' in found ? found.reason : found.unavailable).toBe(expected);
});

test.each([
  ['failed', {failedTries: 1, failureReason: 'sensor'}, 'link'],
  ['failed', {failedTries: 0, failureReason: 'cancelled'}, 'link'],
  ['failed', {failedTries: 2, failureReason: 'network'}, 'button'],
  ['failed', {failedTries: 1, failureReason: 'lockout'}, 'button'],
  ['unavailable', {failedTries: 0, unavailable: 'no_sensor'}, 'primary'],
  ['unavailable', {failedTries: 0, unavailable: 'no_fingerprints'}, 'button'],
  ['ready', {failedTries: 5}, 'none'],
  ['ready', {failedTries: 0, unavailable: 'no_sensor'}, 'button'],
] as const)(
  'in the state "%s" after %j, the page offers to continue without a touch as: %s',
  (state, tries, offer) => {
    expect(fallbackOffer(state, tries)).toBe(offer);
  },
);
