import {apiClient} from '../core/api/apiClient';
import {toE164} from '../core/phoneNumber';
import {readMembers} from './records';

/**
 * Finds members by their number, phone or name. A phone number is sought as it is stored, however it was typed, and a
 * member number also without the blanks that her card shows it with.
 */
export async function findMembers(typed: string) {
  // Some member numbers look like a phone's.
  const forms = [typed, toE164(typed), /\d/.test(typed) && typed.replace(/[\s-]/g, '')];
  for (const form of new Set(forms)) {
    const members = form ? readMembers(await apiClient.stationSearch(form)) : [];
    if (members.length) return members;
  }
  return [];
}
