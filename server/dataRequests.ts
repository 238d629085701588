import {html} from 'hono/html';
import {asText} from '../src/core/readers';
import {badRequest, bodyOf, ok} from './core/answers';
import {DAY, isoNow} from './core/clock';
import type {EndpointFamily} from './core/server';
import {memberById} from './members';

/** What a member has asked her organisation to do with her data. */
export interface DataRequest {
  id: string;
  memberId: string;
  reference: string;
  type: string;
  typeLabel: string;
  details?: string;
  status: 'OPEN' | 'IN_PROGRESS' | 'COMPLETED' | 'REFUSED';
  clock: {receivedAt: string; dueAt: string};
  /** The organisation's answer. */
  letter?: string;
}

/** The kinds of request, with the days in which each must be answered. */
const KINDS: Record<string, {label: string; days: number}> = {
  ACCESS: {label: 'Everything you hold about me', days: 7},
  CORRECTION: {label: 'Correct my data', days: 14},
  DELETION: {label: 'Delete my data', days: 14},
  OBJECTION: {label: 'Stop using my data', days: 14},
};

/** Data requests, and the copy of her account that a member can take at once. */
export const dataRequests: EndpointFamily = ({api, page}, world) => {
  const requestsOf = (id: string) => world.dataRequests.filter(({memberId}) => memberId === id).reverse();

  api.get('/privacy/me/requests', context => ok(context, {items: requestsOf(context.var.member.profile.id)}));

  api.post('/privacy/me/requests', async context => {
    const {type, details} = await bodyOf(context);
    const kind = KINDS[asText(type)];
    if (!kind) throw badRequest('There is no such kind of request.');
    const request: DataRequest = {
      id: crypto.randomUUID(),
      memberId: context.var.member.profile.id,
      reference: `DP-${String(world.dataRequests.length + 1).padStart(4, '0')}`,
      type: asText(type),
      typeLabel: kind.label,
      details: asText(details) || undefined,
      status: 'OPEN',
      clock: {receivedAt: isoNow(world), dueAt: isoNow(world, kind.days * DAY)},
    };
    world.dataRequests.push(request);
    return ok(context, request);
  });

  api.get('/users/me/export', context => {
    const {profile} = context.var.member;
    return ok(context, {
      exportedAt: isoNow(world),
      account: profile,
      consent: world.consents.byMember[profile.id] ?? null,
      dataRequests: requestsOf(profile.id),
    });
  });

  page.action('data-request', ({id, status, letter}) => {
    const request = world.dataRequests.find(known => known.id === id);
    if (!request) return;
    request.status = status as DataRequest['status'];
    request.letter = letter?.trim() || undefined;
  });

  const listItem = ({
    id,
    memberId,
    reference,
    typeLabel,
    details,
    status,
    clock,
    letter,
  }: DataRequest) => html`<li>
    <strong>${typeLabel}</strong> <code>${status}</code><br>
    <small>${reference} · ${memberById(world, memberId)?.profile.fullName} · due ${clock.dueAt.slice(0, 10)}</small>
    ${details && html`<p>“${details}”</p>`} ${letter && html`<p>Answered: “${letter}”</p>`}
    <form method="post" action="/practice/do/data-request">
      <input type="hidden" name="id" value="${id}">
      <label>Answer <textarea name="letter" rows="2" cols="30"></textarea></label>
      <button name="status" value="IN_PROGRESS">Being handled</button>
      <button name="status" value="COMPLETED">Answer</button>
      <button name="status" value="REFUSED">Refuse</button>
    </form>
  </li>`;

  page.section('Data requests', () =>
    world.dataRequests.length === 0
      ? html`<p>What members ask about their data comes here.</p>`
      : html`<ul>${world.dataRequests.map(listItem).reverse()}</ul>`,
  );
};
