import {NativeModules as ofPackages} from 'react-native-web';
import {loadedOnce} from '../workerCalls';
import {QMDeviceModule} from './QMDeviceModule';
import {QMSecureStoreModule} from './QMSecureStoreModule';

type Operations = Record<string, (...given: never[]) => Promise<unknown>>;

/** Returns a module whose code is loaded at the first call. Its operations are there from the start, as on a phone. */
function whenCalled<Module extends Operations>(
  load: () => Promise<Module>,
  names: (keyof Module & string)[],
) {
  // Importing the module at every call would take longer than many of the calls.
  const loaded = loadedOnce(load);
  const call =
    (name: keyof Module) =>
    async (...given: never[]) =>
      (await loaded())[name]!(...given);
  return Object.fromEntries(names.map(name => [name, call(name)])) as Module;
}

/** The app's own modules, each under the name that it has on a phone. */
export const NativeModules = {
  ...ofPackages,
  QMDeviceModule,
  QMSecureStoreModule,
  QMAppKeyModule: whenCalled(
    () => import('./QMAppKeyModule').then(loaded => loaded.QMAppKeyModule),
    [
      'generateKey',
      'sign',
      'getKeyStatus',
      'generateStationKey',
      'getStationKeyStatus',
      'deleteStationKey',
      'sha256Hex',
      'sha256File',
    ],
  ),
  QMBiometricModule: whenCalled(
    () => import('./QMBiometricModule').then(loaded => loaded.QMBiometricModule),
    ['createKeys', 'signWithBiometric', 'deleteKeys', 'keysExist', 'openFingerprintEnrollment'],
  ),
  QMChipModule: whenCalled(
    () => import('./QMChipModule').then(loaded => loaded.QMChipModule),
    ['sha1', 'des3Encrypt', 'des3Decrypt', 'des3Mac', 'randomBytes'],
  ),
  QMVisionModule: whenCalled(
    () => import('../vision/QMVisionModule').then(loaded => loaded.QMVisionModule),
    ['detectFaces', 'prepareFaces', 'recognizeText', 'prepareToRead', 'resizeJpeg', 'deleteCacheFile'],
  ),
};
