import {toE164} from '../core/phoneNumber';

type Phone = string | null | undefined;

/** Returns a Kenyan mobile number in M-Pesa's form, 254 and nine digits, or null for anything else. */
export const normaliseKenyanPhone = (typed: Phone): string | null =>
  /^\+(254[17]\d{8})$/.exec(toE164(typed) ?? '')?.[1] ?? null;

const splitNumber = (number: Phone) => /^254(\d{3})(\d{3})(\d{3})$/.exec(number ?? '');

/** Returns a number as members write it: 0712 345 678. */
export function localPhone(number: Phone): string {
  const parts = splitNumber(number);
  return parts ? `0${parts[1]} ${parts[2]} ${parts[3]}` : '';
}

/** Returns just enough of a number to recognise it: 07•• ••• 678. */
export function maskPhone(number: Phone): string {
  const parts = splitNumber(number);
  return parts ? `0${parts[1]![0]}•• ••• ${parts[3]}` : '';
}
