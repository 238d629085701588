import type {Plugin} from 'vite';

/**
 * Reads the settings of a build, and stops it if one would fail only on members' phones. `docs/hosting.md` describes
 * them all.
 */
export const buildSettings: Plugin = {
  name: 'build-settings',
  apply: 'build',
  config() {
    // Windows' `set VITE_BUILD_NUMBER=2301 && npm run build` leaves a blank after the number.
    for (const [name, value] of Object.entries(process.env)) {
      if (name.startsWith('VITE_') && value) process.env[name] = value.trim();
    }
  },
  configResolved({env}) {
    const {VITE_BUILD_NUMBER: number, VITE_PUSH_SERVICE: push, VITE_WEB_ADDRESS: site} = env;
    // 1.0.2 would count as 1. Once the API server requires a newer build, nobody could vote.
    if (number && !/^\d+$/.test(number)) {
      throw new Error(`VITE_BUILD_NUMBER "${number}" isn't a whole number.`);
    }
    if (push && !isJson(push)) {
      throw new Error('VITE_PUSH_SERVICE must be JSON, with quotes around its names too.');
    }
    if (site?.includes('://')) throw new Error(`VITE_WEB_ADDRESS "${site}" goes without its https://.`);
  },
};

function isJson(text: string) {
  try {
    JSON.parse(text);
    return true;
  } catch {
    return false;
  }
}
