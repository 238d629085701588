import {canModerate} from '../../src/messaging/roles';
import {nowIn} from '../core/clock';
import {type Member, memberById, organisationOf} from '../members';
import type {World} from '../world';
import {
  isStaffOf,
  messagesIn,
  peopleIn,
  rightsIn,
  type StoredConversation,
  type StoredMessage,
  unreadIn,
} from './conversations';

const LISTED_PEOPLE = 20;
const nameOf = (world: World, id: string) => memberById(world, id)?.profile.fullName ?? 'A former member';

export const personView = ({profile}: Member) => ({
  id: profile.id,
  name: profile.fullName,
  label: profile.role === 'MEMBER' ? undefined : profile.role?.toLowerCase().replaceAll('_', ' '),
  isStaff: profile.role !== 'MEMBER',
});

export function messageView(world: World, message: StoredMessage, reader: Member) {
  const conversation = world.conversations.find(({id}) => id === message.conversationId)!;
  const {id, conversationId, senderId, fromStaff, gone, pinned, createdAt, number} = message;
  // Search in this conversation only. Otherwise, a member could read any message whose id she knows, by replying to it.
  const quoted = messagesIn(world, conversation).find(other => other.id === message.replyToId);
  const readers = Object.entries(conversation.readUpTo).filter(
    ([personId, upTo]) => personId !== senderId && upTo >= number,
  );
  return {
    id,
    conversationId,
    sender: {name: nameOf(world, senderId), label: fromStaff ? 'Staff' : null},
    fromStaff,
    mine: senderId === reader.profile.id,
    body: gone ? '' : message.body,
    replyTo: quoted && {
      id: quoted.id,
      body: quoted.gone ? '' : quoted.body,
      senderName: nameOf(world, quoted.senderId),
    },
    attachments: gone ? [] : message.attachments,
    deleted: gone === 'deleted',
    removedByModerator: gone === 'removed',
    pinned,
    createdAt,
    editedAt: null,
    readBy: readers.length,
  };
}

export function conversationView(world: World, conversation: StoredConversation, member: Member) {
  const {id, kind, peopleIds, audience, pausedUntil, mutedUntil, closedAt} = conversation;
  const people = peopleIn(world, conversation).filter(
    person => kind !== 'DESK' || !isStaffOf(conversation, person) || peopleIds.includes(person.profile.id),
  );
  const others = people.filter(({profile}) => profile.id !== member.profile.id);
  const messages = messagesIn(world, conversation);
  const last = messages.at(-1);
  const you = rightsIn(conversation, member);
  const partner = others[0]?.profile.fullName;
  const area = audience && 'areas' in audience ? audience.areas[0] : undefined;
  return {
    id,
    kind,
    title:
      (kind === 'DIRECT' ? partner : conversation.title) ||
      (you.role === 'DESK' ? partner : organisationOf(world, member)?.name),
    subtitle: you.role === 'DESK' ? partner : null,
    participantCount: people.length,
    participants: people.slice(0, LISTED_PEOPLE).map(personView),
    area: area ? {name: area.name} : null,
    closed: closedAt !== null,
    pausedUntil,
    muted: Date.parse(mutedUntil[member.profile.id] ?? '') > nowIn(world),
    unread: unreadIn(world, conversation, member),
    pinned: messages
      .filter(({pinned, gone}) => pinned && !gone)
      .map(pinned => messageView(world, pinned, member)),
    lastMessage: last && {
      senderName: nameOf(world, last.senderId),
      body: last.gone ? '' : last.body,
      at: last.createdAt,
    },
    you,
  };
}

/** True for the moderators of the conversation's organisation: they decide on reports. */
export const canResolveReports = (conversation: StoredConversation, member: Member) =>
  isStaffOf(conversation, member) && canModerate(member.profile);
