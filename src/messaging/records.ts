import {asList, asNumber, asRecord, asText, isRecord, textOrNull} from '../core/readers';

export type ConversationKind = 'DESK' | 'DIRECT' | 'GROUP' | 'ANNOUNCEMENT' | 'VISITOR';

export interface Attachment {
  id: string;
  /** A photo; every other kind is a document. */
  isPhoto: boolean;
  url: string;
  width: number | null;
  height: number | null;
  name: string;
  sizeBytes: number;
}

/** The message that another one answers. */
export interface Quote {
  id: string;
  body: string;
  senderName: string | null;
}

export interface ChatMessage {
  id: string;
  conversationId: string;
  sender: {name: string; label: string | null} | null;
  fromStaff: boolean;
  mine: boolean;
  body: string;
  replyTo: Quote | null;
  attachments: Attachment[];
  deleted: boolean;
  removedByModerator: boolean;
  pinned: boolean;
  createdAt: string;
  /** How many others have read the message. */
  readBy: number;
}

export interface Person {
  id: string;
  name: string;
  label: string | null;
  isStaff: boolean;
}

export interface Conversation {
  id: string;
  kind: ConversationKind;
  title: string;
  subtitle: string | null;
  participantCount: number;
  participants: Person[];
  areaName: string | null;
  closed: boolean;
  pausedUntil: string | null;
  muted: boolean;
  unread: number;
  pinned: ChatMessage[];
  lastMessage: {senderName: string | null; body: string; at: string} | null;
  you: {canSend: boolean; canManage: boolean; canModerate: boolean; isDesk: boolean};
}

const KINDS: ConversationKind[] = ['DESK', 'DIRECT', 'GROUP', 'ANNOUNCEMENT', 'VISITOR'];

function readAttachment(answer: unknown): Attachment {
  const {id, kind, url, width, height, name, sizeBytes} = asRecord(answer);
  return {
    id: asText(id),
    isPhoto: kind === 'IMAGE',
    url: asText(url),
    width: asNumber(width),
    height: asNumber(height),
    name: asText(name),
    sizeBytes: asNumber(sizeBytes) ?? 0,
  };
}

/** Returns null if a response or a live update holds no message. */
export function readMessage(answer: unknown): ChatMessage | null {
  if (!isRecord(answer)) return null;
  const {id, conversationId, sender, replyTo} = answer;
  if (!asText(id) || !asText(conversationId)) return null;
  const {name, label} = asRecord(sender);
  const quoted = asRecord(replyTo);
  return {
    id: asText(id),
    conversationId: asText(conversationId),
    sender: asText(name) ? {name: asText(name), label: textOrNull(label)} : null,
    fromStaff: answer.fromStaff === true,
    mine: answer.mine === true,
    body: asText(answer.body),
    replyTo: asText(quoted.id)
      ? {id: asText(quoted.id), body: asText(quoted.body), senderName: textOrNull(quoted.senderName)}
      : null,
    attachments: asList(answer.attachments).map(readAttachment),
    deleted: answer.deleted === true,
    removedByModerator: answer.removedByModerator === true,
    pinned: answer.pinned === true,
    createdAt: asText(answer.createdAt),
    readBy: asNumber(answer.readBy) ?? 0,
  };
}

export const readMessages = (answer: unknown): ChatMessage[] =>
  asList(answer, 'items', 'messages')
    .map(readMessage)
    .filter(message => message !== null);

export function readPerson(answer: unknown): Person {
  const {id, name, label, isStaff} = asRecord(answer);
  return {id: asText(id), name: asText(name), label: textOrNull(label), isStaff: isStaff === true};
}

export function readConversation(answer: unknown): Conversation {
  const record = asRecord(answer);
  const {canSend, canManage, canModerate, role} = asRecord(record.you);
  const last = isRecord(record.lastMessage) ? record.lastMessage : null;
  return {
    id: asText(record.id),
    kind: KINDS.find(kind => kind === record.kind) ?? 'DESK',
    title: asText(record.title),
    subtitle: textOrNull(record.subtitle),
    participantCount: asNumber(record.participantCount) ?? 0,
    participants: asList(record.participants).map(readPerson),
    areaName: textOrNull(asRecord(record.area).name),
    closed: record.closed === true,
    pausedUntil: textOrNull(record.pausedUntil),
    muted: record.muted === true,
    unread: asNumber(record.unread) ?? 0,
    pinned: readMessages(record.pinned),
    lastMessage: last && {
      senderName: textOrNull(last.senderName),
      body: asText(last.body),
      at: asText(last.at),
    },
    you: {
      canSend: canSend === true,
      canManage: canManage === true,
      canModerate: canModerate === true,
      isDesk: role === 'DESK',
    },
  };
}
