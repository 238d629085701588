import {expect, test, vi} from 'vitest';
import {useLangStore} from './language';
import {fmtKes, fmtNum, ordinal, shortKes} from './numbers';

test('thousands have a comma whatever the browser’s language, and anything but a number becomes a dash', () => {
  const written = Number.prototype.toLocaleString;
  vi.spyOn(Number.prototype, 'toLocaleString').mockImplementation(function (
    this: number,
    locale: unknown = 'de-DE',
    options?: Intl.NumberFormatOptions,
  ) {
    return written.call(this, locale as string, options);
  });
  expect((1204).toLocaleString()).toBe('1.204');
  expect([fmtNum(1204), fmtNum(0), fmtNum('1204'), fmtNum(Number.NaN)]).toEqual(['1,204', '0', '—', '—']);
  expect(fmtKes(1_234_567.5)).toBe('KES 1,234,568');
});

test.each([
  [9999, '9,999'],
  [10_049, '10K'],
  [10_050, '10.1K'],
  [99_950, '100K'],
  [999_500, '1000K'],
  [1_250_000, '1.3M'],
  [1_250_000_000, '1.3B'],
])('%d shillings are shortened to %s', (amount, text) => expect(shortKes(amount)).toBe(text));

test('an ordinal is "1st" in English and a plain number in Swahili', () => {
  const places = [1, 2, 3, 4, 11, 12, 13, 21, 22, 101, 111, 112];
  expect(places.map(ordinal).join(' ')).toBe('1st 2nd 3rd 4th 11th 12th 13th 21st 22nd 101st 111th 112th');
  useLangStore.getState().setLang('sw');
  expect(ordinal(21)).toBe('21');
  useLangStore.getState().setLang('en');
});
