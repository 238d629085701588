import {apiClient} from '../../core/api/apiClient';
import {asRecord} from '../../core/readers';

/** How the account signs in. Staff may have no PIN, and an account without an e-mail address has no password. */
export async function readPinStatus() {
  const {allowed, hasPin, hasEmail} = asRecord(await apiClient.getPinStatus());
  return {allowed: Boolean(allowed), hasPin: Boolean(hasPin), hasEmail: Boolean(hasEmail)};
}
