/** What a pass's QR code holds before the payload. */
export const PASS_PREFIX = 'QMEV1.';
const LONGEST_TOKEN = 200;
const PAYLOAD_BYTES = 39;
const FORMAT = 1;

const BASE64URL = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_';

/** Returns the decoded bytes, or null if there is any other character. Leftover bits at the end are dropped. */
export function base64urlBytes(text: string): number[] | null {
  const bytes: number[] = [];
  let bits = 0;
  let waiting = 0;
  for (const character of text) {
    const value = BASE64URL.indexOf(character);
    if (value < 0) return null;
    bits = ((bits << 6) | value) & 0xffff;
    waiting += 6;
    if (waiting < 8) continue;
    waiting -= 8;
    bytes.push((bits >> waiting) & 0xff);
  }
  return bytes;
}

function readPass(value: string | null | undefined) {
  const token = (value ?? '').trim();
  if (!token.startsWith(PASS_PREFIX) || token.length > LONGEST_TOKEN) return null;
  const payload = base64urlBytes(token.slice(PASS_PREFIX.length));
  return payload?.length === PAYLOAD_BYTES && payload[0] === FORMAT ? {token, payload} : null;
}

/** Returns the token of a scanned pass. Only the server can say whether the pass is good. */
export const passFromScan = (value: string | null | undefined) => readPass(value)?.token ?? null;

export function delegateIdOf(token: string | null | undefined) {
  const pass = readPass(token);
  if (!pass) return null;
  const hex = pass.payload.slice(1, 17).map(byte => byte.toString(16).padStart(2, '0'));
  return hex.join('').replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-');
}

/** Shown beside the QR code, to be read out and typed. No I, L, O or U, which are mistaken for others. */
const DOOR_CODE = /^([0-9A-HJKMNP-TV-Z]{4})([0-9A-HJKMNP-TV-Z]{4})$/;

/** Returns the code in its written form, or null if it can't be one. */
export function normaliseDoorCode(text: string | null | undefined) {
  const symbols = (text ?? '')
    .toUpperCase()
    .replace(/[^0-9A-Z]/g, '')
    .replace(/O/g, '0')
    .replace(/[IL]/g, '1');
  const [, one, other] = DOOR_CODE.exec(symbols) ?? [];
  return one ? `${one}-${other}` : null;
}
