import type {LiveEvent} from '../../core/live/liveUpdates';
import {asRecord} from '../../core/readers';
import {type ChatMessage, readMessage} from '../records';

/** A page of this many messages means that there may be earlier ones. */
export const PAGE_SIZE = 50;

/** The messages of a conversation as far as this phone has them, oldest first, without a gap. */
export interface MessageList {
  messages: ChatMessage[];
  /** Those that came with a page. Live ones prove nothing of what lies between them and the rest. */
  paged: ReadonlySet<string>;
  hasEarlier: boolean;
  /** At which moment a live event or the member's own action has changed a message. */
  changedAt: ReadonlyMap<string, number>;
}

export const NO_MESSAGES: MessageList = {
  messages: [],
  paged: new Set(),
  hasEarlier: false,
  changedAt: new Map(),
};

const timeOf = ({createdAt}: ChatMessage) => Date.parse(createdAt) || 0;

/** Both lists in order of time; where both have a message, it reads as in the newer one. */
export function mergeMessages(older: ChatMessage[], newer: ChatMessage[]): ChatMessage[] {
  const byId = new Map([...older, ...newer].map(message => [message.id, message]));
  return [...byId.values()].sort(
    (one, other) => timeOf(one) - timeOf(other) || one.id.localeCompare(other.id),
  );
}

/** What a load that began at a moment has brought, without what has been changed since. */
const stillTrue = ({changedAt}: MessageList, page: ChatMessage[], begunAt: number) =>
  page.filter(({id}) => (changedAt.get(id) ?? -1) < begunAt);

/**
 * Takes in the newest page. When none of a full page was known, there may be others between it and the older
 * ones: it then takes their place, and they can be loaded again from there.
 */
export function withNewestPage(list: MessageList, page: ChatMessage[], begunAt: number): MessageList {
  const isFull = page.length >= PAGE_SIZE;
  const isFirst = list.paged.size === 0;
  const touches = page.some(({id}) => list.paged.has(id));
  const begins = isFull && !touches;
  const kept = begins ? list.messages.filter(message => timeOf(message) > timeOf(page[0]!)) : list.messages;
  return {
    ...list,
    messages: mergeMessages(kept, stillTrue(list, page, begunAt)),
    paged: new Set([...(begins ? [] : list.paged), ...page.map(({id}) => id)]),
    hasEarlier: isFull && (isFirst || begins || list.hasEarlier),
  };
}

/** Takes in the page before the oldest message, unless the list has begun anew since it was asked for. */
export function withEarlierPage(
  list: MessageList,
  page: ChatMessage[],
  before: string,
  begunAt: number,
): MessageList {
  if (list.messages[0]?.createdAt !== before) return list;
  return {
    ...list,
    messages: mergeMessages(list.messages, stillTrue(list, page, begunAt)),
    paged: new Set([...list.paged, ...page.map(({id}) => id)]),
    hasEarlier: page.length >= PAGE_SIZE,
  };
}

/** Takes in a message that the member has written or changed, or that a live event has told of. */
export const withMessage = (list: MessageList, message: ChatMessage, at: number): MessageList => ({
  ...list,
  messages: mergeMessages(list.messages, [message]),
  changedAt: new Map([...list.changedAt, [message.id, at]]),
});

/** A change to a message that isn't loaded adds nothing: it will come as it is, when its page is loaded. */
export function withEvent(
  list: MessageList,
  event: LiveEvent,
  conversationId: string,
  at: number,
): MessageList {
  if (event.type !== 'chat.message.created' && event.type !== 'chat.message.updated') return list;
  const message = readMessage(asRecord(event.payload));
  if (message?.conversationId !== conversationId) return list;
  const isKnown = list.messages.some(({id}) => id === message.id);
  return isKnown || event.type === 'chat.message.created' ? withMessage(list, message, at) : list;
}

export const lastFromOthers = (messages: ChatMessage[]) => messages.findLast(({mine}) => !mine);
