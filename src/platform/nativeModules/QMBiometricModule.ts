import {del, get, set} from 'idb-keyval';
import {toBase64} from '../base64';
import {openStore} from '../openStore';
import {ScreenLock} from '../ScreenLock';

/**
 * A key that signs only after the phone's owner has touched the sensor. It can't be exported. The browser may ask for
 * her face or the phone's PIN instead, since no page can insist on the finger.
 *
 * The public key is SPKI in Base64. A signature is ECDSA over P-256 with SHA-256 of the text's UTF-8 bytes: r and s, 32
 * bytes each, together in Base64.
 */
const store = openStore('quillmere-fingerprint', 'keys');
const KEY = 'key';
/** The key made since the app started. It also signs if the phone can't store it. */
let newestKey: CryptoKey | undefined;
const ECDSA = {name: 'ECDSA', namedCurve: 'P-256', hash: 'SHA-256'};

/** Error codes of Android's biometric prompt. */
const CANCELLED_BY_USER = 10;
const NO_SENSOR = 12;

export interface BiometricSignature {
  success: boolean;
  signature?: string;
  error?: string;
  /** An error of the phone's own prompt. */
  errorCode?: number;
  /** The phone's fingerprints have changed since the key was made. */
  keyInvalidated?: boolean;
  notRecognized?: boolean;
}

export const QMBiometricModule = {
  /** Makes a key that replaces the one before. */
  async createKeys() {
    const {publicKey, privateKey} = await crypto.subtle.generateKey(ECDSA, false, ['sign', 'verify']);
    newestKey = privateKey;
    await set(KEY, privateKey, store).catch(() => {});
    return {publicKey: toBase64(await crypto.subtle.exportKey('spki', publicKey))};
  },

  /** The browser words its question itself, so the prompt's text isn't shown. */
  async signWithBiometric(text: string, _prompt: string): Promise<BiometricSignature> {
    const key = newestKey ?? (await get<CryptoKey>(KEY, store));
    if (!key) return {success: false, keyInvalidated: true};
    const isConfirmed = await ScreenLock.confirm();
    if (isConfirmed === null) return {success: false, errorCode: NO_SENSOR};
    if (!isConfirmed) return {success: false, errorCode: CANCELLED_BY_USER};
    const signature = await crypto.subtle.sign(ECDSA, key, new TextEncoder().encode(text));
    return {success: true, signature: toBase64(signature)};
  },

  deleteKeys: () => {
    newestKey = undefined;
    return del(KEY, store);
  },
  keysExist: async () => ({keysExist: (newestKey ?? (await get(KEY, store))) !== undefined}),

  openFingerprintEnrollment: () => Promise.reject(new Error('A browser cannot open the settings.')),
};
