import {expect, test} from 'vitest';
import {initialsOf, monogramOf} from './Monogram';

test.each([
  ['  amina   wanjiku otieno ', 'AW'],
  ['amina', 'AM'],
  ['É', 'É'],
  ['   ', '?'],
  ['', '?'],
])('the initials of "%s" are %s', (name, initials) => {
  expect(initialsOf(name)).toBe(initials);
});

test.each([
  ['ODP', 'ODP'],
  ['Ab', 'AB'],
  ['ABCD', 'AB'],
  ['', '?'],
])('a badge for "%s" shows %s', (name, letters) => {
  expect(monogramOf(name)).toBe(letters);
});
