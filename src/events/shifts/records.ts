import {asList, asNumber, asRecord, asText, isRecord} from '../../core/readers';

/** One of the member's own shifts. The server decides when she may check in and out. */
export interface VolunteerShift {
  /** The id of the member's assignment to the shift, not of the shift. */
  id: string;
  title: string;
  startsAt: string;
  endsAt: string;
  location: string;
  checkInAt: string;
  checkOutAt: string;
  minutes: number;
  canCheckIn: boolean;
  canCheckOut: boolean;
}

/** The member as a volunteer, and what the organisation offers to those who aren't yet. */
export interface VolunteerRecord {
  /** Null if the member isn't a volunteer, or no longer. */
  volunteer: {minutesTotal: number} | null;
  shifts: VolunteerShift[];
  recognitions: {id: string; title: string}[];
  isLead: boolean;
  skills: string[];
  availabilityOptions: string[];
  consentText: string;
  notice: string;
}

const asRecords = (value: unknown) => asList(value).filter(isRecord);

export function readVolunteerRecord(answer: unknown): VolunteerRecord {
  const me = asRecord(answer);
  const {volunteer} = me;
  return {
    volunteer:
      isRecord(volunteer) && volunteer.status !== 'LEFT'
        ? {minutesTotal: asNumber(volunteer.minutesTotal) ?? 0}
        : null,
    shifts: asRecords(me.shifts).map(({shift, ...assignment}) => {
      const {title, startsAt, endsAt, location} = asRecord(shift);
      return {
        id: asText(assignment.id),
        title: asText(title),
        startsAt: asText(startsAt),
        endsAt: asText(endsAt),
        location: asText(location),
        checkInAt: asText(assignment.checkInAt),
        checkOutAt: asText(assignment.checkOutAt),
        minutes: asNumber(assignment.minutes) ?? 0,
        canCheckIn: assignment.canCheckIn === true,
        canCheckOut: assignment.canCheckOut === true,
      };
    }),
    recognitions: asRecords(me.recognitions).map(({id, title}) => ({id: asText(id), title: asText(title)})),
    isLead: asList(me.leads).length > 0,
    skills: asList(me.skills).map(asText),
    availabilityOptions: asList(me.availabilityOptions).map(asText),
    consentText: asText(me.consentText),
    notice: asText(me.notice),
  };
}

/** One person's assignment to a shift, as the team's lead sees it. */
export interface TeamAssignment {
  id: string;
  name: string;
  status: string;
  checkInAt: string;
  checkOutAt: string;
}

export interface TeamShift {
  id: string;
  title: string;
  startsAt: string;
  location: string;
  assignments: TeamAssignment[];
}

export interface VolunteerTeam {
  id: string;
  name: string;
  people: number;
  shifts: TeamShift[];
}

export const readTeams = (answer: unknown): VolunteerTeam[] =>
  asRecords(asRecord(answer).teams).map(team => ({
    id: asText(team.id),
    name: asText(team.name),
    people: asList(team.people).length,
    shifts: asRecords(team.shifts).map(shift => ({
      id: asText(shift.id),
      title: asText(shift.title),
      startsAt: asText(shift.startsAt),
      location: asText(shift.location),
      assignments: asRecords(shift.assignments).map(assignment => ({
        id: asText(assignment.id),
        name: asText(assignment.name) || 'Volunteer',
        status: asText(assignment.status),
        checkInAt: asText(assignment.checkInAt),
        checkOutAt: asText(assignment.checkOutAt),
      })),
    })),
  }));
