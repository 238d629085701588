import {ML_BASE_URL} from '../build/config';
import {fetchWhole, uploadWhole} from './fetchWhole';

/** The time allowed for one live frame of a card or a face. */
export const LIVE_FRAME_TIMEOUT_MS = 15_000;

/** The raw answer of the ML server. Nothing is added: it gets no token of the member's. */
export const mlFetch = (path: string, request: RequestInit, timeoutMs: number) =>
  fetchWhole(ML_BASE_URL + path, request, timeoutMs);

/** The same for a file: on a weak line it takes as long as it needs. */
export const mlUpload = (path: string, body: FormData, stillMs: number) =>
  uploadWhole(ML_BASE_URL + path, {body}, stillMs);

/** Statuses by which the ML server says that it can't be used now, rather than what it thinks of a photo. */
export const mlUnavailable = (status: number) =>
  [401, 403, 404, 405, 413, 429].includes(status) || status >= 500;
