import {html} from 'hono/html';
import {containsWords} from '../../src/core/containsWords';
import {asText} from '../../src/core/readers';
import {badRequest, bodyOf, notFound, ok, Refusal} from '../core/answers';
import {isoNow} from '../core/clock';
import {button} from '../core/page';
import type {EndpointFamily} from '../core/server';
import {type Member, memberById, organisationOf} from '../members';
import type {World} from '../world';
import {readMessageText} from './chat';
import {canRead, messagesIn, unreadIn} from './conversations';

export interface SupportTicket {
  id: string;
  reference: string;
  memberId: string;
  subject: string;
  category: string;
  priority: string;
  status: 'OPEN' | 'PENDING' | 'RESOLVED' | 'CLOSED';
  createdAt: string;
  updatedAt: string;
  lastStaffReplyAt: string | null;
  unread: boolean;
  messages: {id: string; body: string; byMember: boolean; at: string}[];
}

/** Problems with the app itself go to Quillmere, not to the organisation. */
const isEscalated = ({category}: SupportTicket) => category === 'PLATFORM';

const newTicketMessage = (world: World, body: string, byMember: boolean) => ({
  id: crypto.randomUUID(),
  body,
  byMember,
  at: isoNow(world),
});

export function openTicket(
  world: World,
  memberId: string,
  {body, ...ticket}: Pick<SupportTicket, 'subject' | 'category' | 'priority'> & {body: string},
): SupportTicket {
  const opened: SupportTicket = {
    id: crypto.randomUUID(),
    reference: `QM-${String(1042 + world.supportTickets.length)}`,
    memberId,
    ...ticket,
    status: 'OPEN',
    createdAt: isoNow(world),
    updatedAt: isoNow(world),
    lastStaffReplyAt: null,
    unread: false,
    messages: [newTicketMessage(world, body, true)],
  };
  world.supportTickets.push(opened);
  return opened;
}

function ticketSummary(world: World, ticket: SupportTicket, member: Member) {
  const {memberId: _, messages: __, ...row} = ticket;
  return {...row, escalated: isEscalated(ticket), organization: {name: organisationOf(world, member)?.name}};
}

function ticketView(world: World, ticket: SupportTicket, member: Member) {
  const support = isEscalated(ticket) ? 'Quillmere support' : 'Support desk';
  const messages = ticket.messages.map(({id, body, byMember, at}) => ({
    id,
    body,
    internal: false,
    authorKind: byMember ? 'REQUESTER' : 'STAFF',
    authorName: byMember ? member.profile.fullName : support,
    mine: byMember,
    createdAt: at,
  }));
  return {...ticketSummary(world, ticket, member), messages};
}

/** Support tickets, and on the practice page the support desk that answers them. */
export const tickets: EndpointFamily = ({api, page}, world) => {
  const ticketsOf = ({profile}: Member) =>
    world.supportTickets
      .filter(({memberId}) => memberId === profile.id)
      .sort((one, other) => (one.updatedAt < other.updatedAt ? 1 : -1));
  const ticketOf = (member: Member, id: string) => {
    const ticket = ticketsOf(member).find(known => known.id === id);
    if (!ticket) throw notFound('This ticket does not exist.');
    return ticket;
  };
  const deskConversationsOf = (member: Member) =>
    world.conversations.filter(
      conversation =>
        conversation.kind === 'DESK' &&
        conversation.peopleIds.includes(member.profile.id) &&
        canRead(conversation, member),
    );

  api.get('/support/unread', context => {
    const {member} = context.var;
    const unreadMessages = deskConversationsOf(member).reduce(
      (sum, conversation) => sum + unreadIn(world, conversation, member),
      0,
    );
    const answered = ticketsOf(member).filter(({unread}) => unread).length;
    return ok(context, {messages: {mine: unreadMessages}, tickets: {mine: answered}});
  });

  api.get('/support/messages/mine', context => {
    const {member} = context.var;
    const {search = '', limit = '50', unread} = context.req.query();
    const found = deskConversationsOf(member)
      .filter(({title}) => containsWords(title, search))
      .map(conversation => ({
        conversation,
        last: messagesIn(world, conversation).at(-1),
        unreadCount: unreadIn(world, conversation, member),
      }))
      .filter(({unreadCount}) => unread !== 'true' || unreadCount > 0)
      .sort((one, other) => (other.last?.number ?? 0) - (one.last?.number ?? 0))
      .map(({conversation, last, unreadCount}) => ({
        id: conversation.id,
        subject: conversation.title,
        unread: unreadCount,
        lastMessage: last && {mine: last.senderId === member.profile.id, body: last.gone ? '' : last.body},
        lastMessageAt: last?.createdAt,
        startedByStaff: conversation.startedBy !== member.profile.id,
        closedAt: conversation.closedAt,
        organization: {name: organisationOf(world, member)?.name},
      }));
    return ok(context, {items: found.slice(0, Number(limit)), total: found.length});
  });

  api.get('/support/tickets/mine', context => {
    const {member} = context.var;
    const {search = '', limit = '100'} = context.req.query();
    const found = ticketsOf(member).filter(({subject, reference}) =>
      containsWords(`${subject} ${reference}`, search),
    );
    const items = found.slice(0, Number(limit)).map(ticket => ticketSummary(world, ticket, member));
    return ok(context, {items, total: found.length});
  });

  api.post('/support/tickets/mine', async context => {
    const {member} = context.var;
    const {subject, category, priority, body} = await bodyOf(context);
    const text = readMessageText(body);
    const title = asText(subject).trim();
    if (title.length < 3 || !text) throw badRequest('Say what is wrong.');
    const ticket = openTicket(world, member.profile.id, {
      subject: title,
      category: asText(category) || 'GENERAL',
      priority: asText(priority) || 'MEDIUM',
      body: text,
    });
    return ok(context, ticketView(world, ticket, member));
  });

  api.get('/support/tickets/mine/:id', context => {
    const {member} = context.var;
    const ticket = ticketOf(member, context.req.param('id'));
    ticket.unread = false;
    return ok(context, ticketView(world, ticket, member));
  });

  api.post('/support/tickets/mine/:id/messages', async context => {
    const {member} = context.var;
    const ticket = ticketOf(member, context.req.param('id'));
    const text = readMessageText((await bodyOf(context)).body);
    if (!text) throw badRequest('Write something first.');
    if (ticket.status === 'CLOSED') throw new Refusal(409, 'ticket_closed', 'This ticket is closed.');
    ticket.messages.push(newTicketMessage(world, text, true));
    Object.assign(ticket, {status: 'OPEN', updatedAt: isoNow(world)});
    return ok(context, ticketView(world, ticket, member));
  });

  page.action('answer-ticket', ({id, text = ''}) => {
    const ticket = world.supportTickets.find(known => known.id === id);
    if (!ticket || !text.trim()) return;
    ticket.messages.push(newTicketMessage(world, text.trim(), false));
    const at = isoNow(world);
    Object.assign(ticket, {status: 'PENDING', updatedAt: at, lastStaffReplyAt: at, unread: true});
  });
  for (const [action, status] of [
    ['resolve-ticket', 'RESOLVED'],
    ['close-ticket', 'CLOSED'],
  ] as const) {
    page.action(action, ({id}) => {
      const ticket = world.supportTickets.find(known => known.id === id);
      if (ticket) Object.assign(ticket, {status, updatedAt: isoNow(world)});
    });
  }

  page.section('Support tickets', () => {
    const listItem = (ticket: SupportTicket) => html`<li>
      <strong>${ticket.subject}</strong> <code>${ticket.reference}</code> <code>${ticket.status}</code><br>
      <small>${memberById(world, ticket.memberId)?.profile.fullName} · ${ticket.category} · ${ticket.priority}</small><br>
      ${ticket.messages.at(-1)!.body}
      <span class="row">
        <form method="post" action="/practice/do/answer-ticket">
          <input type="hidden" name="id" value="${ticket.id}">
          <label>Answer <input name="text" required></label>
          <button>Send</button>
        </form>
        ${button('Resolve', 'resolve-ticket', {id: ticket.id})} ${button('Close', 'close-ticket', {id: ticket.id})}
      </span>
    </li>`;
    return html`<ul>${world.supportTickets.toReversed().map(listItem)}</ul>`;
  });
};
