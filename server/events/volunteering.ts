import {html} from 'hono/html';
import {asList, asText} from '../../src/core/readers';
import {badRequest, bodyOf, notFound, ok, Refusal} from '../core/answers';
import {HOUR, isoNow, MINUTE, nowIn} from '../core/clock';
import type {EndpointFamily} from '../core/server';
import {type Member, memberById} from '../members';
import {type SampleName, sampleId} from '../sample/people';
import type {World} from '../world';

interface Assignment {
  id: string;
  memberId: string;
  status: 'ASSIGNED' | 'NO_SHOW';
  checkInAt: string | null;
  checkOutAt: string | null;
}

interface Shift {
  id: string;
  title: string;
  startsAt: string;
  endsAt: string | null;
  location: string | null;
  assignments: Assignment[];
}

interface Volunteer {
  memberId: string;
  status: 'ACTIVE' | 'LEFT';
  skills: string[];
  availability: string[];
}

export interface Volunteering {
  volunteers: Volunteer[];
  team: {id: string; name: string; leadId: string; shifts: Shift[]};
}

const SKILLS = ['CANVASSING', 'PHONE_BANKING', 'EVENTS', 'DRIVING', 'FIRST_AID', 'SECURITY', 'OTHER'];
const AVAILABILITY = ['WEEKDAYS', 'WEEKENDS', 'EVENINGS', 'POLLING_DAY'];
const CHECK_IN_OPENS_BEFORE_MS = 2 * HOUR;

export function sampleVolunteering(): Volunteering {
  const later = (hours: number) => new Date(Math.ceil(Date.now() / HOUR) * HOUR + hours * HOUR).toISOString();
  const assigned = (id: string, name: SampleName, more: Partial<Assignment> = {}): Assignment => ({
    id,
    memberId: sampleId(name),
    status: 'ASSIGNED',
    checkInAt: null,
    checkOutAt: null,
    ...more,
  });
  const volunteer = (name: SampleName): Volunteer => ({
    memberId: sampleId(name),
    status: 'ACTIVE',
    skills: ['EVENTS'],
    availability: ['WEEKENDS'],
  });
  const done = {checkInAt: later(-50), checkOutAt: later(-47)};
  return {
    volunteers: [volunteer('amina'), volunteer('omondi'), volunteer('grace')],
    team: {
      id: 'team-1',
      name: 'Westlands stewards',
      leadId: sampleId('omondi'),
      shifts: [
        {
          id: 'shift-1',
          title: 'Welcome desk',
          startsAt: later(1),
          endsAt: later(5),
          location: 'Uhuru Gardens Hall',
          assignments: [assigned('a1', 'amina'), assigned('a2', 'grace')],
        },
        {
          id: 'shift-2',
          title: 'Stage and sound',
          startsAt: later(24),
          endsAt: later(28),
          location: 'Kamukunji Grounds',
          assignments: [assigned('a3', 'amina')],
        },
        {
          id: 'shift-3',
          title: 'Phone calls to new members',
          startsAt: later(-50),
          endsAt: null,
          location: null,
          assignments: [assigned('a4', 'amina', done), assigned('a5', 'grace', {status: 'NO_SHOW'})],
        },
      ],
    },
  };
}

/** Volunteers, their shifts and who leads them. */
export const volunteering: EndpointFamily = ({api, page}, world: World) => {
  const {volunteers, team} = world.volunteering;
  const volunteerOf = ({profile}: Member) => volunteers.find(({memberId}) => memberId === profile.id);
  const minutesOf = ({checkInAt, checkOutAt}: Assignment) =>
    checkInAt && checkOutAt ? Math.round((Date.parse(checkOutAt) - Date.parse(checkInAt)) / MINUTE) : 0;

  api.get('/volunteers/me', context => {
    const {member} = context.var;
    if (!member.profile.organizationId) {
      throw new Refusal(403, 'module_required', 'Your organisation does not use this.');
    }
    const mine = team.shifts.flatMap(({assignments, ...shift}) =>
      assignments
        .filter(({memberId}) => memberId === member.profile.id)
        .map(assignment => ({
          id: assignment.id,
          shift,
          checkInAt: assignment.checkInAt,
          checkOutAt: assignment.checkOutAt,
          minutes: minutesOf(assignment),
          canCheckIn:
            !assignment.checkInAt && Date.parse(shift.startsAt) - CHECK_IN_OPENS_BEFORE_MS < nowIn(world),
          canCheckOut: Boolean(assignment.checkInAt && !assignment.checkOutAt),
        })),
    );
    const volunteer = volunteerOf(member);
    const isLead = team.leadId === member.profile.id;
    return ok(context, {
      volunteer: volunteer && {
        status: volunteer.status,
        minutesTotal: mine.reduce((sum, {minutes}) => sum + minutes, 0),
      },
      shifts: mine,
      recognitions: mine.some(({minutes}) => minutes > 0) ? [{id: 'r1', title: 'First shift done'}] : [],
      leads: isLead ? [{id: team.id, name: team.name}] : [],
      skills: SKILLS,
      availabilityOptions: AVAILABILITY,
      consentText: `${member.profile.organizationName} may use my phone number to plan shifts with me.`,
      notice: 'You can stop at any time: tell your team lead.',
    });
  });

  api.post('/volunteers/me', async context => {
    const {skills, availability, consent} = await bodyOf(context);
    if (consent !== true) throw badRequest('Volunteers have to agree first.');
    const memberId = context.var.member.profile.id;
    const signedUp: Volunteer = {
      memberId,
      status: 'ACTIVE',
      skills: asList(skills).map(asText),
      availability: asList(availability).map(asText),
    };
    const existing = volunteerOf(context.var.member);
    if (existing) Object.assign(existing, signedUp);
    else volunteers.push(signedUp);
    return ok(context, {});
  });

  function recordAttendance(assignment: Assignment | undefined, action: string) {
    if (!assignment) throw notFound('This shift is not yours.');
    const isIn = action === 'check-in';
    if (isIn ? assignment.checkInAt : assignment.checkOutAt) {
      throw new Refusal(409, 'already_done', isIn ? 'Already checked in.' : 'Already checked out.');
    }
    if (!isIn && !assignment.checkInAt) throw new Refusal(409, 'not_in', 'Check in first.');
    if (isIn) assignment.checkInAt = isoNow(world);
    else assignment.checkOutAt = isoNow(world);
    return {};
  }
  const assignments = () => team.shifts.flatMap(shift => shift.assignments);
  for (const action of ['check-in', 'check-out']) {
    api.post(`/volunteers/me/assignments/:id/${action}`, context => {
      const {id} = context.var.member.profile;
      const mine = assignments().find(known => known.id === context.req.param('id') && known.memberId === id);
      return ok(context, recordAttendance(mine, action));
    });
    api.post(`/volunteers/lead/assignments/:id/${action}`, context => {
      const isLead = team.leadId === context.var.member.profile.id;
      const theirs = isLead ? assignments().find(({id}) => id === context.req.param('id')) : undefined;
      return ok(context, recordAttendance(theirs, action));
    });
  }

  api.get('/volunteers/lead', context => {
    const {id} = context.var.member.profile;
    const people = volunteers.filter(({status}) => status === 'ACTIVE').map(({memberId}) => ({memberId}));
    const shifts = team.shifts.map(({endsAt: _, assignments: given, ...shift}) => ({
      ...shift,
      assignments: given.map(({memberId, ...assignment}) => ({
        ...assignment,
        name: memberById(world, memberId)?.profile.fullName,
      })),
    }));
    return ok(context, {teams: team.leadId === id ? [{id: team.id, name: team.name, people, shifts}] : []});
  });

  page.section(
    'Volunteers',
    () => html`<ul>
      ${volunteers.map(
        ({memberId, status, skills, availability}) =>
          html`<li>${memberById(world, memberId)?.profile.fullName} <code>${status}</code> ${[...skills, ...availability].join(', ')}</li>`,
      )}
    </ul>`,
  );
};
