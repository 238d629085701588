import {ML_BASE_URL} from '../build/config';
import {fetchWhole, uploadWhole} from './fetchWhole';

/** The time allowed for one live frame of a card or a face. */
export const LIVE_FRAME_TIMEOUT_MS = 15_000;

/** Returns the ML server's raw response. The request doesn't carry the member's token. */
export const mlFetch = (path: string, request: RequestInit, timeoutMs: number) =>
  fetchWhole(ML_BASE_URL + path, request, timeoutMs);

/** Like `mlFetch`, for a file: it is aborted only after `stallMs` without progress. */
export const mlUpload = (path: string, body: FormData, stallMs: number) =>
  uploadWhole(ML_BASE_URL + path, {body}, stallMs);

/** True when the status means that the ML server is unavailable, not that it has rejected a photo. */
export const mlUnavailable = (status: number) =>
  [401, 403, 404, 405, 413, 429].includes(status) || status >= 500;
