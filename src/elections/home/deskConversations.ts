import {asList, asNumber, asRecord, asText} from '../../core/readers';

/** What home shows of a conversation with the organisation's desk. */
export interface DeskConversation {
  id: string;
  subject: string;
  organisation: string;
  unread: boolean;
  /** The last message on one line, and whether the member wrote it. */
  body: string;
  mine: boolean;
}

export const SHOWN_CONVERSATIONS = 2;

export const readDeskConversations = (answer: unknown): DeskConversation[] =>
  asList(asRecord(answer).items)
    .slice(0, SHOWN_CONVERSATIONS)
    .map(asRecord)
    .map(({id, subject, unread, organization, lastMessage}) => ({
      id: asText(id),
      subject: asText(subject),
      organisation: asText(asRecord(organization).name),
      unread: (asNumber(unread) ?? 0) > 0,
      body: asText(asRecord(lastMessage).body).replace(/\s+/g, ' ').trim(),
      mine: Boolean(asRecord(lastMessage).mine),
    }));
