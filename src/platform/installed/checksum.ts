import {toBase64} from '../base64.ts';

/** Short, since every phone loads the whole list of them with each release. No accident makes two alike. */
export const checksumOf = async (bytes: BufferSource) =>
  toBase64((await crypto.subtle.digest('SHA-256', bytes)).slice(0, 12));
