import {asText} from '../../core/readers';
import type {UserProfile} from '../../core/session/UserProfile';
import {tr} from '../../i18n';
import '../texts/document';
import type {MrzRead} from './readMrz';

/** Whether the card and the account agree; null where one of them lacks the value. */
export interface ProfileMatch {
  idNumber: boolean | null;
  dateOfBirth: boolean | null;
}

const digitsOf = (value: unknown) => asText(value).replace(/\D/g, '');
/** Returns the date of an ISO text, with or without a time after it. */
const dateOf = (value: unknown) =>
  typeof value === 'string' ? (/^\d{4}-\d\d-\d\d/.exec(value.trim())?.[0] ?? '') : '';
const agree = (card: string, account: string) => (card && account ? card === account : null);

export const compareWithProfile = (read: MrzRead, profile?: UserProfile | null): ProfileMatch => ({
  idNumber: agree(digitsOf(read.id_number), digitsOf(profile?.nationalId)),
  dateOfBirth: agree(dateOf(read.date_of_birth), dateOf(profile?.dateOfBirth)),
});

/** Returns what to tell a member whose card differs from her account; null when nothing differs. */
export function profileMismatchText(match: ProfileMatch, read: MrzRead, profile?: UserProfile | null) {
  if (match.idNumber === false) {
    return tr('kyc.doc.mismatchId', {card: read.id_number, account: digitsOf(profile?.nationalId)});
  }
  return match.dateOfBirth === false ? tr('kyc.doc.mismatchDob') : null;
}
