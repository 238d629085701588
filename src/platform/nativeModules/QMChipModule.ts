import des from 'des.js';

/**
 * The ciphers of ID cards' chips, from ICAO 9303. They are too old for the browser's own cryptography. Bytes are passed
 * as lists of numbers.
 */
type Bytes = number[];

const ZEROS = [0, 0, 0, 0, 0, 0, 0, 0];
const DES_CBC = des.CBC.instantiate(des.DES);
const TRIPLE_DES_CBC = des.CBC.instantiate(des.EDE);

function run(kind: typeof DES_CBC, type: 'encrypt' | 'decrypt', key: Bytes, data: Bytes): Bytes {
  const cipher = kind.create({type, key, iv: ZEROS, padding: false});
  return [...cipher.update(data), ...cipher.final()];
}

/** Triple DES needs three keys, but a card has two, so the first is used twice. */
const threeKeys = (key: Bytes) => [...key, ...key.slice(0, 8)];

/** Padding method 2 of ISO/IEC 9797-1. */
function padded(data: Bytes): Bytes {
  const marked = [...data, 0x80];
  while (marked.length % 8 !== 0) marked.push(0);
  return marked;
}

export const QMChipModule = {
  sha1: async (data: Bytes): Promise<Bytes> => [
    ...new Uint8Array(await crypto.subtle.digest('SHA-1', Uint8Array.from(data))),
  ],
  des3Encrypt: async (key: Bytes, data: Bytes) => run(TRIPLE_DES_CBC, 'encrypt', threeKeys(key), data),
  des3Decrypt: async (key: Bytes, data: Bytes) => run(TRIPLE_DES_CBC, 'decrypt', threeKeys(key), data),

  /** The retail MAC: simple DES over all the data, and triple DES at the end. It pads the data itself. */
  async des3Mac(key: Bytes, data: Bytes): Promise<Bytes> {
    const [first, second] = [key.slice(0, 8), key.slice(8, 16)];
    const last = run(DES_CBC, 'encrypt', first, padded(data)).slice(-8);
    const opened = run(DES_CBC, 'decrypt', second, last);
    return run(DES_CBC, 'encrypt', first, opened);
  },

  randomBytes: async (count: number): Promise<Bytes> => [...crypto.getRandomValues(new Uint8Array(count))],
};
