import {asList, asNumber, asRecord, asText, textOrNull} from '../../core/readers';

/** One of the member's conversations with the organisation's desk. */
export interface SupportConversation {
  id: string;
  subject: string;
  /** How many of its messages the member has not read. */
  unread: number;
  lastMessage: {mine: boolean; body: string} | null;
  lastMessageAt: string;
  startedByStaff: boolean;
  closed: boolean;
  organizationName: string | null;
}

function readSupportConversation(answer: unknown): SupportConversation {
  const record = asRecord(answer);
  const {mine, body} = asRecord(record.lastMessage);
  return {
    id: asText(record.id),
    subject: asText(record.subject),
    unread: asNumber(record.unread) ?? 0,
    lastMessage: record.lastMessage ? {mine: mine === true, body: asText(body)} : null,
    lastMessageAt: asText(record.lastMessageAt),
    startedByStaff: record.startedByStaff === true,
    closed: Boolean(record.closedAt),
    organizationName: textOrNull(asRecord(record.organization).name),
  };
}

export const readSupportConversations = (answer: unknown) => ({
  items: asList(answer, 'items').map(readSupportConversation),
  /** The number of conversations on the server; null if it doesn't say. */
  total: asNumber(asRecord(answer).total),
});
