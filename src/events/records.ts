import {asList, asNumber, asRecord, asText, isRecord} from '../core/readers';

/** An event as the signed-in member sees it. */
export interface PartyEvent {
  id: string;
  type: string;
  title: string;
  startsAt: string;
  endsAt: string;
  venue: string;
  area: string;
  description: string;
  isCancelled: boolean;
  /** Set if the member is a delegate, who is let in with a pass. */
  delegate: {accreditedAt: string} | null;
  myRsvp: 'GOING' | 'WAITLIST' | null;
  canRsvp: boolean;
  /** Null if there is no limit. */
  placesLeft: number | null;
  going: number;
}

export const EVENT_TYPE_WORDS: Record<string, string> = {
  RALLY: 'Rally',
  TOWN_HALL: 'Town hall',
  DELEGATE_CONFERENCE: 'Delegates',
  TRAINING: 'Training',
  OTHER: 'Event',
};
export const typeWord = ({type}: PartyEvent) => EVENT_TYPE_WORDS[type] ?? 'Event';

export function readEvent(value: unknown): PartyEvent {
  const event = asRecord(value);
  const {myRsvp, delegate} = event;
  return {
    id: asText(event.id),
    type: asText(event.type),
    title: asText(event.title),
    startsAt: asText(event.startsAt),
    endsAt: asText(event.endsAt),
    venue: asText(event.venue),
    area: asText(asRecord(event.area).name),
    description: asText(event.description),
    isCancelled: event.status === 'CANCELLED',
    delegate: isRecord(delegate) ? {accreditedAt: asText(delegate.accreditedAt)} : null,
    myRsvp: myRsvp === 'GOING' || myRsvp === 'WAITLIST' ? myRsvp : null,
    canRsvp: event.canRsvp === true,
    placesLeft: asNumber(event.placesLeft),
    going: asNumber(event.going) ?? 0,
  };
}

export const readEvents = (answer: unknown) => asList(answer, 'events').map(readEvent);

/** True if the member has a pass that she hasn't shown at the door yet. */
export const hasUnusedPass = ({delegate, isCancelled}: PartyEvent) =>
  delegate !== null && !delegate.accreditedAt && !isCancelled;

/** What a delegate shows at the door. */
export interface DelegatePass {
  token: string;
  name: string;
  memberNumber: string;
  label: string;
  doorCode: string;
  accreditedAt: string;
  eventTitle: string;
  startsAt: string;
  venue: string;
  expiresAt: string;
}

export function readPass(answer: unknown): DelegatePass {
  const pass = asRecord(answer);
  return {
    token: asText(pass.token),
    name: asText(pass.name),
    memberNumber: asText(pass.memberNumber),
    label: asText(pass.label),
    doorCode: asText(pass.doorCode),
    accreditedAt: asText(pass.accreditedAt),
    eventTitle: asText(pass.eventTitle),
    startsAt: asText(pass.startsAt),
    venue: asText(pass.venue),
    expiresAt: asText(pass.expiresAt),
  };
}

/** A pass without a valid end date never expires. */
export const hasExpired = ({expiresAt}: DelegatePass, now: number) => Date.parse(expiresAt) < now;
