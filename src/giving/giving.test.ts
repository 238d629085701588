import {beforeEach, expect, test} from 'vitest';
import {useLangStore} from '../i18n';
import {readMemberAppeals} from './appeals';
import {
  amountProblem,
  clampDay,
  cleanAmountInput,
  failureText,
  giftChip,
  outcomeOf,
  parseAmount,
} from './giftRules';
import {openableUrl, readGiveResult, readGiveStatus, readMyGifts, readRecurring, stoppedGift} from './gifts';
import {localPhone, maskPhone, normaliseKenyanPhone} from './payingPhone';

beforeEach(() => useLangStore.getState().setLang('en'));

test.each([
  ['1,500', 1500],
  [' 1 500 ', 1500],
  ['0200', 200],
  ['250,000', 250_000],
  ['12,50', null],
  ['12,5000', null],
  ['12.50', null],
  ['', null],
  ['1234567890', null],
])('the typed amount "%s" is read as %s', (typed, amount) => expect(parseAmount(typed)).toBe(amount));

test.each([
  ['KES 12,500', 12_500],
  ['Ksh. 250 000/=', 250_000],
  ['1500/-', 1500],
  ['500 bob', 500],
  ['\u200e500', 500],
  ['Ksh 20k', null],
  ['12,50', null],
  ['12,500.00', null],
  ['50-100', null],
  ['200+50', null],
  ['10:30', null],
  ['200/300', null],
])('the pasted amount "%s" is read as %s', (pasted, amount) =>
  expect(parseAmount(cleanAmountInput(pasted))).toBe(amount),
);

test.each([
  ['1,500/=', 1500],
  ['500 bob', 500],
  ['50-100', null],
])('the amount "%s", typed letter by letter, is read as %s', (typed, amount) =>
  expect(parseAmount([...typed].reduce((field, letter) => cleanAmountInput(field + letter), ''))).toBe(
    amount,
  ),
);

test.each([
  [null, 'Enter an amount in whole shillings.'],
  [-5, 'Enter an amount in whole shillings.'],
  [9, 'The smallest M-Pesa gift is KES 10.'],
  [10, null],
  [250_000, null],
  [250_001, 'M-Pesa takes up to KES 250,000 in one payment.'],
])('for %s shillings the form shows the error: %s', (amount, problem) =>
  expect(amountProblem(amount)).toBe(problem),
);

test.each([
  ['+254 712 345 678', '254712345678'],
  ['254712345678', '254712345678'],
  ['0712-345-678', '254712345678'],
  ['(0112) 345.678', '254112345678'],
  ['712345678', '254712345678'],
  ['+0712345678', null],
  ['0812345678', null],
  ['071234567', null],
])('the phone number %s is sent as %s', (typed, number) => expect(normaliseKenyanPhone(typed)).toBe(number));

test('a phone number is shown as members write it, or masked, with only its first and last digits', () => {
  expect([localPhone('254712345678'), maskPhone('254712345678')]).toEqual(['0712 345 678', '07•• ••• 678']);
  expect([localPhone('+254712345678'), maskPhone('0712345678')]).toEqual(['', '']);
});

test.each([
  ['CONFIRMED', 'confirmed', undefined],
  ['quarantined', 'held', 'Held for review'],
  ['refunded', 'returned', 'Returned'],
  ['cancelled', 'failed', 'Cancelled'],
  ['PENDING', 'waiting', 'Waiting'],
  [null, 'waiting', 'Waiting'],
])('a gift that is %s counts as %s, with the label %s', (status, outcome, label) => {
  expect([outcomeOf(status), giftChip(status)?.label]).toEqual([outcome, label]);
});

test('the day of a monthly gift is always between 1 and 28, because every month has these days', () =>
  expect([0, 14.5, 29, Number.NaN].map(clampDay)).toEqual([1, 15, 28, 1]));

test('a failure without a reason is explained in the member’s language', () => {
  useLangStore.getState().setLang('sw');
  expect(failureText('  ')).toBe('M-Pesa haikupokea malipo. Hakuna pesa iliyotoka.');
});

test('an answer of the wrong shape is read as empty, and a wrong or missing field gets its default', () => {
  for (const answer of [null, 'text', []]) {
    expect([readGiveResult(answer), readGiveStatus(answer)]).toEqual([null, null]);
    expect(readMyGifts(answer)).toEqual({yearKes: null, count: null, items: [], recurring: []});
  }
  expect(readGiveResult({id: 'c', status: 'failed', message: ' '})).toMatchObject({
    contributionId: 'c',
    status: 'PENDING',
    message: '',
  });
  expect(readGiveStatus({id: 'c', status: 'confirmed', amountKes: '1,500', isDemo: 'true'})).toMatchObject({
    status: 'CONFIRMED',
    amountKes: 1500,
    isDemo: false,
  });
  expect(['31', 32, 0, 28.6].map(dayOfMonth => readRecurring({id: 'm', dayOfMonth})?.dayOfMonth)).toEqual([
    31,
    null,
    null,
    29,
  ]);
});

test('a closed appeal isn’t listed', () => {
  const appeals = ['CLOSED', 'OPEN'].map(status => ({id: status, title: 'Roof', status}));
  expect(readMemberAppeals({appeals}).appeals.map(({id}) => id)).toEqual(['OPEN']);
});

test.each([
  [' https://a.example/r/1 ', 'https://a.example/r/1'],
  ['https://a.example/r 1', null],
  ['javascript:alert(1)', null],
  ['a.example/r', null],
])('the receipt at "%s" opens %s', (address, opened) => expect(openableUrl(address)).toBe(opened));

test('after a request to stop it, a monthly gift is cancelled unless the answer gives another status', () => {
  const gift = readRecurring({id: 'm', appealTitle: 'Roof', amountKes: 200, dayOfMonth: 5})!;
  expect(stoppedGift(gift, {})).toEqual({...gift, status: 'CANCELLED'});
  expect(stoppedGift(gift, {id: 'm', status: 'paused'})).toEqual({...gift, status: 'PAUSED'});
});
