import {apiClient} from '../core/api/apiClient';
import {toE164} from '../core/phoneNumber';
import {readMembers} from './records';

async function search(...queries: string[]) {
  const answers = await Promise.all([...new Set(queries)].map(apiClient.stationSearch));
  const members = answers.flatMap(readMembers);
  return [...new Map(members.map(member => [member.id, member])).values()];
}

/**
 * Finds members by number, phone or name. What looks like a phone number is searched as typed too: it may be a member
 * number. If nothing is found, a number is searched again without the spaces that the member's card shows.
 */
export async function findMembers(typed: string) {
  const members = await search(typed, toE164(typed) ?? typed);
  const withoutSpaces = /\d/.test(typed) ? typed.replace(/[\s-]/g, '') : typed;
  return members.length || withoutSpaces === typed ? members : search(withoutSpaces);
}
