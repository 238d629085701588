/** M-Pesa's form of a Kenyan mobile number, 254 and nine digits, or null for anything else. */
export function normaliseKenyanPhone(typed: unknown): string | null {
  if (typeof typed !== 'string') return null;
  const [, digits] = /^(?:\+?254|0)?([17]\d{8})$/.exec(typed.replace(/[\s().-]/g, '')) ?? [];
  return digits ? `254${digits}` : null;
}

const inParts = (number: unknown) =>
  typeof number === 'string' ? /^254(\d{3})(\d{3})(\d{3})$/.exec(number) : null;

/** As members write it: 0712 345 678. */
export function localPhone(number: unknown): string {
  const parts = inParts(number);
  return parts ? `0${parts[1]} ${parts[2]} ${parts[3]}` : '';
}

/** Enough of it to know it by, and no more: 07•• ••• 678. */
export function maskPhone(number: unknown): string {
  const parts = inParts(number);
  return parts ? `0${parts[1]![0]}•• ••• ${parts[3]}` : '';
}
