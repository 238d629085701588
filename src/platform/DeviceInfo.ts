import {appVersion} from './appVersion';

interface Hints {
  platformVersion?: string;
  model?: string;
}
type HintingNavigator = Navigator & {
  userAgentData?: {getHighEntropyValues: (names: (keyof Hints)[]) => Promise<Hints>};
};

const UNKNOWN = 'unknown';

let request: Promise<Hints> | null = null;

/** Returns the browser's client hints. Browsers without them still name Android's version in their user agent. */
function hints(): Promise<Hints> {
  request ??=
    (navigator as HintingNavigator).userAgentData?.getHighEntropyValues(['platformVersion', 'model']) ??
    Promise.resolve({platformVersion: /Android ([\d.]+)/.exec(navigator.userAgent)?.[1]});
  return request;
}

/** Facts about the phone and the installed app; "unknown" where the browser doesn't tell them. */
export const DeviceInfo = {
  getSystemVersion: async () => (await hints()).platformVersion || UNKNOWN,
  getModel: async () => (await hints()).model || UNKNOWN,
  getManufacturer: async () => UNKNOWN,
  getBrand: () => UNKNOWN,
  getVersion: () => appVersion.name,
  getBuildNumber: () => appVersion.buildNumber || UNKNOWN,
};
