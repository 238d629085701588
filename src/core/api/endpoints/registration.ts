import {API_BASE_URL, ML_BASE_URL} from '../../build/config';
import {isRecord} from '../../readers';
import {readJson} from '../answers';
import type {FormKey} from '../FormKey';
import {TimedOut, uploadWhole} from '../fetchWhole';
import {mlUnavailable} from '../mlServer';
import {jpeg, multipart} from '../multipart';
import type {Pipeline} from '../Pipeline';

const CARD_READ_TIMEOUT_MS = 75_000;
/** On a weak line this is worth waiting for: a member who gives up here has done everything else. */
const REGISTER_TIMEOUT_MS = 60_000;
/** A photo is given up when nothing of it has moved for so long, however slow the line is. */
const PHOTO_STILL_MS = 60_000;

export interface CardReadOptions {
  mode?: string;
  /** The phone's own read of the card. */
  deviceRead?: unknown;
  /** It is given up when nothing has moved for so long, however slow the line is. */
  timeoutMs?: number;
}

/** What goes out before the member has an account. */
export const registrationEndpoints = (client: Pipeline) => ({
  register: (details: object, form: FormKey) =>
    client.withDeviceSignal(deviceSignal =>
      client.callOnce(
        form,
        'POST',
        '/auth/register-member',
        {...details, ...(deviceSignal && {deviceSignal})},
        {timeoutMs: REGISTER_TIMEOUT_MS},
      ),
    ),
  scanIdForRegistration,
  uploadRegistrationDocument,
});

/** Both photos of the card are read by the ML server or, where that one is unavailable, by the API server. */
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
      const given = await uploadWhole(endpoint, {body}, timeoutMs);
      answer = given;
      if (endpoint !== onMlServer || !mlUnavailable(given.status)) break;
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

/** The address under which the server keeps the photo, or nothing. */
async function uploadRegistrationDocument(photoUri: string): Promise<string | undefined> {
  try {
    const body = await multipart({file: jpeg(photoUri, 'document.jpg')});
    const answer = await uploadWhole(
      `${API_BASE_URL}/public/upload-registration-document`,
      {body},
      PHOTO_STILL_MS,
    );
    const read = answer.ok ? await readJson(answer) : null;
    const kept = isRecord(read) && isRecord(read.data) ? read.data : read;
    return isRecord(kept) && typeof kept.url === 'string' ? kept.url : undefined;
  } catch (error) {
    console.warn(
      '[ApiClient] Registration doc upload failed:',
      error instanceof Error ? error.message : error,
    );
    return undefined;
  }
}
