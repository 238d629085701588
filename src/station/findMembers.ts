import {apiClient} from '../core/api/apiClient';
import {toE164} from '../core/phoneNumber';
import {readMembers} from './records';

/** Finds members by their number, phone or name. A phone number is sought as it is stored, however it was typed. */
export async function findMembers(typed: string) {
  const phone = toE164(typed);
  const byPhone = phone ? readMembers(await apiClient.stationSearch(phone)) : [];
  // Some member numbers look like a phone's.
  return byPhone.length || phone === typed ? byPhone : readMembers(await apiClient.stationSearch(typed));
}
