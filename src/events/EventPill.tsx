import {Pill} from '../ui';
import type {PartyEvent} from './records';

interface EventPillProps {
  event: PartyEvent;
  /** In a list the title needs the room. */
  isShort?: boolean;
}

/** How the member stands to an event; nothing as long as she hasn't replied. */
export function EventPill({event: {isCancelled, delegate, myRsvp}, isShort = false}: EventPillProps) {
  if (isCancelled) return <Pill label="Cancelled" tone="signal" />;
  if (delegate) return <Pill label="Delegate" tone="ink" icon={isShort ? undefined : 'id-card'} />;
  if (myRsvp === 'GOING') return <Pill label="Going" tone="ok" icon={isShort ? undefined : 'check'} />;
  if (myRsvp === 'WAITLIST') return <Pill label="Waiting" tone="amber" />;
  return null;
}
