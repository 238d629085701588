import {toE164} from '../../core/phoneNumber';
import type {UserProfile} from '../../core/session/UserProfile';
import {parseIsoDay, toIsoDay} from '../fields/calendarDay';
import type {PlaceChoice} from '../fields/places';

/** What step 1 asks, as the form holds it. */
export interface PersonalDetails extends PlaceChoice {
  fullName: string;
  nationalId: string;
  /** Such as 1991-04-17: a day wherever the phone is. */
  dateOfBirth: string;
  gender: string;
  nationality: string;
  phone: string;
}

const isoDay = (date: string | undefined) => {
  const day = parseIsoDay(date);
  return day ? toIsoDay(day) : '';
};

/** What the member has typed, and for the rest what the server has of her by now. */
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

/** A new phone number goes out as its member signs in with it; null when nobody could. */
export function phoneToSend(user: UserProfile | null, phone: string): string | null {
  if (phone.trim() === '' || phone === detailsOf(user, {}).phone) return phone;
  return toE164(phone);
}

/**
 * The changes to the profile. A place that nobody knows is left as the server has it; one that no longer holds, since
 * she has moved to another county, goes out as empty.
 */
export function profileChanges(
  user: UserProfile | null,
  {constituency, ward, phone, ...details}: PersonalDetails,
) {
  const before = detailsOf(user, {});
  const [area, ownWard] = [constituency.trim(), ward.trim()];
  return {
    ...details,
    phone: phoneToSend(user, phone) ?? phone,
    ...((area || before.constituency) && {constituency: area, subCounty: area}),
    ...((ownWard || before.ward) && {ward: ownWard}),
  };
}
