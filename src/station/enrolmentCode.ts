/** Without I, L, O, 0 and 1, which are easily mistaken for each other. */
export const CODE_ALPHABET = 'ABCDEFGHJKMNPQRSTUVWXYZ23456789';
export const CODE_LENGTH = 8;
/** The start of the text in a station's QR code, before the code itself. */
export const QR_PREFIX = 'QMSTATION:';

const isCodeCharacter = (character: string) => CODE_ALPHABET.includes(character);

/** Returns the code as the server knows it, or null. */
export function normaliseCode(text: unknown): string | null {
  if (typeof text !== 'string') return null;
  const typed = text.trim().toUpperCase();
  const code = (typed.startsWith(QR_PREFIX) ? typed.slice(QR_PREFIX.length) : typed).replace(/[\s-]/g, '');
  return code.length === CODE_LENGTH && [...code].every(isCodeCharacter) ? code : null;
}

/** Returns the code from a station's QR code. Any other QR code gives null, even one with just the code. */
export const codeFromScan = (value: string | null | undefined) =>
  value?.trim().toUpperCase().startsWith(QR_PREFIX) ? normaliseCode(value) : null;

/** Returns what the field shows after each keystroke: without characters that no code has. */
export function codeInput(typed: string) {
  const code = [...typed.toUpperCase().replace(QR_PREFIX, '')]
    .filter(isCodeCharacter)
    .slice(0, CODE_LENGTH)
    .join('');
  return code.length > 4 ? `${code.slice(0, 4)}-${code.slice(4)}` : code;
}
