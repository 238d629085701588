import {apiClient} from '../core/api/apiClient';
import {toE164} from '../core/phoneNumber';
import {readMembers} from './records';

async function search(...forms: string[]) {
  const answers = await Promise.all([...new Set(forms)].map(apiClient.stationSearch));
  const members = answers.flatMap(readMembers);
  return [...new Map(members.map(member => [member.id, member])).values()];
}

/**
 * Finds members by their number, phone or name. A phone number is sought as it is stored too, however it was typed: some
 * member numbers look like one. A member number that isn't found is sought without the blanks that her card shows it with.
 */
export async function findMembers(typed: string) {
  const members = await search(typed, toE164(typed) ?? typed);
  const bare = /\d/.test(typed) ? typed.replace(/[\s-]/g, '') : typed;
  return members.length || bare === typed ? members : search(bare);
}
