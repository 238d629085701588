import {asRecord} from '../../core/readers';

/**
 * Returns how the account signs in. `allowed` is false for staff, who can't have a PIN. An account without an e-mail
 * address has no password.
 */
export function readPinStatus(answer: unknown) {
  const {allowed, hasPin, hasEmail} = asRecord(answer);
  return {allowed: Boolean(allowed), hasPin: Boolean(hasPin), hasEmail: Boolean(hasEmail)};
}
