import {toBase64} from '../base64.ts';

/**
 * Returns a file's checksum. It's short, because every phone loads the list of them with each release, but no two files
 * have the same by accident.
 */
export const checksumOf = async (bytes: BufferSource) =>
  toBase64((await crypto.subtle.digest('SHA-256', bytes)).slice(0, 12));
