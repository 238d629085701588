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

/** Returns all rows of a conversation: the server's messages, the one being sent, and the outbox. */
export function rowsOf(
  messages: ChatMessage[],
  pending: ChatMessage | null,
  outbox: OutboxItem[],
): BubbleRow[] {
  const written = pending ? [...messages, pending] : messages;
  return [
    ...written.map((message, index) => ({
      message,
      day: isFirstOfDay(message.createdAt, written[index - 1]?.createdAt)
        ? dayLabel(message.createdAt)
        : null,
      isPending: message === pending,
    })),
    ...outbox.map(item => ({item})),
  ];
}
