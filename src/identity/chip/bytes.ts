export type Bytes = number[];

/** Each character's code as one byte. */
export const stringToBytes = (text: string): Bytes => [...text].map(letter => letter.charCodeAt(0));

/** Each byte as one character. */
export const bytesToString = (bytes: Bytes) => bytes.map(byte => String.fromCharCode(byte)).join('');

export const bytesToBase64 = (bytes: Bytes) => btoa(bytesToString(bytes));

export const sameBytes = (one: Bytes, other: Bytes) =>
  one.length === other.length && one.every((byte, index) => byte === other[index]);

/** True if the card's response ends with 90 00, which means success. */
export const isSuccess = (answer: Bytes) => answer.at(-2) === 0x90 && answer.at(-1) === 0x00;
