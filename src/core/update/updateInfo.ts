import {fmtSize} from '../../i18n/numbers';
import {asRecord, strictText} from '../readers';

/** What the server says about a newer build. */
export interface UpdateInfo {
  updateAvailable: boolean;
  updateRequired: boolean;
  latestVersionName: string | null;
  latestVersionCode: number | null;
  downloadUrl: string | null;
  sha256: string | null;
  sizeBytes: number | null;
  releaseNotes: string | null;
  minSupportedVersionCode: number;
}

function wholeOrNull(value: unknown) {
  const number = typeof value === 'string' ? Number.parseInt(value, 10) : value;
  return typeof number === 'number' && Number.isFinite(number) ? Math.trunc(number) : null;
}

export function readUpdateInfo(answer: unknown): UpdateInfo {
  const info = asRecord(answer);
  return {
    updateAvailable: Boolean(info.updateAvailable),
    updateRequired: Boolean(info.updateRequired),
    latestVersionName: strictText(info.latestVersionName),
    latestVersionCode: wholeOrNull(info.latestVersionCode),
    downloadUrl: strictText(info.downloadUrl),
    sha256: strictText(info.sha256),
    sizeBytes: wholeOrNull(info.sizeBytes),
    releaseNotes: strictText(info.releaseNotes),
    minSupportedVersionCode: wholeOrNull(info.minSupportedVersionCode) ?? 0,
  };
}

/** Returns whether to show the update. A dismissed one stays hidden unless it is required. */
export function isOutstanding(update: UpdateInfo | null, dismissedCode: number | null, runningCode: number) {
  if (!update?.updateAvailable) return false;
  const {latestVersionCode, updateRequired} = update;
  if (latestVersionCode !== null && latestVersionCode <= runningCode) return false;
  return updateRequired || latestVersionCode === null || dismissedCode !== latestVersionCode;
}

export const formatSize = (bytes: number | null) => (bytes && bytes > 0 ? fmtSize(bytes) : '');

const NOTE_TAGS = ['NEW', 'FIXED', 'BETTER', 'ADDED', 'CHANGED', 'REMOVED'];

export interface ReleaseNote {
  tag: string | null;
  text: string;
}

/** Reads one note from each line. A first word such as "Fixed:" becomes its tag. */
export function parseReleaseNotes(text: string | null): ReleaseNote[] {
  return (text ?? '')
    .split(/\r?\n/)
    .map(line =>
      line
        .trim()
        .replace(/^[-*•–—]+\s+/, '')
        .trim(),
    )
    .filter(Boolean)
    .map(line => {
      const [, word = '', rest = ''] = /^(\S+)\s+(.+)$/.exec(line) ?? [];
      const tag = word.replace(/[:.\-–—]+$/, '').toUpperCase();
      return NOTE_TAGS.includes(tag) ? {tag, text: rest} : {tag: null, text: line};
    });
}
