import {refusesPart} from '../../../core/api/ApiError';
import {apiClient} from '../../../core/api/apiClient';
import type {IdempotencyKey} from '../../../core/api/IdempotencyKey';
import type {AnyRecord} from '../../../core/readers';
import {deviceReadPayload, listedCounty, type PhoneRead} from '../../../identity';
import {readCardScan} from './CardScanResult';
import type {ScanAgreement} from './scanAgreement';

/**
 * "verify" checks what the phone has read. If the phone could read nothing, the server reads the card itself: first
 * "fast" and, if details are missing, "full".
 */
const READ_TIMEOUTS_MS = {verify: 90_000, fast: 60_000, full: 75_000};
export type ServerReadMode = keyof typeof READ_TIMEOUTS_MS;

/** Lets the server read both photos of a card. Throws errors with a message for the member. */
export async function readCardOnServer(
  frontUri: string,
  backUri: string,
  mode: ServerReadMode,
  phoneRead?: PhoneRead | null,
) {
  const answer = await apiClient.scanIdForRegistration(frontUri, backUri, {
    mode,
    ...(phoneRead && {deviceRead: deviceReadPayload(phoneRead)}),
    timeoutMs: READ_TIMEOUTS_MS[mode],
  });
  const read = readCardScan(answer);
  // Spells the county as the list of counties does. The page with the places does this too, but the member may have
  // left that page already.
  return {...read, county: listedCounty(read.county)};
}

/** Uploads a photo of the card. Returns its address on the server, or undefined if that failed. */
export const uploadRegistrationPhoto = (photoUri: string) => apiClient.uploadRegistrationDocument(photoUri);

/** Older servers don't know these details, and refuse a registration that has one. */
const NEWER_DETAILS = ['scanAgreement', 'ageConfirmed', 'consentVersion', 'consentPurposes'];

const refusedDetail = (error: unknown, registration: AnyRecord) =>
  NEWER_DETAILS.find(detail => detail in registration && refusesPart(error, detail));

/** Registers a new member. If the server doesn't know a detail, the registration is sent again without it. */
export async function registerMember(
  details: AnyRecord,
  key: IdempotencyKey,
  scanAgreement?: ScanAgreement,
): Promise<unknown> {
  const registration = scanAgreement ? {...details, scanAgreement} : details;
  try {
    return await apiClient.register(registration, key);
  } catch (error) {
    const refused = refusedDetail(error, registration);
    if (!refused) throw error;
    const {[refused]: _, ...accepted} = registration as AnyRecord;
    return registerMember(accepted, key);
  }
}
