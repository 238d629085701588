import {Platform} from 'react-native';
import {appVersion} from '../../platform/appVersion';

// What a real organisation sets when it builds; see `docs/hosting.md`. Each setting is named in full: taken as a whole,
// all would be copied in here, and a new build number alone would change a script that every phone has to load again.
const origin = globalThis.location?.origin ?? '';
const address = (value: string | undefined, practicePath: string) =>
  (value || origin + practicePath).replace(/\/+$/, '');

export const API_BASE_URL = address(import.meta.env.VITE_API_BASE_URL, '/api');
export const ML_BASE_URL = address(import.meta.env.VITE_ML_BASE_URL, '/ml');

/**
 * The admin web site, as a bare origin: its messages are known by that. While practising it stands on one of its
 * own where the browser finds one, as it does for names under "localhost".
 */
export const ADMIN_BASE_URL = new URL(
  import.meta.env.VITE_ADMIN_BASE_URL ||
    origin.replace('//localhost', '//admin.localhost') ||
    'http://localhost',
).origin;

/** The web site to which members are sent, as they would type it; `docs/hosting.md` lists its pages. */
export const WEB_ADDRESS: string = import.meta.env.VITE_WEB_ADDRESS || 'quillmere.example';

/** Where members read that they get the app. */
export const DOWNLOAD_ADDRESS = `${WEB_ADDRESS.replace(/\/+$/, '')}/app`;

/** To whom members can complain about how their data is used. */
export const REGULATOR = {
  name: import.meta.env.VITE_REGULATOR_NAME || 'ODPC',
  webAddress: import.meta.env.VITE_REGULATOR_WEB_ADDRESS || 'odpc.go.ke',
};

export const APP_VERSION = appVersion.name;
export const USER_AGENT = `Quillmere-Mobile/${APP_VERSION}`;
export const userAgentHeader = () => `${USER_AGENT} (android ${Platform.Version})`;

/** 2.3.1 is 2301. The installed package's own build number, where there is one, comes before it. */
function versionCodeOf(versionName: string, buildNumber?: string) {
  const installed = Number.parseInt(buildNumber ?? '', 10);
  if (installed > 0) return installed;
  const [major = 0, minor = 0, patch = 0] = (versionName.split('-')[0] ?? '')
    .split('.')
    .map(part => Number.parseInt(part, 10) || 0);
  return major * 1000 + minor * 100 + patch;
}

export const APP_VERSION_CODE = versionCodeOf(APP_VERSION, appVersion.buildNumber);
