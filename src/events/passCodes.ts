/** The start of the text in a pass's QR code, before the payload. */
export const PASS_PREFIX = 'QMEV1.';
const MAX_TOKEN_LENGTH = 200;
const PAYLOAD_BYTES = 39;
const PAYLOAD_VERSION = 1;

const BASE64URL = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_';

/** Returns the decoded bytes, or null if the text isn't base64url. Leftover bits at the end are dropped. */
export function base64urlBytes(text: string): number[] | null {
  const bytes: number[] = [];
  let bits = 0;
  let bitCount = 0;
  for (const character of text) {
    const value = BASE64URL.indexOf(character);
    if (value < 0) return null;
    bits = ((bits << 6) | value) & 0xffff;
    bitCount += 6;
    if (bitCount < 8) continue;
    bitCount -= 8;
    bytes.push((bits >> bitCount) & 0xff);
  }
  return bytes;
}

function decodePass(value: string | null | undefined) {
  const token = (value ?? '').trim();
  if (!token.startsWith(PASS_PREFIX) || token.length > MAX_TOKEN_LENGTH) return null;
  const payload = base64urlBytes(token.slice(PASS_PREFIX.length));
  return payload?.length === PAYLOAD_BYTES && payload[0] === PAYLOAD_VERSION ? {token, payload} : null;
}

/** Returns the token of a scanned pass. Only the server can tell whether the pass is valid. */
export const tokenFromScan = (value: string | null | undefined) => decodePass(value)?.token ?? null;

export function delegateIdOf(token: string | null | undefined) {
  const pass = decodePass(token);
  if (!pass) return null;
  const hex = pass.payload.slice(1, 17).map(byte => byte.toString(16).padStart(2, '0'));
  return hex.join('').replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-');
}

/** The code below the QR code, which can be read out and typed. No I, L, O or U: they are mistaken for others. */
const DOOR_CODE = /^([0-9A-HJKMNP-TV-Z]{4})([0-9A-HJKMNP-TV-Z]{4})$/;

/** Returns a typed door code as it's printed on the pass, or null if it can't be a door code. */
export function normaliseDoorCode(text: string | null | undefined) {
  const symbols = (text ?? '')
    .toUpperCase()
    .replace(/[^0-9A-Z]/g, '')
    .replace(/O/g, '0')
    .replace(/[IL]/g, '1');
  const [, firstHalf, secondHalf] = DOOR_CODE.exec(symbols) ?? [];
  return firstHalf ? `${firstHalf}-${secondHalf}` : null;
}
