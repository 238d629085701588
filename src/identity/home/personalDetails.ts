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

/** The changes to the profile. A place that isn't known is left as the server has it. */
export function profileChanges({constituency, ward, ...details}: PersonalDetails) {
  const area = constituency.trim();
  return {
    ...details,
    ...(area && {constituency: area, subCounty: area}),
    ...(ward.trim() && {ward: ward.trim()}),
  };
}
