import {NativeModules} from 'react-native';
import {signedInMemberId} from '../../core/session/signedInMemberId';
import {AsyncStorage} from '../../platform/AsyncStorage';
import type {BiometricSignature, QMBiometricModule} from '../../platform/nativeModules/QMBiometricModule';

/** Where the phone stores which member its key belongs to. Another member may have set up hers on the same phone. */
const OWNER_STORAGE_KEY = 'quillmere.fingerprint.owner';

export const biometricModule = (): typeof QMBiometricModule | undefined => NativeModules.QMBiometricModule;

/** Returns whether this phone holds the signed-in member's own key. */
export async function holdsKey(): Promise<boolean> {
  const native = biometricModule();
  if (!native?.keysExist) return false;
  const owner = await AsyncStorage.getItem(OWNER_STORAGE_KEY).catch(() => null);
  return owner === signedInMemberId() && (await native.keysExist()).keysExist;
}

export const storeKeyOwner = () =>
  AsyncStorage.setItem(OWNER_STORAGE_KEY, signedInMemberId() ?? '').catch(() => {});
/** Call this before a new key is made: the new key belongs to nobody until the server has confirmed it. */
export const deleteKeyOwner = () => AsyncStorage.removeItem(OWNER_STORAGE_KEY).catch(() => {});

/** Asks for a touch and returns the signature. If the prompt ends with an error, `success` is false. */
export const signWithTouch = (text: string, prompt: string): Promise<BiometricSignature> =>
  biometricModule()!
    .signWithBiometric(text, prompt)
    .catch((error: unknown) => ({success: false, error: error instanceof Error ? error.message : undefined}));
