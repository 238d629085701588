import {Platform} from 'react-native';
import {appVersion} from '../../platform/appVersion';

// The settings of an organisation's build; see `docs/hosting.md`. Write each `import.meta.env` setting in full: the
// bundler would otherwise copy all settings in here, and a new build number alone would make every phone download
// this file again.
const origin = globalThis.location?.origin ?? '';
const address = (value: string | undefined, practicePath: string) =>
  (value || origin + practicePath).replace(/\/+$/, '');

export const API_BASE_URL = address(import.meta.env.VITE_API_BASE_URL, '/api');
export const ML_BASE_URL = address(import.meta.env.VITE_ML_BASE_URL, '/ml');

/**
 * The origin of the admin website. The app shows that website's command centre in a frame. With the practice server, the
 * origin is "admin.localhost", which browsers resolve to this computer; on another host, it is the app's own.
 */
export const ADMIN_BASE_URL = new URL(
  import.meta.env.VITE_ADMIN_BASE_URL ||
    origin.replace('//localhost', '//admin.localhost') ||
    'http://localhost',
).origin;

/** The web site to which members are sent, as they would type it; `docs/hosting.md` lists its pages. */
export const WEB_ADDRESS: string = import.meta.env.VITE_WEB_ADDRESS || 'quillmere.example';

/** The address that members are given for getting the app. */
export const DOWNLOAD_ADDRESS = `${WEB_ADDRESS.replace(/\/+$/, '')}/app`;

/** The authority to which members can complain about how their data is used. */
export const REGULATOR = {
  name: import.meta.env.VITE_REGULATOR_NAME || 'ODPC',
  webAddress: import.meta.env.VITE_REGULATOR_WEB_ADDRESS || 'odpc.go.ke',
};

export const APP_VERSION = appVersion.name;
export const USER_AGENT = `Quillmere-Mobile/${APP_VERSION}`;
export const userAgentHeader = () => `${USER_AGENT} (android ${Platform.Version})`;

/** 2.3.1 becomes 2301. If the installed package has a build number, that is used instead. */
function versionCodeOf(versionName: string, buildNumber?: string) {
  const installed = Number.parseInt(buildNumber ?? '', 10);
  if (installed > 0) return installed;
  const [major = 0, minor = 0, patch = 0] = (versionName.split('-')[0] ?? '')
    .split('.')
    .map(part => Number.parseInt(part, 10) || 0);
  return major * 1000 + minor * 100 + patch;
}

export const APP_VERSION_CODE = versionCodeOf(APP_VERSION, appVersion.buildNumber);
