import {Pill} from '../ui';
import type {PartyEvent} from './records';

/** Returns what the pill shows: the member's part in an event. Null if she hasn't replied. */
export function statusOf({isCancelled, delegate, myRsvp}: PartyEvent) {
  if (isCancelled) return {label: 'Cancelled', tone: 'signal'} as const;
  if (delegate) return {label: 'Delegate', tone: 'ink', icon: 'id-card'} as const;
  if (myRsvp === 'GOING') return {label: 'Going', tone: 'ok', icon: 'check'} as const;
  return myRsvp === 'WAITLIST' ? ({label: 'Waiting', tone: 'amber'} as const) : null;
}

export function EventPill({event}: {event: PartyEvent}) {
  const status = statusOf(event);
  return status && <Pill {...status} />;
}
