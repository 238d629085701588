import {expect, test} from 'vitest';
import {displayDate, displayGender, fieldWords} from './cardWords';

test.each([
  [displayDate, '1990-05-07', '7 May 1990'],
  [displayDate, '1990-13-07', '1990-13-07'],
  [displayDate, '07/05/1990', '07/05/1990'],
  [displayDate, undefined, ''],
  [displayGender, ' m', 'Male'],
  [displayGender, 'FEMALE', 'Female'],
  [displayGender, 'other', 'Other'],
  [displayGender, '', ''],
])('%o shows "%s" as "%s"', (display, value, shown) => {
  expect(display(value)).toBe(shown);
});

test('every field gets plain words, even one that the app does not know', () => {
  expect(fieldWords('date_of_expiry')).toBe('expiry date');
  expect(fieldWords('place_of_issue')).toBe('place of issue');
});
