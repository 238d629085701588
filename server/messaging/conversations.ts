import {asText} from '../../src/core/readers';
import {canModerate, canUseStaffInbox} from '../../src/messaging/roles';
import {notFound} from '../core/answers';
import {isoNow, nowIn} from '../core/clock';
import type {Member} from '../members';
import type {World} from '../world';

type Kind = 'DESK' | 'DIRECT' | 'GROUP' | 'ANNOUNCEMENT';
export interface Area {
  level: string;
  code: string;
  name: string;
}

export interface StoredConversation {
  id: string;
  kind: Kind;
  organizationId: string;
  /** Empty for a conversation between two people, in which each sees the other's name as the title. */
  title: string;
  /** The people in the conversation, without the desk's staff. An announcement has an audience instead. */
  peopleIds: string[];
  audience?: {all: true} | {areas: Area[]};
  startedBy: string;
  closedAt: string | null;
  pausedUntil: string | null;
  mutedUntil: Record<string, string>;
  /** The number of the last message that each person has read. */
  readUpTo: Record<string, number>;
}

export interface Attachment {
  id: string;
  kind: 'IMAGE' | 'DOCUMENT';
  url: string;
  name: string;
  sizeBytes: number;
}

export interface StoredMessage {
  id: string;
  /** Higher for each new message on the server. */
  number: number;
  conversationId: string;
  senderId: string;
  /** True if the message was written in the organisation's name. */
  fromStaff: boolean;
  body: string;
  replyToId: string | null;
  attachments: Attachment[];
  /** Why the text isn't shown any more: its sender has deleted it, or a moderator has removed it. */
  gone: 'deleted' | 'removed' | null;
  pinned: boolean;
  createdAt: string;
}

export const isStaffOf = ({organizationId}: StoredConversation, {profile}: Member) =>
  canUseStaffInbox(profile) && profile.organizationId === organizationId;

const isInArea = ({profile}: Member, {name}: Area) =>
  [profile.county, profile.constituency, profile.ward].includes(name);

export function canRead(conversation: StoredConversation, member: Member): boolean {
  const {kind, peopleIds, audience, organizationId} = conversation;
  if (peopleIds.includes(member.profile.id)) return true;
  if (kind === 'DESK') return isStaffOf(conversation, member);
  if (kind !== 'ANNOUNCEMENT' || member.profile.organizationId !== organizationId) return false;
  return (
    canModerate(member.profile) ||
    !audience ||
    'all' in audience ||
    audience.areas.some(area => isInArea(member, area))
  );
}

export const peopleIn = (world: World, conversation: StoredConversation) =>
  world.members.filter(member => member.state === 'ACTIVE' && canRead(conversation, member));

export const messagesIn = (world: World, {id}: StoredConversation) =>
  world.chatMessages.filter(({conversationId}) => conversationId === id);

/** Returns a conversation to the people in it. Others get a 404, so that they don't learn that it exists. */
export function conversationFor(world: World, member: Member, id: string | undefined) {
  const conversation = world.conversations.find(known => known.id === id);
  if (!conversation || !canRead(conversation, member)) throw notFound('This conversation does not exist.');
  return conversation;
}

export function rightsIn(conversation: StoredConversation, member: Member) {
  const {kind, peopleIds, startedBy} = conversation;
  const isStaff = isStaffOf(conversation, member);
  const isLead = isStaff && canModerate(member.profile);
  const isOwn = peopleIds.includes(member.profile.id);
  const answersAsDesk = kind === 'DESK' && isStaff && !isOwn;
  return {
    canSend: kind === 'ANNOUNCEMENT' ? isLead : isOwn || answersAsDesk,
    canManage:
      kind === 'ANNOUNCEMENT' ? isLead : answersAsDesk || (isStaff && startedBy === member.profile.id),
    canModerate: isLead,
    role: answersAsDesk ? 'DESK' : 'MEMBER',
  };
}

/** Returns how many messages are new to a member. What one of the desk's staff has answered is new to none of them. */
export function unreadIn(world: World, conversation: StoredConversation, member: Member) {
  const {id} = member.profile;
  const messages = messagesIn(world, conversation);
  const isAtDesk = rightsIn(conversation, member).role === 'DESK';
  const answeredUpTo = (isAtDesk && messages.findLast(({fromStaff}) => fromStaff)?.number) || 0;
  const readUpTo = Math.max(answeredUpTo, conversation.readUpTo[id] ?? 0);
  return messages.filter(({number, senderId}) => senderId !== id && number > readUpTo).length;
}

/** Returns how many unread messages a member has, in all and in each conversation. */
export function unreadOf(world: World, member: Member) {
  const counts = world.conversations
    .filter(conversation => canRead(conversation, member))
    .map(conversation => [conversation.id, unreadIn(world, conversation, member)] as const)
    .filter(([, count]) => count > 0);
  return {
    total: counts.reduce((sum, [, count]) => sum + count, 0),
    byConversation: Object.fromEntries(counts),
  };
}

export function markReadUpTo(conversation: StoredConversation, {profile: {id}}: Member, number: number) {
  const before = conversation.readUpTo[id] ?? 0;
  conversation.readUpTo[id] = Math.max(before, number);
  return number > before;
}

export function newConversation(
  world: World,
  member: Member,
  more: Pick<StoredConversation, 'kind' | 'title' | 'peopleIds' | 'audience'>,
): StoredConversation {
  const conversation: StoredConversation = {
    id: crypto.randomUUID(),
    organizationId: asText(member.profile.organizationId),
    startedBy: member.profile.id,
    closedAt: null,
    pausedUntil: null,
    mutedUntil: {},
    readUpTo: {},
    ...more,
  };
  world.conversations.push(conversation);
  return conversation;
}

type NewMessage = Partial<Pick<StoredMessage, 'replyToId' | 'attachments'>> & {body: string};

/** Adds a message. No two have the same time, since the app asks for the messages before a certain time. */
export function addMessage(
  world: World,
  conversation: StoredConversation,
  sender: Member,
  {body, replyToId = null, attachments = []}: NewMessage,
): StoredMessage {
  const last = world.chatMessages.at(-1);
  const isTaken = last && Date.parse(last.createdAt) >= nowIn(world);
  const message: StoredMessage = {
    id: crypto.randomUUID(),
    number: (last?.number ?? 0) + 1,
    conversationId: conversation.id,
    senderId: sender.profile.id,
    fromStaff: conversation.kind === 'ANNOUNCEMENT' || rightsIn(conversation, sender).role === 'DESK',
    body,
    replyToId,
    attachments,
    gone: null,
    pinned: false,
    createdAt: isTaken ? new Date(Date.parse(last.createdAt) + 1).toISOString() : isoNow(world),
  };
  world.chatMessages.push(message);
  markReadUpTo(conversation, sender, message.number);
  return message;
}
