import {containsWords} from '../../src/core/containsWords';
import {asList, asNumber, asText} from '../../src/core/readers';
import {canAnnounce, canUseStaffInbox} from '../../src/messaging/roles';
import {badRequest, bodyOf, notFound, ok, Refusal} from '../core/answers';
import type {EndpointFamily} from '../core/server';
import type {Member} from '../members';
import type {World} from '../world';
import {attachmentsFrom} from './chatFiles';
import {
  type Area,
  addMessage,
  canRead,
  conversationFor,
  markReadUpTo,
  messagesIn,
  newConversation,
  rightsIn,
  type StoredConversation,
  unreadIn,
  unreadOf,
} from './conversations';
import {publishNewMessage, publishReadMark, publishUnreadCounts} from './publish';
import {conversationView, messageView, personView} from './views';

const PAGE_SIZE = 20;
const MAX_CHARACTERS = 5000;

const areas: Area[] = [
  {level: 'COUNTY', code: '047', name: 'Nairobi City'},
  {level: 'CONSTITUENCY', code: '274', name: 'Westlands'},
  {level: 'WARD', code: '1368', name: 'Kangemi'},
  {level: 'COUNTY', code: '042', name: 'Kisumu'},
];

export function readMessageText(value: unknown) {
  const text = asText(value).trim();
  if (text.length > MAX_CHARACTERS) throw badRequest(`A message has ${MAX_CHARACTERS} characters at most.`);
  return text;
}

const forbidden = (message: string) => new Refusal(403, 'forbidden', message);

/**
 * Returns the member's conversations, first the one with the newest message. `cursor` is the time of the last one that
 * she has seen, not a number of rows: while she reads unread conversations, they leave the list.
 */
function conversationsOf(world: World, member: Member, wanted: Record<string, string>) {
  const lastNumber = (conversation: StoredConversation) =>
    messagesIn(world, conversation).at(-1)?.number ?? 0;
  return world.conversations
    .filter(conversation => canRead(conversation, member))
    .filter(({kind}) => !wanted.kind || kind === wanted.kind)
    .filter(conversation => wanted.unread !== 'true' || unreadIn(world, conversation, member) > 0)
    .sort((one, other) => lastNumber(other) - lastNumber(one))
    .map(conversation => conversationView(world, conversation, member))
    .filter(({lastMessage}) => !wanted.cursor || (lastMessage?.at ?? '') < wanted.cursor)
    .filter(({title, subtitle, lastMessage}) =>
      containsWords([title, subtitle, lastMessage?.body].join(' '), wanted.q ?? ''),
    );
}

/** Conversations and their messages. */
export const chat: EndpointFamily = ({api}, world) => {
  api.get('/chat/unread', context => ok(context, unreadOf(world, context.var.member)));

  api.get('/chat/conversations', context => {
    const found = conversationsOf(world, context.var.member, context.req.query());
    const items = found.slice(0, PAGE_SIZE);
    const nextCursor = found.length > PAGE_SIZE ? items.at(-1)!.lastMessage?.at : null;
    return ok(context, {items, nextCursor});
  });

  api.post('/chat/conversations', async context => {
    const {member} = context.var;
    const {kind, title, participantIds, audience, body} = await bodyOf(context);
    if (!canUseStaffInbox(member.profile)) throw forbidden('Only staff can start this.');
    if (kind === 'ANNOUNCEMENT' && !canAnnounce(member.profile)) throw forbidden('You can’t announce.');
    const people = world.members.filter(
      ({profile}) =>
        asList(participantIds).includes(profile.id) &&
        profile.organizationId === member.profile.organizationId,
    );
    if (kind !== 'ANNOUNCEMENT' && people.length === 0) throw badRequest('Choose somebody.');

    const peopleIds = [member, ...people].map(({profile}) => profile.id);
    const text = readMessageText(body);
    const existing = world.conversations.find(
      other =>
        kind === 'DIRECT' && other.kind === 'DIRECT' && peopleIds.every(id => other.peopleIds.includes(id)),
    );
    const conversation =
      existing ??
      newConversation(world, member, {
        kind: kind === 'DIRECT' || kind === 'ANNOUNCEMENT' ? kind : 'GROUP',
        title: kind === 'DIRECT' ? '' : asText(title).trim(),
        peopleIds: kind === 'ANNOUNCEMENT' ? [] : peopleIds,
        audience: kind === 'ANNOUNCEMENT' ? audienceOf(audience) : undefined,
      });
    if (text)
      publishNewMessage(world, conversation, addMessage(world, conversation, member, {body: text}), member);
    return ok(context, conversationView(world, conversation, member));
  });

  api.post('/chat/desk', async context => {
    const {member} = context.var;
    const {subject, body, fileIds} = await bodyOf(context);
    if (!member.profile.organizationId) throw forbidden('You are in no organisation yet.');
    const text = readMessageText(body);
    if (!text) throw badRequest('Write something first.');
    const conversation = newConversation(world, member, {
      kind: 'DESK',
      title: asText(subject).trim(),
      peopleIds: [member.profile.id],
    });
    const attachments = attachmentsFrom(world, member, fileIds);
    publishNewMessage(
      world,
      conversation,
      addMessage(world, conversation, member, {body: text, attachments}),
      member,
    );
    return ok(context, conversationView(world, conversation, member));
  });

  api.get('/chat/conversations/:id', context => {
    const {member} = context.var;
    const conversation = conversationFor(world, member, context.req.param('id'));
    return ok(context, conversationView(world, conversation, member));
  });

  api.get('/chat/conversations/:id/messages', context => {
    const {member} = context.var;
    const conversation = conversationFor(world, member, context.req.param('id'));
    const {before, limit} = context.req.query();
    const older = messagesIn(world, conversation).filter(({createdAt}) => !before || createdAt < before);
    const page = older.slice(-(asNumber(limit) || 50));
    return ok(
      context,
      page.map(message => messageView(world, message, member)),
    );
  });

  api.post('/chat/conversations/:id/messages', async context => {
    const {member} = context.var;
    const conversation = conversationFor(world, member, context.req.param('id'));
    const {body, replyToId, fileIds} = await bodyOf(context);
    if (conversation.closedAt) throw forbidden('This conversation is closed.');
    if (!rightsIn(conversation, member).canSend) throw forbidden('Only staff write here.');
    const text = readMessageText(body);
    const attachments = attachmentsFrom(world, member, fileIds);
    if (!text && attachments.length === 0) throw badRequest('Write something first.');
    const message = addMessage(world, conversation, member, {
      body: text,
      replyToId: asText(replyToId) || null,
      attachments,
    });
    publishNewMessage(world, conversation, message, member);
    return ok(context, messageView(world, message, member));
  });

  api.post('/chat/conversations/:id/read', async context => {
    const {member} = context.var;
    const conversation = conversationFor(world, member, context.req.param('id'));
    const {messageId} = await bodyOf(context);
    const message = messagesIn(world, conversation).find(({id}) => id === messageId);
    if (!message) throw notFound();
    if (markReadUpTo(conversation, member, message.number)) {
      publishReadMark(world, conversation);
      publishUnreadCounts(world, member);
    }
    return ok(context, {});
  });

  api.get('/chat/people', context => {
    const {id, organizationId} = context.var.member.profile;
    const search = (context.req.query('q') ?? '').trim();
    const found = world.members.filter(
      ({state, profile}) =>
        state === 'ACTIVE' &&
        profile.id !== id &&
        profile.organizationId === organizationId &&
        (containsWords(profile.fullName ?? '', search) || profile.phone?.includes(search)),
    );
    return ok(context, search.length < 2 ? [] : found.map(personView));
  });

  api.get('/me/areas', context => {
    const {profile} = context.var.member;
    const own = areas.filter(({name}) => [profile.county, profile.constituency, profile.ward].includes(name));
    if (canAnnounce(profile)) return ok(context, {national: true, areas});
    return ok(context, {national: false, areas: canUseStaffInbox(profile) ? own : []});
  });
};

function audienceOf(audience: unknown): {all: true} | {areas: Area[]} {
  const chosen = asList(audience, 'areas').map(area => asText(Reflect.get(Object(area), 'code')));
  const named = areas.filter(({code}) => chosen.includes(code));
  if (named.length > 0) return {areas: named};
  if (Reflect.get(Object(audience), 'all') === true) return {all: true};
  throw badRequest('Choose who gets it.');
}
