import '../texts/newPin';
import type {TextKey, Translate} from '../../i18n';

/** How many numbers a PIN has. It is kept as text, because zeros at its start count. */
export const PIN_MIN = 4;
export const PIN_MAX = 6;

/** What the PIN must not be made of, if it is known. */
export interface PinContext {
  dateOfBirth?: string | null;
  phone?: string | null;
}

export const WEAK_PIN_KEYS = {
  format: 'pin.weak.format',
  'same-digits': 'pin.weak.sameDigits',
  run: 'pin.weak.run',
  repeat: 'pin.weak.repeat',
  common: 'pin.weak.common',
  'birth-date': 'pin.weak.birthDate',
  phone: 'pin.weak.phone',
} as const satisfies Record<string, TextKey>;

export type WeakPinReason = keyof typeof WEAK_PIN_KEYS;

const COMMON_PINS = new Set(
  (
    '1212 1122 2580 0852 1004 2000 6969 4545 1313 2468 1357 9999 ' +
    '121212 112233 123123 696969 159753 147258 102030 131313 789456 456789'
  ).split(' '),
);

export const pinComplete = (pin: string) => /^\d{4,6}$/.test(pin);

export const cleanPin = (text: string | null | undefined) =>
  (text ?? '').replace(/\D/g, '').slice(0, PIN_MAX);

/** True if each digit is the one before plus `step`. After 9 comes 0. */
const hasStep = (step: number, pin: string) =>
  [...pin].every((digit, at) => at === 0 || Number(digit) === (Number(pin[at - 1]) + step + 10) % 10);

const isRepeatedPattern = (pin: string) => /^(\d+)\1$/.test(pin) || /^(\d\d)\1\1$/.test(pin);

function isFromBirthDate(pin: string, dateOfBirth: string) {
  const [, year = '', month, day] = /^(\d{4})-(\d\d)-(\d\d)/.exec(dateOfBirth) ?? [];
  if (!year) return false;
  const shortYear = year.slice(2);
  return (
    [year, `${day}${month}`, `${month}${day}`].includes(pin) ||
    [`${day}${month}${shortYear}`, `${month}${day}${shortYear}`, `${shortYear}${month}${day}`].includes(
      pin,
    ) ||
    (pin.length > PIN_MIN && (pin.startsWith(year) || pin.endsWith(year)))
  );
}

/** Returns the first reason why a PIN may not be used, or null. */
export function weakPinReason(
  pin: string | null | undefined,
  {dateOfBirth, phone}: PinContext = {},
): WeakPinReason | null {
  if (!pin || !pinComplete(pin)) return 'format';
  if (hasStep(0, pin)) return 'same-digits';
  if (hasStep(1, pin) || hasStep(-1, pin)) return 'run';
  if (isRepeatedPattern(pin)) return 'repeat';
  if (COMMON_PINS.has(pin)) return 'common';
  if (isFromBirthDate(pin, dateOfBirth ?? '')) return 'birth-date';
  if ((phone ?? '').replace(/\D/g, '').endsWith(pin)) return 'phone';
  return null;
}

export function pinProblemText(t: Translate, pin: string, context?: PinContext) {
  const reason = weakPinReason(pin, context);
  return reason && t(WEAK_PIN_KEYS[reason]);
}
