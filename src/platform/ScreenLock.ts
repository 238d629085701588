import {AsyncStorage} from './AsyncStorage';
import {fromBase64, toBase64} from './base64';

const CREDENTIAL = 'quillmere.screenLock';

/** Errors that mean: there is no screen lock, or the browser can't use it. */
const NO_LOCK = ['NotSupportedError', 'ConstraintError'];
/** Errors of Chrome and Firefox on some Android phones, whose key store fails at each attempt. */
const KEY_STORE_FAILS = ['NotReadableError', 'UnknownError'];

const randomBytes = (length: number) => crypto.getRandomValues(new Uint8Array(length));

/**
 * True when the page's address has a name. At a bare IP address, browsers always refuse to make a key, and nobody would
 * get past the screen lock.
 */
export const hasNamedAddress = (hostname: string) => !/^[\d.]+$|:/.test(hostname);

/**
 * Asks for the phone's screen lock: fingerprint, face, pattern or PIN. Browsers do this only to use a key (WebAuthn),
 * so one is made just for it, and what it signs is thrown away.
 */
export const ScreenLock = {
  /** Whether this phone has a lock that the browser can ask for. */
  async isAvailable(): Promise<boolean> {
    try {
      return (
        hasNamedAddress(location.hostname) &&
        (await PublicKeyCredential.isUserVerifyingPlatformAuthenticatorAvailable())
      );
    } catch {
      return false;
    }
  },

  /**
   * Returns whether the member has unlocked the phone; false if she cancelled. Null when the browser tells only now
   * that there is no lock, or none that it can use.
   */
  async confirm(hasFailed = false): Promise<boolean | null> {
    const keyId = await AsyncStorage.getItem(CREDENTIAL).catch(() => null);
    try {
      if (keyId) await askForKey(keyId);
      else await AsyncStorage.setItem(CREDENTIAL, await makeKey()).catch(() => {});
      return true;
    } catch (error) {
      // The phone doesn't say whether the member cancelled or has deleted the key, so the next attempt makes a new one.
      await AsyncStorage.removeItem(CREDENTIAL).catch(() => {});
      const reason = error instanceof DOMException ? error.name : '';
      if (reason === 'NotAllowedError') return false;
      if (NO_LOCK.includes(reason)) return null;
      if (!KEY_STORE_FAILS.includes(reason)) throw error;
      return hasFailed ? null : ScreenLock.confirm(true);
    }
  },
};

const askForKey = (id: string) =>
  navigator.credentials.get({
    publicKey: {
      challenge: randomBytes(32),
      allowCredentials: [{type: 'public-key', id: fromBase64(id), transports: ['internal']}],
      userVerification: 'required',
    },
  });

async function makeKey(): Promise<string> {
  const made = await navigator.credentials.create({
    publicKey: {
      challenge: randomBytes(32),
      rp: {name: 'Quillmere'},
      user: {id: randomBytes(16), name: 'Quillmere', displayName: 'Quillmere'},
      pubKeyCredParams: [
        {type: 'public-key', alg: -7},
        {type: 'public-key', alg: -257},
      ],
      authenticatorSelection: {
        authenticatorAttachment: 'platform',
        residentKey: 'discouraged',
        userVerification: 'required',
      },
    },
  });
  return toBase64((made as PublicKeyCredential).rawId);
}
