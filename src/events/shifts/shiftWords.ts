import {fmtKenyanFromTo, fmtKenyanTime} from '../../i18n/dates';
import type {TeamAssignment, VolunteerShift} from './records';

export const SKILL_WORDS: Record<string, string> = {
  CANVASSING: 'Door to door',
  PHONE_BANKING: 'Phone calls',
  EVENTS: 'Events',
  DRIVING: 'Driving',
  SOCIAL_MEDIA: 'Social media',
  DATA_ENTRY: 'Data entry',
  FIRST_AID: 'First aid',
  SECURITY: 'Stewarding',
  TRANSLATION: 'Translation',
  POLLING_AGENT: 'Polling agent',
  OTHER: 'Other',
};

export const AVAILABILITY_WORDS: Record<string, string> = {
  WEEKDAYS: 'Weekdays',
  WEEKENDS: 'Weekends',
  EVENINGS: 'Evenings',
  POLLING_DAY: 'Polling day',
};

/** Such as "2 h 15 min". */
export function hoursText(minutes: number) {
  const hours = Math.floor(minutes / 60);
  const rest = minutes % 60;
  return [hours > 0 && `${hours} h`, (rest > 0 || hours === 0) && `${rest} min`].filter(Boolean).join(' ');
}

/** When and where a shift is. */
export const shiftLine = ({startsAt, endsAt, location}: Partial<VolunteerShift>) =>
  [fmtKenyanFromTo(startsAt, endsAt) || 'Any time', location].filter(Boolean).join(' · ');

/** Returns what the member can do in her shift now, or the label for its state. */
export function volunteerStep({checkOutAt, canCheckOut, canCheckIn, checkInAt, minutes}: VolunteerShift) {
  if (checkOutAt) return {label: `Done · ${hoursText(minutes)}`, isDone: true};
  if (canCheckOut) return 'checkOut';
  if (canCheckIn) return 'checkIn';
  const label = checkInAt ? `In at ${fmtKenyanTime(checkInAt)}` : 'Check-in opens 2 h before';
  return {label, isDone: false};
}

/** Returns what a team's lead can do for one person now, or the label for that person's state. */
export function leadStep({checkOutAt, checkInAt, status}: TeamAssignment) {
  if (checkOutAt) return {label: 'Done', isDone: true};
  if (checkInAt) return 'checkOut';
  if (status === 'ASSIGNED') return 'checkIn';
  return {label: status === 'NO_SHOW' ? 'Did not come' : 'Off', isDone: false};
}
