import {Linking} from 'react-native';
import {AsyncStorage} from '../../platform/AsyncStorage';
import {apiClient} from '../api/apiClient';
import {APP_VERSION_CODE} from '../build/config';
import {appUpdatesItself} from '../build/distribution';
import {appPackageName, isBrandedBuild} from '../organisation/brand';
import {asRecord} from '../readers';
import {readUpdateInfo, type UpdateInfo} from './updateInfo';

const LAST_CHECK_KEY = 'quillmere.updateCheck';
const DISMISSED_KEY = 'quillmere.updateDismissed';

/** Asks the server for a newer build. Returns null if this build doesn't update itself or the check failed. */
export async function checkForUpdate({force = false} = {}): Promise<UpdateInfo | null> {
  if (!appUpdatesItself()) return null;
  if (force) await AsyncStorage.removeItem(DISMISSED_KEY).catch(() => {});
  try {
    const result = readUpdateInfo(await askServer());
    await AsyncStorage.setItem(LAST_CHECK_KEY, JSON.stringify({result, checkedAt: Date.now()})).catch(
      () => {},
    );
    return result;
  } catch {
    return null;
  }
}

function askServer() {
  const packageName = appPackageName();
  if (!isBrandedBuild() || !packageName) return apiClient.checkAppUpdate('ANDROID', APP_VERSION_CODE);
  const query = new URLSearchParams({
    platform: 'ANDROID',
    versionCode: String(APP_VERSION_CODE),
    channel: 'STABLE',
    package: packageName,
  });
  return apiClient.call('GET', `/public/app/update-check?${query}`);
}

export async function getCachedUpdate(): Promise<{result: UpdateInfo; checkedAt: number} | null> {
  const {result, checkedAt} = asRecord(await AsyncStorage.getItem(LAST_CHECK_KEY));
  return result ? {result: readUpdateInfo(result), checkedAt: Math.trunc(Number(checkedAt)) || 0} : null;
}

export async function getDismissedVersion(): Promise<number | null> {
  const code = Number.parseInt((await AsyncStorage.getItem(DISMISSED_KEY)) ?? '', 10);
  return Number.isNaN(code) ? null : code;
}

export async function dismissVersion(code: number | null): Promise<void> {
  if (Number.isInteger(code)) await AsyncStorage.setItem(DISMISSED_KEY, String(code)).catch(() => {});
}

/** Opens the address of the download, which the phone then loads itself. Returns whether it could be opened. */
export async function openDownload(url: string | null): Promise<boolean> {
  if (!url) return false;
  try {
    await Linking.openURL(url);
    return true;
  } catch {
    return false;
  }
}
