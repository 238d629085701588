import {orgNameOf} from '../../core/session/organisationName';
import type {UserProfile} from '../../core/session/UserProfile';
import {type TextKey, tr} from '../../i18n';
import {humaniseCode} from '../../i18n/humaniseCode';
import '../texts/home';

const wordsOf = (name: string | undefined) => (name ?? '').split(/\s+/).filter(Boolean);

function greetingAt(hour: number): TextKey {
  if (hour < 12) return 'home.goodMorning';
  return hour < 17 ? 'home.goodAfternoon' : 'home.goodEvening';
}

/** Such as "Good morning, Amina". */
export const helloTo = (user: UserProfile | null, at: Date) =>
  [tr(greetingAt(at.getHours())), wordsOf(user?.fullName)[0]].filter(Boolean).join(', ');

/** Returns the member's role. Without one she is called "Member" if she belongs to an organisation. */
function roleOf(user: UserProfile | null) {
  const role = humaniseCode(user?.memberRole ?? '');
  return role === 'Member' || (!role && orgNameOf(user)) ? tr('home.member') : role;
}

/** Returns first name, last name and role, shown below the organisation's name. */
export function memberLine(user: UserProfile | null) {
  const words = wordsOf(user?.fullName);
  const name = words.length > 2 ? `${words[0]} ${words.at(-1)}` : words.join(' ');
  return [name, roleOf(user)].filter(Boolean).join(' · ') || undefined;
}

export function wardLine(user: UserProfile | null) {
  const ward = user?.ward?.trim();
  if (!ward) return user?.branch?.name || null;
  return /\bward$/i.test(ward) ? ward : tr('home.ward', {name: ward});
}
