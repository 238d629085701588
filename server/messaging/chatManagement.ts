import type {Context} from 'hono';
import {asList, asText} from '../../src/core/readers';
import {bodyOf, notFound, ok, Refusal} from '../core/answers';
import {isoNow, MINUTE, nowIn} from '../core/clock';
import type {EndpointFamily, RequestEnv} from '../core/server';
import {memberById} from '../members';
import {conversationFor, peopleIn, rightsIn, type StoredMessage} from './conversations';
import {publishConversationChange, publishMessage, publishUnreadCounts} from './publish';
import {canResolveReports, conversationView, messageView} from './views';

const DELETE_WITHIN_MS = 15 * MINUTE;

/** A member's report of a message to the moderators. */
export interface Report {
  id: string;
  messageId: string;
  reporterId: string;
  reason: string;
  createdAt: string;
}

const forbidden = () => new Refusal(403, 'forbidden', 'You can’t do this here.');

/** Changes to a conversation and its messages: muting, closing, pinning, deleting, reporting. */
export const chatManagement: EndpointFamily = ({api}, world) => {
  const requestedConversation = (context: Context<RequestEnv>) => {
    const conversation = conversationFor(world, context.var.member, context.req.param('id'));
    return {conversation, member: context.var.member, rights: rightsIn(conversation, context.var.member)};
  };

  api.patch('/chat/conversations/:id', async context => {
    const {conversation, member, rights} = requestedConversation(context);
    const change = await bodyOf(context);
    if ('mutedUntil' in change) conversation.mutedUntil[member.profile.id] = asText(change.mutedUntil);
    else if (!rights.canManage) throw forbidden();
    else if ('pausedUntil' in change) conversation.pausedUntil = asText(change.pausedUntil) || null;
    else if ('closed' in change) conversation.closedAt = change.closed ? isoNow(world) : null;
    publishConversationChange(world, conversation);
    return ok(context, conversationView(world, conversation, member));
  });

  api.post('/chat/conversations/:id/participants', async context => {
    const {conversation, member, rights} = requestedConversation(context);
    if (!rights.canManage || conversation.kind !== 'GROUP') throw forbidden();
    const {userIds} = await bodyOf(context);
    const added = world.members.filter(
      ({profile}) =>
        asList(userIds).includes(profile.id) && profile.organizationId === conversation.organizationId,
    );
    conversation.peopleIds = [
      ...new Set([...conversation.peopleIds, ...added.map(({profile}) => profile.id)]),
    ];
    publishConversationChange(world, conversation);
    for (const person of added) publishUnreadCounts(world, person);
    return ok(context, conversationView(world, conversation, member));
  });

  api.delete('/chat/conversations/:id/participants/:personId', context => {
    const {conversation, member, rights} = requestedConversation(context);
    if (!rights.canManage || conversation.kind !== 'GROUP') throw forbidden();
    const removed = memberById(world, context.req.param('personId'));
    conversation.peopleIds = conversation.peopleIds.filter(id => id !== removed?.profile.id);
    publishConversationChange(world, conversation);
    if (removed) publishUnreadCounts(world, removed);
    return ok(context, conversationView(world, conversation, member));
  });

  /** Returns the message that the request names, if the member may read it, and what she may do in its conversation. */
  const requestedMessage = (context: Context<RequestEnv>) => {
    const message = world.chatMessages.find(({id}) => id === context.req.param('id'));
    if (!message) throw notFound('This message does not exist.');
    const {member} = context.var;
    const conversation = conversationFor(world, member, message.conversationId);
    return {message, member, conversation, rights: rightsIn(conversation, member)};
  };

  api.delete('/chat/messages/:id', context => {
    const {message, member, conversation, rights} = requestedMessage(context);
    const isOwn = message.senderId === member.profile.id;
    const isNew = nowIn(world) - Date.parse(message.createdAt) < DELETE_WITHIN_MS;
    if (!rights.canModerate && !(isOwn && isNew)) throw forbidden();
    message.gone = isOwn ? 'deleted' : 'removed';
    publishMessage(world, conversation, 'chat.message.updated', message);
    for (const person of peopleIn(world, conversation)) publishUnreadCounts(world, person);
    return ok(context, messageView(world, message, member));
  });

  for (const [path, pinned] of [
    ['pin', true],
    ['unpin', false],
  ] as const) {
    api.post(`/chat/messages/:id/${path}`, context => {
      const {message, member, conversation, rights} = requestedMessage(context);
      if (!rights.canManage && !rights.canModerate) throw forbidden();
      message.pinned = pinned;
      publishMessage(world, conversation, 'chat.message.updated', message);
      return ok(context, messageView(world, message, member));
    });
  }

  api.post('/chat/messages/:id/report', async context => {
    const {message, member} = requestedMessage(context);
    const {reason} = await bodyOf(context);
    world.chatReports.push({
      id: crypto.randomUUID(),
      messageId: message.id,
      reporterId: member.profile.id,
      reason: asText(reason),
      createdAt: isoNow(world),
    });
    return ok(context, {});
  });

  const conversationOf = ({conversationId}: StoredMessage) =>
    world.conversations.find(({id}) => id === conversationId)!;

  /** Returns the reports that this member may decide on. */
  const reportsFor = ({var: {member}}: Context<RequestEnv>) =>
    world.chatReports.flatMap(report => {
      const message = world.chatMessages.find(({id}) => id === report.messageId);
      return message && canResolveReports(conversationOf(message), member) ? [{report, message}] : [];
    });

  api.get('/chat/reports', context => {
    const nameOf = (id: string) =>
      world.members.find(({profile}) => profile.id === id)?.profile.fullName ?? null;
    return ok(
      context,
      reportsFor(context).map(({report: {id, reason, createdAt, reporterId}, message}) => ({
        id,
        reason,
        createdAt,
        reporterName: nameOf(reporterId),
        message: messageView(world, message, context.var.member),
      })),
    );
  });

  api.patch('/chat/reports/:id', async context => {
    const found = reportsFor(context).find(({report}) => report.id === context.req.param('id'));
    if (!found) throw notFound('This report has been decided on already.');
    if ((await bodyOf(context)).action === 'REMOVE') {
      found.message.gone = 'removed';
      publishMessage(world, conversationOf(found.message), 'chat.message.updated', found.message);
    }
    world.chatReports = world.chatReports.filter(report => report !== found.report);
    return ok(context, {});
  });
};
