import {asList, asNumber, asRecord, asText, textOrNull} from '../../core/readers';
import type {TextKey, Translate} from '../../i18n';
import '../texts/tickets';

export interface TicketMessage {
  id: string;
  body: string;
  /** Written by the member herself. */
  mine: boolean;
  authorName: string;
  createdAt: string;
}

export interface SupportTicket {
  id: string;
  reference: string;
  subject: string;
  status: string;
  category: string;
  priority: string;
  createdAt: string;
  updatedAt: string;
  lastStaffReplyAt: string | null;
  unread: boolean;
  /** True when Quillmere's own support handles the ticket. */
  escalated: boolean;
  organizationName: string | null;
  messages: TicketMessage[];
}

function readTicketMessage(answer: unknown): TicketMessage {
  const {id, body, mine, authorKind, authorName, createdAt} = asRecord(answer);
  return {
    id: asText(id),
    body: asText(body),
    mine: mine === true || authorKind === 'REQUESTER',
    authorName: asText(authorName),
    createdAt: asText(createdAt),
  };
}

export function readTicket(answer: unknown): SupportTicket {
  const record = asRecord(answer);
  return {
    id: asText(record.id),
    reference: asText(record.reference),
    subject: asText(record.subject),
    status: asText(record.status),
    category: asText(record.category),
    priority: asText(record.priority),
    createdAt: asText(record.createdAt),
    updatedAt: asText(record.updatedAt),
    lastStaffReplyAt: textOrNull(record.lastStaffReplyAt),
    unread: Boolean(record.unread),
    escalated: record.escalated === true,
    organizationName: textOrNull(asRecord(record.organization).name),
    messages: asList(record.messages).map(readTicketMessage),
  };
}

export const readTickets = (answer: unknown) => {
  const items = asList(answer, 'items').map(readTicket);
  return {items, total: asNumber(asRecord(answer).total) ?? items.length};
};

const STATUS: Record<string, TextKey> = {
  OPEN: 'chat.tk.st.OPEN',
  PENDING: 'chat.tk.st.PENDING',
  RESOLVED: 'chat.tk.st.RESOLVED',
  CLOSED: 'chat.tk.st.CLOSED',
};
/** In the order in which members choose from them. TECHNICAL can't be chosen, but the server may set it. */
const CATEGORY: Record<string, TextKey> = {
  VOTING: 'chat.tk.cat.VOTING',
  VERIFICATION: 'chat.tk.cat.VERIFICATION',
  ACCOUNT: 'chat.tk.cat.ACCOUNT',
  ELECTION: 'chat.tk.cat.ELECTION',
  MEMBERSHIP: 'chat.tk.cat.MEMBERSHIP',
  GENERAL: 'chat.tk.cat.GENERAL',
  PLATFORM: 'chat.tk.cat.PLATFORM',
  TECHNICAL: 'chat.tk.cat.TECHNICAL',
};
const PRIORITY: Record<string, TextKey> = {
  LOW: 'chat.tk.pr.LOW',
  MEDIUM: 'chat.tk.pr.MEDIUM',
  HIGH: 'chat.tk.pr.HIGH',
  URGENT: 'chat.tk.pr.URGENT',
};

export const MEMBER_CATEGORIES = Object.keys(CATEGORY).filter(code => code !== 'TECHNICAL');
export const MEMBER_PRIORITIES = [
  ['LOW', 'chat.tk.prHint.LOW'],
  ['MEDIUM', 'chat.tk.prHint.MEDIUM'],
  ['HIGH', 'chat.tk.prHint.HIGH'],
] as const;

/** A code that the app doesn't know is shown as the server wrote it. */
const wordIn = (words: Record<string, TextKey>) => (t: Translate, code: string) => {
  const key = words[code];
  return key ? t(key) : code;
};
export const statusWord = wordIn(STATUS);
export const categoryWord = wordIn(CATEGORY);
export const priorityWord = wordIn(PRIORITY);

export const isOver = ({status}: SupportTicket) => status === 'RESOLVED' || status === 'CLOSED';
