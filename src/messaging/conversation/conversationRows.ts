import {deletedNotice} from '../messageRules';
import type {ChatMessage} from '../records';
import {dayLabel, isFirstOfDay} from '../times';
import type {OutboxItem} from './outbox';

interface MessageRow {
  message: ChatMessage;
  /** The label over the first message of each day. */
  day: string | null;
  isPending: boolean;
}

export type BubbleRow = MessageRow | {item: OutboxItem};

export const keyOf = (row: BubbleRow) => ('item' in row ? row.item.jobId : row.message.id);

/**
 * Says in a quote that the quoted message was deleted. The server sends an empty quote then, which would read as "Photo".
 */
function withDeletedQuote(message: ChatMessage, messages: ChatMessage[]): ChatMessage {
  const {replyTo} = message;
  const quoted = replyTo && messages.find(({id}) => id === replyTo.id);
  const notice = quoted && deletedNotice(quoted);
  return notice ? {...message, replyTo: {...replyTo, body: notice}} : message;
}

/** Returns all rows of a conversation: the server's messages, the one being sent, and the outbox. */
export function rowsOf(
  messages: ChatMessage[],
  pending: ChatMessage | null,
  outbox: OutboxItem[],
): BubbleRow[] {
  const written = pending ? [...messages, pending] : messages;
  return [
    ...written.map((message, index) => ({
      message: withDeletedQuote(message, messages),
      day: isFirstOfDay(message.createdAt, written[index - 1]?.createdAt)
        ? dayLabel(message.createdAt)
        : null,
      isPending: message === pending,
    })),
    ...outbox.map(item => ({item})),
  ];
}
