import {refusesPart} from '../../../core/api/ApiError';
import {apiClient} from '../../../core/api/apiClient';
import type {FormKey} from '../../../core/api/FormKey';
import type {AnyRecord} from '../../../core/readers';
import {deviceReadPayload, listedCounty, type PhoneRead} from '../../../identity';
import {readCardScan} from './CardScanResult';
import type {ScanAgreement} from './scanAgreement';

/** "verify" confirms the phone's read, "fast" stands in for it, "full" looks closer. */
const READ_TIMEOUTS_MS = {verify: 90_000, fast: 60_000, full: 75_000};
export type ServerReadMode = keyof typeof READ_TIMEOUTS_MS;

/** Has the server read both photos of a card. Its failures carry a message for the member. */
export async function serverReadCard(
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
  // On a weak line she has left the page with her places by now, which would name it as the list does.
  return {...read, county: listedCounty(read.county)};
}

/** The address under which the server keeps a photo of the card, or nothing. */
export const uploadRegistrationPhoto = (photoUri: string) => apiClient.uploadRegistrationDocument(photoUri);

/** Servers older than these details refuse a registration that carries them. */
const NEWER_DETAILS = ['scanAgreement', 'ageConfirmed', 'consentVersion', 'consentPurposes'];

const refusedDetail = (error: unknown, registration: AnyRecord) =>
  NEWER_DETAILS.find(detail => detail in registration && refusesPart(error, detail));

/** Registers a new member, without a detail that the server names as one that it doesn't know. */
export async function registerMember(
  details: AnyRecord,
  form: FormKey,
  scanAgreement?: ScanAgreement,
): Promise<unknown> {
  const registration = scanAgreement ? {...details, scanAgreement} : details;
  try {
    return await apiClient.register(registration, form);
  } catch (error) {
    const refused = refusedDetail(error, registration);
    if (!refused) throw error;
    const {[refused]: _, ...accepted} = registration as AnyRecord;
    return registerMember(accepted, form);
  }
}
