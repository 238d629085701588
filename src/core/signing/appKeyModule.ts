import {NativeModules} from 'react-native';

interface GeneratedKey {
  alias: string;
  /** Tells the server what holds the key; passed on unchanged. */
  chain: unknown;
}

interface KeyStatus {
  exists: boolean;
  alias?: string | null;
}

/** The phone's own store of keys, which signs with them and never gives them out. */
export interface AppKeyModule {
  generateKey(challenge: string): Promise<GeneratedKey>;
  /** Fails with the code "no_key" when the key is gone. */
  sign(alias: string, payloadBase64: string): Promise<string>;
  getKeyStatus(): Promise<KeyStatus>;
  sha256Hex(text: string): Promise<string>;
  sha256File(uri: string): Promise<string>;
}

export interface StationKeyModule extends AppKeyModule {
  generateStationKey(challenge: string): Promise<GeneratedKey>;
  getStationKeyStatus(): Promise<KeyStatus>;
  deleteStationKey(): Promise<void>;
}

export function appKeyModule(): AppKeyModule | null {
  const native = NativeModules.QMAppKeyModule;
  return native?.generateKey && native.sign ? native : null;
}

/** The key store, when it can also keep the key of a polling station's tablet. */
export function stationNative(): StationKeyModule | null {
  const native = appKeyModule() as Partial<StationKeyModule> | null;
  return native?.generateStationKey && native.getStationKeyStatus && native.deleteStationKey
    ? (native as StationKeyModule)
    : null;
}
