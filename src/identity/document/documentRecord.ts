import {nowIso} from '../../core/clock';
import type {UserProfile} from '../../core/session/UserProfile';
import type {CardPhotos} from '../capture/cardSides';
import type {CardReading} from '../capture/useCardReading';
import {compareWithProfile} from '../cardRead/compareWithProfile';
import {deviceReadPayload} from '../cardRead/phoneRead';

/** Milliseconds and bytes. Each value is missing until it has been measured. */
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

interface RecordedPhotos {
  photos: CardPhotos;
  reading: CardReading;
  /** Null while an officer checks a member: the signed-in profile is the officer's. */
  profile: UserProfile | null;
  timings: DocumentTimings;
  isRescan: boolean;
}

/** Returns the record of this step for the server. The photos are uploaded separately. */
export function documentRecord({photos, reading, profile, timings, isRescan}: RecordedPhotos) {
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
