import {expect, test} from 'vitest';
import {ageFromBirthDate, knownUnder18} from './ageRule';

const today = new Date(2026, 2, 5);

test.each([
  ['2008-03-05', 18, false],
  ['2008-03-06', 17, true],
  [' 2008-02-05 ', 18, false],
  ['2008-02-30', 18, false],
  ['2026-03-05', 0, true],
  ['2026-03-06', null, false],
  ['2027-01-01', null, false],
  ['2010-13-01', null, false],
  ['2010-00-10', null, false],
  ['2010-10-32', null, false],
  ['2010-10-00', null, false],
  ['2010/10/10', null, false],
  ['10-10-2010', null, false],
  ['', null, false],
  [undefined, null, false],
])('a person born on %s is %s years old, and known to be too young: %s', (birthday, age, isTooYoung) => {
  expect(ageFromBirthDate(birthday, today)).toBe(age);
  expect(knownUnder18(birthday, today)).toBe(isTooYoung);
});
