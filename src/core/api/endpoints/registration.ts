import {API_BASE_URL, ML_BASE_URL} from '../../build/config';
import {isRecord} from '../../readers';
import {readJson} from '../answers';
import {TimedOut, uploadWhole} from '../fetchWhole';
import type {HttpClient} from '../HttpClient';
import type {IdempotencyKey} from '../IdempotencyKey';
import {mlUnavailable} from '../mlServer';
import {jpeg, multipart} from '../multipart';

const CARD_READ_TIMEOUT_MS = 75_000;
/** Long, for weak connections: at this point the member has done everything else. */
const REGISTER_TIMEOUT_MS = 60_000;
/** How long the upload of a photo may go without progress before it is aborted. */
const PHOTO_STALL_MS = 60_000;

export interface CardReadOptions {
  mode?: string;
  /** What the phone itself has read on the card. */
  deviceRead?: unknown;
  /** How long the upload may go without progress before it is aborted. */
  timeoutMs?: number;
}

/** The requests sent before the member has an account. */
export const registrationEndpoints = (client: HttpClient) => ({
  register: (details: object, key: IdempotencyKey) =>
    client.withDeviceSignal(deviceSignal =>
      client.callOnce(
        key,
        'POST',
        '/auth/register-member',
        {...details, ...(deviceSignal && {deviceSignal})},
        {timeoutMs: REGISTER_TIMEOUT_MS},
      ),
    ),
  scanIdForRegistration,
  uploadRegistrationDocument,
});

/** Has both photos of the card read by the ML server or, if that is unavailable, by the API server. */
async function scanIdForRegistration(frontUri: string, backUri: string, options: CardReadOptions = {}) {
  const {mode, deviceRead, timeoutMs = CARD_READ_TIMEOUT_MS} = options;
  const onMlServer = `${ML_BASE_URL}/mrz-chip/scan-for-registration-upload`;
  let answer: Response | null = null;
  let tookTooLong = false;
  for (const endpoint of [onMlServer, `${API_BASE_URL}/public/scan-id`]) {
    const body = await multipart({
      images: [jpeg(frontUri, 'front.jpg'), jpeg(backUri, 'back.jpg')],
      mode,
      device_read: deviceRead === undefined ? undefined : JSON.stringify(deviceRead),
    });
    try {
      const response = await uploadWhole(endpoint, {body}, timeoutMs);
      answer = response;
      if (endpoint !== onMlServer || !mlUnavailable(response.status)) break;
      answer = null;
    } catch (error) {
      tookTooLong ||= error instanceof TimedOut;
    }
  }
  if (!answer) {
    throw new Error(
      tookTooLong
        ? 'Reading your card took too long. Check your connection and try again.'
        : 'Could not reach Quillmere to read your card. Check your connection and try again.',
    );
  }
  const read = await readJson(answer);
  const body = isRecord(read) ? read : {};
  if (answer.ok) return body.data ?? read;
  const error = isRecord(body.error) ? body.error : {};
  throw new Error(
    String(error.message ?? body.message ?? body.detail ?? 'Your card could not be read. Try again.'),
  );
}

/** Returns the URL of the stored photo, or undefined if the upload failed. */
async function uploadRegistrationDocument(photoUri: string): Promise<string | undefined> {
  try {
    const body = await multipart({file: jpeg(photoUri, 'document.jpg')});
    const answer = await uploadWhole(
      `${API_BASE_URL}/public/upload-registration-document`,
      {body},
      PHOTO_STALL_MS,
    );
    const read = answer.ok ? await readJson(answer) : null;
    const stored = isRecord(read) && isRecord(read.data) ? read.data : read;
    return isRecord(stored) && typeof stored.url === 'string' ? stored.url : undefined;
  } catch (error) {
    console.warn(
      '[ApiClient] Registration doc upload failed:',
      error instanceof Error ? error.message : error,
    );
    return undefined;
  }
}
