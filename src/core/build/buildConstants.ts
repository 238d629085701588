import {NativeModules} from 'react-native';

/** Returns a fact about this build from the device module, or undefined if it has none. */
export function buildConstant(name: 'distribution' | 'orgSlug' | 'packageName'): unknown {
  try {
    const device = NativeModules.QMDeviceModule;
    return device?.getConstants?.()?.[name] ?? device?.[name];
  } catch {
    return undefined;
  }
}
