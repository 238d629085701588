import {nowIso} from '../../core/clock';
import type {UserProfile} from '../../core/session/UserProfile';
import type {CardPhotos} from '../capture/useCardCapture';
import type {CardReading} from '../capture/useCardReading';
import {compareWithProfile} from '../cardRead/compareWithProfile';
import {deviceReadPayload} from '../cardRead/phoneRead';

/** Milliseconds and bytes, each there once its event has happened. */
export type DocumentTimings = Partial<
  Record<
    | 'frontFramingMs'
    | 'backFramingMs'
    | 'frontPrepareMs'
    | 'backPrepareMs'
    | 'frontBytes'
    | 'backBytes'
    | 'mrzReadMs'
    | 'screenMs',
    number
  >
>;

interface DocumentStep {
  photos: CardPhotos;
  reading: CardReading;
  /** Null for a member whom an officer checks: the signed-in profile isn't hers. */
  profile: UserProfile | null;
  timings: DocumentTimings;
  isRescan: boolean;
}

/** What the server keeps of the step, beside the photos themselves. */
export function documentRecord({photos, reading, profile, timings, isRescan}: DocumentStep) {
  const {front, back, phone} = reading;
  const [frontCaptured, backCaptured] = [photos.front !== null, photos.back !== null];
  const confidence = front.answer?.confidence ?? null;
  return {
    frontCaptured,
    backCaptured,
    uploads: 'background',
    ...(isRescan && {rescan: true}),
    aiDocumentType: front.answer?.document_type ?? null,
    aiIsGenuine: front.answer?.is_real_document ?? null,
    aiConfidence: confidence,
    ocrConfidence: confidence ? confidence / 100 : null,
    extractedFields: front.answer?.extracted_fields ?? null,
    aiBackIsGenuine: back.answer?.is_real_document ?? null,
    deviceMrz:
      phone.status === 'read'
        ? deviceReadPayload(phone.phone)
        : {success: false, ran: phone.status === 'unread' && phone.ran, backCaptured},
    profileMatch: phone.status === 'read' ? compareWithProfile(phone.phone.read, profile) : null,
    timings,
    capturedAt: nowIso(),
  };
}
