import {NativeModules} from 'react-native';

interface GeneratedKey {
  alias: string;
  /** Shows the server where the key is held. Passed on unchanged. */
  chain: unknown;
}

interface KeyStatus {
  exists: boolean;
  alias?: string | null;
}

/** The phone's key store, which signs with its keys and never gives them out. */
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

/** Returns the key store if it can also hold the key of a polling station's tablet, and null otherwise. */
export function stationKeyModule(): StationKeyModule | null {
  const native = appKeyModule() as Partial<StationKeyModule> | null;
  return native?.generateStationKey && native.getStationKeyStatus && native.deleteStationKey
    ? (native as StationKeyModule)
    : null;
}
