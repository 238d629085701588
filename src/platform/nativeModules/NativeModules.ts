import {NativeModules as packageModules} from 'react-native-web';
import {loadedOnce} from '../workerCalls';
import {QMDeviceModule} from './QMDeviceModule';
import {QMSecureStoreModule} from './QMSecureStoreModule';

type Operations = Record<string, (...given: never[]) => Promise<unknown>>;

/** Returns a module whose code is loaded at the first call. Its operations are there from the start, as on a phone. */
function lazyModule<Module extends Operations>(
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
  ...packageModules,
  QMDeviceModule,
  QMSecureStoreModule,
  QMAppKeyModule: lazyModule(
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
  QMBiometricModule: lazyModule(
    () => import('./QMBiometricModule').then(loaded => loaded.QMBiometricModule),
    ['createKeys', 'signWithBiometric', 'deleteKeys', 'keysExist', 'openFingerprintEnrollment'],
  ),
  QMChipModule: lazyModule(
    () => import('./QMChipModule').then(loaded => loaded.QMChipModule),
    ['sha1', 'des3Encrypt', 'des3Decrypt', 'des3Mac', 'randomBytes'],
  ),
  QMVisionModule: lazyModule(
    () => import('../vision/QMVisionModule').then(loaded => loaded.QMVisionModule),
    [
      'detectFaces',
      'prepareFaces',
      'recognizeText',
      'prepareToRead',
      'countTextLines',
      'preloadLineCounter',
      'startLineCounter',
      'prepareToResize',
      'resizeJpeg',
      'deleteCacheFile',
    ],
  ),
};
