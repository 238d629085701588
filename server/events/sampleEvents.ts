import {PASS_PREFIX} from '../../src/events/passCodes';
import {DAY, HOUR} from '../core/clock';
import type {Member} from '../members';
import {mbuyu} from '../sample/organisations';
import {type SampleName, sampleId} from '../sample/people';
import type {Delegate, PartyEvent} from './records';

const base64url = (bytes: Uint8Array) =>
  btoa(String.fromCharCode(...bytes))
    .replaceAll('+', '-')
    .replaceAll('/', '_');

const CODE_SYMBOLS = '0123456789ABCDEFGHJKMNPQRSTVWXYZ';

/** Makes a pass that nobody can guess. Its token holds a format number, the delegate's id and 22 random bytes. */
function newPass(id: string) {
  const secret = crypto.getRandomValues(new Uint8Array(22));
  const idBytes = id
    .replaceAll('-', '')
    .match(/../g)!
    .map(hex => Number.parseInt(hex, 16));
  const symbols = Array.from(secret.slice(0, 8), byte => CODE_SYMBOLS[byte % 32]).join('');
  return {
    token: PASS_PREFIX + base64url(new Uint8Array([1, ...idBytes, ...secret])),
    doorCode: `${symbols.slice(0, 4)}-${symbols.slice(4)}`,
  };
}

const delegate = (name: string, label: string | null, memberId: string | null = null): Delegate => {
  const id = crypto.randomUUID();
  return {id, memberId, name, label, ...newPass(id), accreditedAt: null, isRevoked: false};
};

/** Sample events, dated from the server's start: a conference whose door is open, and others to reply to. */
export function sampleEvents(members: Member[]): PartyEvent[] {
  const later = (ms: number) => new Date(Math.ceil(Date.now() / HOUR) * HOUR + ms).toISOString();
  const member = (name: SampleName, label: string | null) => {
    const {id, fullName = ''} = members.find(({profile}) => profile.id === sampleId(name))!.profile;
    return delegate(fullName, label, id);
  };
  const event = (number: number, details: Partial<PartyEvent> & {title: string; startsAt: string}) => ({
    id: `event-${number}`,
    organizationId: mbuyu.id,
    type: 'OTHER',
    endsAt: null,
    venue: 'Kangemi Social Hall',
    area: {name: 'Westlands'},
    description: null,
    status: 'PUBLISHED' as const,
    places: null,
    replies: [],
    delegates: [],
    isDoorOpen: false,
    conflicts: 0,
    ...details,
  });
  return [
    event(1, {
      type: 'DELEGATE_CONFERENCE',
      title: 'National delegates’ conference',
      startsAt: later(0),
      endsAt: later(8 * HOUR),
      venue: 'Uhuru Gardens Hall',
      area: {name: 'Nairobi City'},
      description: 'Bring your ID card and your pass. Tea is served from 10:00.',
      delegates: [
        member('amina', 'Westlands'),
        member('esther', 'Kisumu Central'),
        member('omondi', 'Agents'),
        delegate('Baraka Musyoka', 'Guest'),
        delegate('Chepkemoi Rotich', null),
      ],
      isDoorOpen: true,
    }),
    event(2, {
      type: 'TOWN_HALL',
      title: 'Meet the candidates',
      startsAt: later(DAY + 2 * HOUR),
      endsAt: later(DAY + 4 * HOUR),
      places: 3,
      replies: [sampleId('brian'), sampleId('chebet')],
    }),
    event(3, {
      type: 'TRAINING',
      title: 'Training for party agents',
      startsAt: later(3 * DAY),
      endsAt: later(3 * DAY + 3 * HOUR),
      places: 1,
      replies: [sampleId('omondi')],
      description: 'For everybody who is posted to a polling station.',
    }),
    event(4, {
      type: 'RALLY',
      title: 'Unity rally',
      startsAt: later(5 * DAY),
      venue: 'Kamukunji Grounds',
      area: null,
      replies: [sampleId('esther'), sampleId('grace'), sampleId('farah')],
    }),
    event(5, {
      type: 'DELEGATE_CONFERENCE',
      title: 'Youth league conference',
      startsAt: later(9 * DAY),
      endsAt: later(9 * DAY + 6 * HOUR),
      delegates: [member('grace', 'Kisumu')],
    }),
    event(6, {
      title: 'Tree planting in Karura',
      startsAt: later(2 * DAY),
      status: 'CANCELLED',
      replies: [sampleId('amina')],
    }),
  ];
}
