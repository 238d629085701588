import {toE164} from '../../core/phoneNumber';
import type {UserProfile} from '../../core/session/UserProfile';
import {parseIsoDay, toIsoDay} from '../fields/calendarDay';
import type {PlaceChoice} from '../fields/places';

/** The personal details of step 1, as the form holds them. */
export interface PersonalDetails extends PlaceChoice {
  fullName: string;
  nationalId: string;
  /** Such as 1991-04-17. Without a time, no time zone can change the day. */
  dateOfBirth: string;
  gender: string;
  nationality: string;
  phone: string;
}

const isoDay = (date: string | undefined) => {
  const day = parseIsoDay(date);
  return day ? toIsoDay(day) : '';
};

/** Returns what the member has typed and, for the rest, what her profile says. */
export const detailsOf = (user: UserProfile | null, typed: Partial<PersonalDetails>): PersonalDetails => ({
  fullName: user?.fullName ?? '',
  nationalId: user?.nationalId ?? '',
  dateOfBirth: isoDay(user?.dateOfBirth),
  gender: user?.gender ?? '',
  nationality: user?.nationality || 'Kenyan',
  phone: user?.phone ?? '',
  county: user?.county ?? '',
  constituency: user?.constituency || user?.subCounty || '',
  ward: user?.ward ?? '',
  ...typed,
});

const REQUIRED = ['fullName', 'nationalId', 'dateOfBirth', 'gender', 'county'] as const;

/** The first of the required details that is still empty. */
export const missingDetail = (details: PersonalDetails) =>
  REQUIRED.find(detail => details[detail].trim() === '');

/**
 * Returns a new phone number in the format with which the member signs in; null if it is invalid. Without an e-mail
 * address she can't remove her number: she could never sign in again.
 */
export function phoneToSend(user: UserProfile | null, phone: string): string | null {
  const current = detailsOf(user, {}).phone;
  if (phone.trim() === current.trim()) return current;
  return phone.trim() === '' && user?.email ? '' : toE164(phone);
}

/**
 * Returns the changes to the profile. An empty constituency or ward is sent only if the profile has one, for example
 * after the member has chosen another county.
 */
export function profileChanges(
  user: UserProfile | null,
  {constituency, ward, phone, ...details}: PersonalDetails,
) {
  const before = detailsOf(user, {});
  const [newConstituency, newWard] = [constituency.trim(), ward.trim()];
  return {
    ...details,
    // Phones add a space after a suggested word, and the member can't see it.
    fullName: details.fullName.trim(),
    nationalId: details.nationalId.trim(),
    county: details.county.trim(),
    phone: phoneToSend(user, phone) ?? phone,
    ...((newConstituency || before.constituency) && {
      constituency: newConstituency,
      subCounty: newConstituency,
    }),
    ...((newWard || before.ward) && {ward: newWard}),
  };
}
