import {expect, test} from 'vitest';
import {readProfile} from './UserProfile';

const whole = {
  id: 'amina',
  fullName: 'Amina Barasa',
  nationalId: '90000002',
  memberNumber: 'MB-7',
  mrzVerified: true,
  dateOfBirth: '1991-04-17',
  organization: {name: 'Mbuyu', logoUrl: '/logo.png', brand: {primary: '#1F6F54'}},
  scanAgreement: {matches: true},
};

test('a profile is read as it stands, with the fields that the app does not know', () => {
  expect(readProfile({...whole, shoeSize: 38})).toEqual({...whole, shoeSize: 38});
  expect(readProfile(JSON.stringify(whole))).toEqual(whole);
});

test.each([
  ['nationalId', [90000002, '90000002'], [{}, undefined], [null, undefined]],
  ['memberNumber', [7, '7'], [['7'], undefined], [0, '0']],
  ['mrzVerified', ['true', true], [0, false], [{}, undefined]],
  ['dateOfBirth', [671846400000, '1991-04-17T00:00:00.000Z'], [{}, undefined], [1e99, undefined]],
  ['organization', ['Mbuyu', undefined], [{name: 7, brand: 'red'}, {name: '7'}], [null, undefined]],
  ['scanAgreement', ['yes', undefined], [7, undefined]],
] as const)('a wrong %s never reaches a screen', (field, ...answers) => {
  for (const [told, read] of answers) {
    expect(readProfile({...whole, [field]: told})).toEqual({...whole, [field]: read});
  }
});

test('only a missing id makes it no profile', () => {
  expect(readProfile({id: 7})).toEqual({id: '7'});
  for (const answer of [null, [], 'amina', {...whole, id: ''}, {...whole, id: {}}]) {
    expect(readProfile(answer)).toBeNull();
  }
});
