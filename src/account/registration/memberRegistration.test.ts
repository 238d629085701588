import {expect, test} from 'vitest';
import {parseTd1} from '../../identity/cardRead/readMrz';
import {formFromDevice, withCounty, withTypedField} from './cardRead/IdForm';
import {memberRegistrationRequest, type Registration, registrationProblem} from './memberRegistration';

const card = parseTd1(
  'IDKEN243524307264175738<<<<<<<',
  '8701129M3310104KEN64175738<<<2',
  'CHEPKOECH<<HASSAN<KAMAU<<<<<<<',
);
const complete: Registration = {
  organizationId: 'mbuyu',
  form: withTypedField(formFromDevice(card), 'county', ' Kisumu '),
  votingPlace: {constituency: 'Seme', ward: '  '},
  ticked: ['elections_and_receipts', 'membership_register', 'identity_verification'],
  draft: {
    phone: '0722 111 222',
    phoneConfirmed: true,
    phoneToken: 'token',
    pin: '7093',
    pinAgain: '7093',
    email: '',
    password: '',
    confirmPassword: '',
    dateOfBirth: '1987-01-12',
  },
  signsInByEmail: false,
  isAdult: true,
};
const bornIn = (year: number) => ({
  form: {...complete.form, fields: {...complete.form.fields, dateOfBirth: `${year}-01-12`}},
});

test.each<[string, Partial<Registration>, string | undefined]>([
  ['nothing', {}, undefined],
  ['a repeated PIN that differs', {draft: {...complete.draft, pinAgain: '7094'}}, 'pin.reg.notSameAlert'],
  [
    'a PIN made of the birthday on a new card',
    {draft: {...complete.draft, dateOfBirth: '7093-01-01'}},
    'pin.reg.checkStep5',
  ],
  [
    'a card whose number was not read',
    {form: formFromDevice({...card, id_number: ''})},
    'auth.reg.cardNotRead',
  ],
  [
    'a date of birth that was not read',
    {form: formFromDevice({...card, date_of_birth: ''})},
    'auth.reg.cardNotRead',
  ],
  [
    'an age under 18, before the missing tick for the age',
    {...bornIn(new Date().getFullYear() - 10), isAdult: false},
    'auth.under18',
  ],
  ['a missing tick for the age', {isAdult: false, ticked: []}, 'auth.reg.tickAge'],
  ['a missing consent', {ticked: ['membership_register']}, 'auth.reg.consentMissing'],
])('what keeps the account from being created: %s', (_, changes, words) =>
  expect(registrationProblem({...complete, ...changes})?.body).toBe(words),
);

test('the registration request has the details on the card, and leaves out places that aren’t known', () => {
  const photos = {front: '/front', back: '/back'};
  expect(memberRegistrationRequest(complete, {mrzVerified: true, photos})).toEqual({
    fullName: 'CHEPKOECH HASSAN KAMAU',
    phone: '+254722111222',
    pin: '7093',
    phoneVerificationToken: 'token',
    organizationId: 'mbuyu',
    dateOfBirth: '1987-01-12',
    gender: 'MALE',
    nationality: 'KEN',
    documentType: 'NATIONAL_ID',
    nationalId: '243524307',
    serialNumber: '64175738',
    dateOfExpiry: '2033-10-10',
    county: 'Kisumu',
    constituency: 'Seme',
    consentVersion: '2026-11',
    consentPurposes: ['membership_register', 'identity_verification', 'elections_and_receipts'],
    mrzVerified: true,
    documentFrontUrl: '/front',
    documentBackUrl: '/back',
    ageConfirmed: true,
  });

  const inNairobi = withTypedField(
    withTypedField(complete.form, 'county', 'Nairobi'),
    'subCounty',
    'Westlands',
  );
  const moved = {
    ...complete,
    form: withCounty(inNairobi, 'Mombasa'),
    votingPlace: {constituency: '', ward: ''},
  };
  const places = memberRegistrationRequest(moved, {mrzVerified: true, photos});
  expect(places).toHaveProperty('county', 'Mombasa');
  expect(places).not.toHaveProperty('subCounty');
});
