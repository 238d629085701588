import {nowIn} from '../frame/clock';
import {publish} from '../liveUpdates';
import type {Member} from '../members';
import {sendPush} from '../push';
import type {World} from '../world';
import {isIn, peopleIn, type StoredConversation, type StoredMessage, unreadOf} from './conversations';
import {messageFor} from './views';

const channelOf = ({id}: StoredConversation) => `chat:${id}`;

export const tellUnread = (world: World, member: Member) =>
  publish(world, `user:${member.profile.id}`, 'chat.unread', unreadOf(world, member));

export const tellConversation = (world: World, conversation: StoredConversation) =>
  publish(world, channelOf(conversation), 'chat.conversation.updated', {id: conversation.id});

export const tellRead = (world: World, conversation: StoredConversation) =>
  publish(world, channelOf(conversation), 'chat.read', {id: conversation.id});

/** Each listener gets a message as it reads for her, and only while she is in the conversation. */
export function tellMessage(
  world: World,
  conversation: StoredConversation,
  type: 'chat.message.created' | 'chat.message.updated',
  message: StoredMessage,
) {
  publish(world, channelOf(conversation), type, listener =>
    isIn(conversation, listener) ? messageFor(world, message, listener) : undefined,
  );
}

/** Everybody else in the conversation learns of a new message, those who have muted it without a push. */
export function tellNewMessage(
  world: World,
  conversation: StoredConversation,
  message: StoredMessage,
  sender: Member,
) {
  tellMessage(world, conversation, 'chat.message.created', message);
  for (const person of peopleIn(world, conversation)) {
    const {id} = person.profile;
    if (id === sender.profile.id) continue;
    tellUnread(world, person);
    if (Date.parse(conversation.mutedUntil[id] ?? '') > nowIn(world)) continue;
    const title = conversation.title || sender.profile.fullName || 'Quillmere';
    // The text itself stays off the locked screen.
    const data = {screen: 'chat', kind: 'chat', conversationId: conversation.id};
    sendPush(world, id, {title, body: 'You have a new message.'}, data);
  }
}
