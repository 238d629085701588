import {NativeModules} from 'react-native';

/** A fact about this build, as the device module tells it; undefined where it tells none. */
export function buildConstant(name: 'distribution' | 'orgSlug' | 'packageName'): unknown {
  try {
    const device = NativeModules.QMDeviceModule;
    return device?.getConstants?.()?.[name] ?? device?.[name];
  } catch {
    return undefined;
  }
}
