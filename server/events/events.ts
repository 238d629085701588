import {html} from 'hono/html';
import {notFound, ok, Refusal} from '../core/answers';
import {nowIn} from '../core/clock';
import {button} from '../core/page';
import type {EndpointFamily} from '../core/server';
import type {Member} from '../members';
import {memberById} from '../members';
import {sendPush} from '../push';
import {eventsOf, type PartyEvent, passExpiresAt} from './records';

const goingTo = ({places, replies}: PartyEvent) => replies.slice(0, places ?? undefined);

function eventView({profile}: Member, event: PartyEvent) {
  const {id, type, title, startsAt, endsAt, venue, area, description, status, places} = event;
  const going = goingTo(event);
  const mine = event.delegates.find(({memberId, isRevoked}) => memberId === profile.id && !isRevoked);
  const hasReplied = event.replies.includes(profile.id);
  return {
    ...{id, type, title, startsAt, endsAt, venue, area, description, status},
    delegate: mine ? {accreditedAt: mine.accreditedAt} : null,
    myRsvp: hasReplied ? (going.includes(profile.id) ? 'GOING' : 'WAITLIST') : null,
    canRsvp: status !== 'CANCELLED' && type !== 'DELEGATE_CONFERENCE',
    placesLeft: places === null ? null : Math.max(0, places - going.length),
    going: going.length + event.delegates.length,
  };
}

/** What the organisation invites its members to, their replies, and the passes of delegates. */
export const events: EndpointFamily = ({api, page}, world) => {
  const notify = (memberId: string, body: string, event: PartyEvent) =>
    sendPush(world, memberId, {title: event.title, body}, {screen: 'event', eventId: event.id});

  /** Changes an event, and tells members who thereby get a place from the waiting list. */
  function change(event: PartyEvent, apply: () => void) {
    const before = goingTo(event);
    const waited = event.replies.filter(memberId => !before.includes(memberId));
    apply();
    for (const memberId of goingTo(event)) {
      if (waited.includes(memberId)) notify(memberId, 'A place opened: it is yours.', event);
    }
  }

  const eventFor = (member: Member, id: string) => {
    const event = eventsOf(world, member).find(known => known.id === id);
    if (!event) throw notFound('This event is not in your list.');
    return event;
  };

  api.get('/events/me', context => {
    const {member} = context.var;
    if (!member.profile.organizationId) {
      throw new Refusal(403, 'module_required', 'Events are for members of an organisation.');
    }
    return ok(
      context,
      eventsOf(world, member).map(event => eventView(member, event)),
    );
  });

  api.post('/events/me/:id/rsvp', context => {
    const {member} = context.var;
    const event = eventFor(member, context.req.param('id'));
    if (!eventView(member, event).canRsvp) {
      throw new Refusal(409, 'no_replies', 'This event takes no replies now.');
    }
    if (!event.replies.includes(member.profile.id)) event.replies.push(member.profile.id);
    return ok(context, eventView(member, event));
  });

  api.delete('/events/me/:id/rsvp', context => {
    const {member} = context.var;
    const event = eventFor(member, context.req.param('id'));
    change(event, () => {
      event.replies = event.replies.filter(memberId => memberId !== member.profile.id);
    });
    return ok(context, eventView(member, event));
  });

  api.get('/events/me/:id/pass', context => {
    const {member} = context.var;
    const event = eventFor(member, context.req.param('id'));
    const mine = event.delegates.find(({memberId}) => memberId === member.profile.id);
    if (!mine || mine.isRevoked) throw notFound('You have no pass for this event.');
    const {token, name, label, doorCode, accreditedAt} = mine;
    return ok(context, {
      ...{token, name, label, doorCode, accreditedAt},
      memberNumber: member.profile.memberNumber,
      eventTitle: event.title,
      startsAt: event.startsAt,
      venue: event.venue,
      expiresAt: passExpiresAt(event),
    });
  });

  const byId = (id: string | undefined) => world.events.find(event => event.id === id);
  page.action('cancel-event', ({id}) => {
    const event = byId(id);
    if (!event) return;
    event.status = 'CANCELLED';
    for (const memberId of event.replies) notify(memberId, 'This event was cancelled.', event);
  });
  page.action('more-places', ({id}) => {
    const event = byId(id);
    if (event?.places != null) change(event, () => void event.places!++);
  });

  page.section(
    'Events',
    () => html`<ul>
      ${world.events.map(event => {
        const {id, title, startsAt, status, places, replies} = event;
        const names = replies.map(memberId => memberById(world, memberId)?.profile.fullName).join(', ');
        const isOver = Date.parse(passExpiresAt(event)) < nowIn(world);
        return html`<li class="row">
          ${title} <small>${startsAt.slice(0, 10)}${isOver && ', over'}</small>
          ${places !== null && html`<small>${places} places</small>`} ${names}
          ${status === 'CANCELLED' ? html`<code>CANCELLED</code>` : button('Cancel it', 'cancel-event', {id})}
          ${places !== null && button('One place more', 'more-places', {id})}
        </li>`;
      })}
    </ul>`,
  );
};
