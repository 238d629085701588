import {nowIn} from '../core/clock';
import {publish} from '../liveUpdates';
import type {Member} from '../members';
import {sendPush} from '../push';
import type {World} from '../world';
import {
  canRead,
  peopleIn,
  type StoredConversation,
  type StoredMessage,
  unreadIn,
  unreadOf,
} from './conversations';
import {messageView} from './views';

const channelOf = ({id}: StoredConversation) => `chat:${id}`;

export const publishUnreadCounts = (world: World, member: Member) =>
  publish(world, `user:${member.profile.id}`, 'chat.unread', unreadOf(world, member));

export const publishConversationChange = (world: World, conversation: StoredConversation) =>
  publish(world, channelOf(conversation), 'chat.conversation.updated', {id: conversation.id});

export const publishReadMark = (world: World, conversation: StoredConversation) =>
  publish(world, channelOf(conversation), 'chat.read', {id: conversation.id});

/** Sends a message to all members who have the conversation open, each with her own view of the message. */
export function publishMessage(
  world: World,
  conversation: StoredConversation,
  type: 'chat.message.created' | 'chat.message.updated',
  message: StoredMessage,
) {
  publish(world, channelOf(conversation), type, listener =>
    canRead(conversation, listener) ? messageView(world, message, listener) : undefined,
  );
}

/**
 * Publishes a new message. Everybody but its sender gets new unread counts and, unless she has muted the conversation,
 * a push message. The desk's staff get none for a colleague's answer.
 */
export function publishNewMessage(
  world: World,
  conversation: StoredConversation,
  message: StoredMessage,
  sender: Member,
) {
  publishMessage(world, conversation, 'chat.message.created', message);
  for (const person of peopleIn(world, conversation)) {
    const {id} = person.profile;
    if (id === sender.profile.id) continue;
    publishUnreadCounts(world, person);
    if (unreadIn(world, conversation, person) === 0) continue;
    if (Date.parse(conversation.mutedUntil[id] ?? '') > nowIn(world)) continue;
    const title = conversation.title || sender.profile.fullName || 'Quillmere';
    // Leave the message's text out: anybody can read a locked screen.
    const data = {screen: 'chat', kind: 'chat', conversationId: conversation.id};
    sendPush(world, id, {title, body: 'You have a new message.'}, data);
  }
}
