import {AsyncStorage} from './AsyncStorage';
import {fromBase64, toBase64} from './base64';

const CREDENTIAL = 'quillmere.screenLock';

/** There is no lock, or the browser can't use it. */
const NOT_THERE = ['NotSupportedError', 'ConstraintError'];
/** On some Android phones whatever keeps the keys fails at each try: in Chrome's word, and in Firefox's. */
const KEEPER_FAILS = ['NotReadableError', 'UnknownError'];

const randomBytes = (length: number) => crypto.getRandomValues(new Uint8Array(length));

/**
 * Browsers give keys only to pages whose address has a name. At a bare number, as in a network without names, they'd
 * refuse each time, and nobody would come past the question.
 */
export const hasNamedAddress = (hostname: string) => !/^[\d.]+$|:/.test(hostname);

/**
 * The phone's own question for fingerprint, face, pattern or PIN. A browser asks it only to use a key of its own, so
 * one is made for nothing but that; what it signs goes nowhere.
 */
export const ScreenLock = {
  /** Whether this phone has a lock that the browser can ask for. */
  async isThere(): Promise<boolean> {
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
   * Gives whether the member has unlocked; a cancelled question is a no. Null where the browser says only now that there
   * is no lock, or none that it can use.
   */
  async confirm(hasFailed = false): Promise<boolean | null> {
    const known = await AsyncStorage.getItem(CREDENTIAL).catch(() => null);
    try {
      if (known) await askForKey(known);
      else await AsyncStorage.setItem(CREDENTIAL, await makeKey()).catch(() => {});
      return true;
    } catch (error) {
      // The phone doesn't say whether the member cancelled or has deleted the key. The next try makes a new one.
      await AsyncStorage.removeItem(CREDENTIAL).catch(() => {});
      const reason = error instanceof DOMException ? error.name : '';
      if (reason === 'NotAllowedError') return false;
      if (NOT_THERE.includes(reason)) return null;
      if (!KEEPER_FAILS.includes(reason)) throw error;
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
