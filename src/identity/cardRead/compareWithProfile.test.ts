import {expect, test} from 'vitest';
import type {UserProfile} from '../../core/session/UserProfile';
import {compareWithProfile, profileMismatchText} from './compareWithProfile';
import type {MrzRead} from './readMrz';

const card = {id_number: '243524307', date_of_birth: '1990-05-17'} as MrzRead;
const ID_DIFFERS = 'The ID number on this card (243524307) is not the one on your account (30112233).';
const BIRTH_DIFFERS = 'The date of birth on this card is not the one on your account.';

test.each<[string, Record<string, unknown> | null, boolean | null, boolean | null, string | null]>([
  ['the same details', {nationalId: '243524307', dateOfBirth: '1990-05-17'}, true, true, null],
  ['an ID number with blanks', {nationalId: '243 524 307'}, true, null, null],
  ['an ID number kept as a number', {nationalId: 243524307}, true, null, null],
  ['a date with a time behind it', {dateOfBirth: ' 1990-05-17T00:00:00.000Z'}, null, true, null],
  ['a date in another form', {dateOfBirth: '17/05/1990'}, null, null, null],
  ['another ID number', {nationalId: '3011 2233', dateOfBirth: '1990-05-17'}, false, true, ID_DIFFERS],
  ['another date of birth', {dateOfBirth: '1990-05-18'}, null, false, BIRTH_DIFFERS],
  ['nothing in common', {nationalId: '30112233', dateOfBirth: '1990-05-18'}, false, false, ID_DIFFERS],
  ['no details', {nationalId: '', dateOfBirth: null}, null, null, null],
  ['no profile', null, null, null, null],
])('a card is compared with an account that has %s', (_, details, idNumber, dateOfBirth, text) => {
  const profile = details && ({id: 'amina', ...details} as UserProfile);
  const match = compareWithProfile(card, profile);
  expect(match).toEqual({idNumber, dateOfBirth});
  expect(profileMismatchText(match, card, profile)).toBe(text);
});

test('a card that was only partly read is compared by the fields that were read', () => {
  const profile = {id: 'amina', nationalId: '243524307', dateOfBirth: '1990-05-17'};
  expect(compareWithProfile({...card, date_of_birth: ''}, profile)).toEqual({
    idNumber: true,
    dateOfBirth: null,
  });
});
