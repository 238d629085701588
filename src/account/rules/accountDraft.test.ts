import {expect, test} from 'vitest';
import {type AccountDraft, type AccountPage, accountPageReady, accountPayload} from './accountDraft';

const account: AccountDraft = {
  phone: '0712 345 678',
  phoneConfirmed: true,
  phoneToken: 'token',
  pin: '2638',
  pinAgain: '2638',
  email: '  ',
  password: 'Practice1',
  confirmPassword: 'Practice1',
  dateOfBirth: '1991-04-17',
};

test.each<[AccountPage, Partial<AccountDraft>, boolean, boolean]>([
  ['phone', {}, false, true],
  ['phone', {phoneToken: ''}, false, false],
  ['phone', {phoneToken: ''}, true, true],
  ['phone', {phoneToken: '', phoneConfirmed: false}, true, false],
  ['pin', {pin: '1991'}, false, false],
  ['pinAgain', {pin: '263', pinAgain: '263'}, false, false],
  ['pinAgain', {pinAgain: '2639'}, false, false],
  ['email', {}, false, true],
  ['email', {email: 'amina@example'}, false, false],
  ['emailPassword', {email: ' amina@example.org '}, true, true],
  [
    'emailPassword',
    {email: 'amina@example.org', password: 'practice!', confirmPassword: 'practice!'},
    true,
    false,
  ],
])(
  'on the page %s with %j (e-mail account: %s) the member can go on: %s',
  (page, changes, signsInByEmail, ready) => {
    expect(accountPageReady(page, {...account, ...changes}, signsInByEmail)).toBe(ready);
  },
);

test('the registration leaves out fields without a value', () => {
  expect(accountPayload(account, false)).toEqual({
    phone: '+254712345678',
    pin: '2638',
    phoneVerificationToken: 'token',
  });
  const withEmail = {...account, phone: '612', email: ' amina@example.org ', phoneToken: ''};
  expect(accountPayload(withEmail, true)).toEqual({
    phone: '612',
    email: 'amina@example.org',
    password: 'Practice1',
  });
});
