import {expect, test} from 'vitest';
import {expectRightTypes} from '../testing';
import {readProfile} from './UserProfile';

const whole = {
  id: 'amina',
  fullName: 'Amina Barasa',
  nationalId: '90000002',
  mrzVerified: true,
  dateOfBirth: '1991-04-17',
  organization: {name: 'Mbuyu', logoUrl: '/logo.png', brand: {primary: '#1F6F54'}},
  scanAgreement: {matches: true},
};

test('whatever a profile contains, its fields have the right types or are missing', () => {
  expectRightTypes(readProfile, whole);
});

test.each([
  [{nationalId: 90000002}, {nationalId: '90000002'}],
  [{dateOfBirth: 671846400000}, {dateOfBirth: '1991-04-17T00:00:00.000Z'}],
  [{mrzVerified: 'false'}, {mrzVerified: false}],
  [{mrzVerified: 1}, {mrzVerified: true}],
  [{organization: '{"name": 7, "brand": "red"}'}, {organization: {name: '7'}}],
  [{shoeSize: 38}, {shoeSize: 38}],
])('%j is read as %j', (sent, read) => {
  expect(readProfile({id: 7, ...sent})).toEqual({id: '7', ...read});
});

test('only a profile without an id is refused', () => {
  for (const answer of [null, [], 'amina', {...whole, id: ''}, {...whole, id: {}}]) {
    expect(readProfile(answer)).toBeNull();
  }
});
