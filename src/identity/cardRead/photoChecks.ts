import {LIVE_FRAME_TIMEOUT_MS, mlFetch, mlUnavailable} from '../../core/api/mlServer';
import {multipart} from '../../core/api/multipart';
import {discardSnapshot} from '../../core/camera/visionBridge';
import {asNumber, asRecord, asText, isRecord, textOrNull} from '../../core/readers';
import type {CameraHandle} from '../../platform/camera';

const PHOTO_CHECK_TIMEOUT_MS = 15_000;
/**
 * Frames are as small as a small phone's screen. On a weak connection, larger ones would double the wait for the photo.
 */
const LIVE_FRAME = {quality: 30, maxSide: 800};

/**
 * If the check of a frame takes this long, photos aren't checked: they are ten times as large, and would take too long.
 */
const SLOW_FRAME_MS = 4000;

/** How long the check of the latest frame took. */
let frameMs = 0;

const sendFrame = async (path: string, uri: string, name: string, timeoutMs: number) => {
  const body = await multipart({frame: {uri, type: 'image/jpeg', name}});
  return mlFetch(path, {method: 'POST', body}, timeoutMs);
};

/** The ML server's verdict on one frame of the camera's preview. */
export interface LiveFrameCheck {
  document_detected: boolean;
  edges_visible: boolean;
  text_readable: boolean;
  glare_detected: boolean;
  /** True when the frame shows a screen rather than a card. */
  moire_detected: boolean;
  /** The hologram is visible only while the card is tilted. */
  hologram_detected: boolean;
  security_score: number;
  /** Advice for the member; may be empty. */
  feedback: string;
}

function readFrameCheck(answer: unknown): LiveFrameCheck {
  const check = asRecord(answer);
  return {
    document_detected: check.document_detected === true,
    edges_visible: check.edges_visible === true,
    text_readable: check.text_readable === true,
    glare_detected: check.glare_detected === true,
    moire_detected: check.moire_detected === true,
    hologram_detected: check.hologram_detected === true,
    security_score: asNumber(check.security_score) ?? 0,
    feedback: asText(check.feedback),
  };
}

/** The ML server's verdict on a photo of one side of a card. Values that it leaves out are null. */
export interface DocumentPhotoCheck {
  is_real_document: boolean | null;
  document_type: string | null;
  /** 0 to 100. */
  confidence: number | null;
  extracted_fields: Record<string, unknown> | null;
  /** Set when the server came to no verdict. */
  error: string | null;
}

function readPhotoCheck(answer: unknown): DocumentPhotoCheck {
  const {is_real_document, document_type, confidence, extracted_fields, error} = asRecord(answer);
  return {
    is_real_document: typeof is_real_document === 'boolean' ? is_real_document : null,
    document_type: textOrNull(document_type),
    confidence: asNumber(confidence),
    extracted_fields: isRecord(extracted_fields) ? extracted_fields : null,
    error: textOrNull(error),
  };
}

/** Asks the ML server about pictures of an ID card. */
export const cardJudge = {
  /**
   * Has the ML server judge what the preview shows now. `up` tells whether the live check works; a server
   * that refuses a frame is still up, but `frameCheck` is null. The snapshot is deleted afterwards.
   */
  async checkLiveFrame(
    camera: Pick<CameraHandle, 'takeSnapshot'>,
  ): Promise<{up: boolean; frameCheck: LiveFrameCheck | null}> {
    let path = '';
    const startedAt = performance.now();
    try {
      ({path} = await camera.takeSnapshot(LIVE_FRAME));
      const answer = await sendFrame('/document/live-validate', path, 'frame.jpg', LIVE_FRAME_TIMEOUT_MS);
      if (answer.ok) return {up: true, frameCheck: readFrameCheck(await answer.json())};
      return {up: !mlUnavailable(answer.status), frameCheck: null};
    } catch {
      return {up: false, frameCheck: null};
    } finally {
      frameMs = performance.now() - startedAt;
      discardSnapshot(path);
    }
  },

  /**
   * Returns whether a photo shows a genuine card; null if the ML server gives no answer. On a weak connection, the
   * server isn't asked: phones keep sending a photo even after the timeout, which would delay the upload that the
   * member waits for.
   */
  async checkPhoto(photoUri: string, side: 'front' | 'back'): Promise<DocumentPhotoCheck | null> {
    if (frameMs > SLOW_FRAME_MS) return null;
    try {
      const name = `doc-${side}.jpg`;
      const answer = await sendFrame('/ai/verify-document', photoUri, name, PHOTO_CHECK_TIMEOUT_MS);
      return answer.ok ? readPhotoCheck(await answer.json()) : null;
    } catch {
      return null;
    }
  },
};
