import {html} from 'hono/html';
import {asText} from '../../src/core/readers';
import {normaliseDoorCode} from '../../src/events/passCodes';
import {bodyOf, notFound, ok} from '../core/answers';
import {HOUR, isoNow, nowIn} from '../core/clock';
import {button} from '../core/page';
import type {EndpointFamily} from '../core/server';
import {requireRole} from '../core/sessions';
import type {Member} from '../members';
import type {World} from '../world';
import {type Delegate, eventsOf, type PartyEvent, passExpiresAt} from './records';

/** One scan at a door. A repeated request has the same `clientScanId`, gets the first answer again and counts once. */
export interface DoorScan {
  clientScanId: string;
  answer: {outcome: string; ok: boolean; message: string; delegate: object | null};
}

const OFFICERS = ['ORG_ADMIN', 'ELECTION_CLERK', 'PRESIDING_OFFICER'];
const MAX_SCAN_AGE_MS = 24 * HOUR;

const accreditedCount = ({delegates}: PartyEvent) =>
  delegates.filter(({accreditedAt}) => accreditedAt).length;

interface Scan {
  token: string;
  code: string | null;
  offline: boolean;
  scannedAt: string;
}

/** Decides whether a pass lets its delegate in, and records that she came. */
function checkPass(world: World, event: PartyEvent, {token, code, offline, scannedAt}: Scan) {
  const isPass = (delegate: Delegate) => (token ? delegate.token === token : delegate.doorCode === code);
  const result = (outcome: string, message: string, delegate?: Delegate) => ({
    outcome,
    ok: outcome === 'ACCREDITED',
    message,
    delegate: delegate ? {name: delegate.name, label: delegate.label} : null,
  });
  const delegate = event.delegates.find(isPass);
  if (!delegate) {
    const other = world.events.find(({delegates}) => delegates.some(isPass));
    return other
      ? result('WRONG_EVENT', `This pass is for ${other.title}.`)
      : result('INVALID', 'Not a valid pass for this event.');
  }
  if (delegate.isRevoked)
    return result('REVOKED', 'This pass was withdrawn. Send them to the help desk.', delegate);
  if (Date.parse(passExpiresAt(event)) < nowIn(world))
    return result('EXPIRED', 'This event is over.', delegate);
  if (offline && nowIn(world) - Date.parse(scannedAt) > MAX_SCAN_AGE_MS) {
    return result('STALE', 'This scan was saved too long ago to count.', delegate);
  }
  // An offline phone lets delegates in without asking the server. If the pass was used before, two people got in.
  if (delegate.accreditedAt && offline) {
    event.conflicts += 1;
    return result('CONFLICT', 'Another phone let this pass in too.', delegate);
  }
  if (delegate.accreditedAt) return result('DUPLICATE', 'This pass was used before.', delegate);
  if (!event.isDoorOpen) return result('CLOSED', 'Accreditation is closed now.', delegate);
  delegate.accreditedAt = offline ? scannedAt : isoNow(world);
  return result('ACCREDITED', 'Accredited.', delegate);
}

/** Officers check passes at the door of a conference, on several phones and also offline. */
export const doors: EndpointFamily = ({api, page}, world) => {
  const conferenceOf = (member: Member, organizationId: string, id: string) => {
    const event = eventsOf(world, member).find(known => known.id === id);
    if (!event || event.organizationId !== organizationId) throw notFound('There is no such conference.');
    return event;
  };
  const conferences = (known: PartyEvent[]) =>
    known.filter(({type, status}) => type === 'DELEGATE_CONFERENCE' && status !== 'CANCELLED');

  api.get('/events/me/accredit', requireRole(...OFFICERS), context =>
    ok(
      context,
      conferences(eventsOf(world, context.var.member)).map(event => ({
        id: event.id,
        title: event.title,
        startsAt: event.startsAt,
        accreditationOpen: event.isDoorOpen,
        accredited: accreditedCount(event),
        delegates: event.delegates.length,
      })),
    ),
  );

  api.get('/events/org/:orgId/:id/accreditation', requireRole(...OFFICERS), context => {
    const event = conferenceOf(context.var.member, context.req.param('orgId'), context.req.param('id'));
    return ok(context, {
      accredited: accreditedCount(event),
      delegates: event.delegates.length,
      event: {id: event.id, accreditationOpen: event.isDoorOpen},
      conflicts: event.conflicts,
    });
  });

  api.post('/events/org/:orgId/:id/accredit', requireRole(...OFFICERS), async context => {
    const event = conferenceOf(context.var.member, context.req.param('orgId'), context.req.param('id'));
    const {token, code, clientScanId, offline, scannedAt} = await bodyOf(context);
    const id = asText(clientScanId);
    const existing = world.doorScans.find(scan => scan.clientScanId === id);
    if (existing) return ok(context, existing.answer);
    const answer = checkPass(world, event, {
      token: asText(token),
      code: normaliseDoorCode(asText(code)),
      offline: offline === true,
      scannedAt: asText(scannedAt) || isoNow(world),
    });
    world.doorScans.push({clientScanId: id, answer});
    return ok(context, answer);
  });

  const byId = (id: string | undefined) => world.events.find(event => event.id === id);
  page.action('door', ({id}) => {
    const event = byId(id);
    if (event) event.isDoorOpen = !event.isDoorOpen;
  });
  page.action('withdraw-pass', ({id, delegateId}) => {
    for (const delegate of byId(id)?.delegates ?? [])
      if (delegate.id === delegateId) delegate.isRevoked = true;
  });
  page.section(
    'Doors',
    () =>
      html`${conferences(world.events).map(
        event => html`<p class="row">
          ${event.title}: ${accreditedCount(event)} of ${event.delegates.length} in,
          ${event.conflicts} passes used twice
          ${button(event.isDoorOpen ? 'Close the door' : 'Open the door', 'door', {id: event.id})}
        </p>
        <ul>
          ${event.delegates.map(
            ({id, name, doorCode, accreditedAt, isRevoked}) => html`<li class="row">
              ${name} <code>${doorCode}</code> ${accreditedAt && `in at ${accreditedAt.slice(11, 16)} UTC`}
              ${isRevoked ? 'withdrawn' : button('Withdraw the pass', 'withdraw-pass', {id: event.id, delegateId: id})}
            </li>`,
          )}
        </ul>`,
      )}`,
  );
};
