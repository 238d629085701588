import type {LiveEvent} from '../../core/live/liveUpdates';
import {asRecord} from '../../core/readers';
import {type ChatMessage, readMessage} from '../records';

/** A page of this many messages means that there may be earlier ones. */
export const PAGE_SIZE = 50;

/** The messages of a conversation as far as this phone has them, oldest first, without a gap. */
export interface MessageList {
  messages: ChatMessage[];
  /** The ids of messages that came with a page. Before a message from a live update, others may be missing. */
  pagedIds: ReadonlySet<string>;
  hasEarlier: boolean;
  /** By message id: the moment of the last change by a live update or the member herself. */
  changedAt: ReadonlyMap<string, number>;
}

export const NO_MESSAGES: MessageList = {
  messages: [],
  pagedIds: new Set(),
  hasEarlier: false,
  changedAt: new Map(),
};

const timeOf = ({createdAt}: ChatMessage) => Date.parse(createdAt) || 0;

/** Merges two lists in order of time. If both have a message, the newer list's version counts. */
export function mergeMessages(older: ChatMessage[], newer: ChatMessage[]): ChatMessage[] {
  const byId = new Map([...older, ...newer].map(message => [message.id, message]));
  return [...byId.values()].sort(
    (one, other) => timeOf(one) - timeOf(other) || one.id.localeCompare(other.id),
  );
}

/** Returns the messages of a page, without those that were changed after the page was requested. */
const unchangedSince = ({changedAt}: MessageList, page: ChatMessage[], begunAt: number) =>
  page.filter(({id}) => (changedAt.get(id) ?? -1) < begunAt);

/**
 * Adds the newest page. If the page is full and has no known message, others may be missing before it. The page
 * then replaces the older messages, which can be loaded again.
 */
export function withNewestPage(list: MessageList, page: ChatMessage[], begunAt: number): MessageList {
  const isFull = page.length >= PAGE_SIZE;
  const isFirst = list.pagedIds.size === 0;
  const overlaps = page.some(({id}) => list.pagedIds.has(id));
  const replacesOlder = isFull && !overlaps;
  const kept = replacesOlder
    ? list.messages.filter(message => timeOf(message) > timeOf(page[0]!))
    : list.messages;
  return {
    ...list,
    messages: mergeMessages(kept, unchangedSince(list, page, begunAt)),
    pagedIds: new Set([...(replacesOlder ? [] : list.pagedIds), ...page.map(({id}) => id)]),
    hasEarlier: isFull && (isFirst || replacesOlder || list.hasEarlier),
  };
}

/** Adds the page before the oldest message, unless the list was replaced since that page was requested. */
export function withEarlierPage(
  list: MessageList,
  page: ChatMessage[],
  before: string,
  begunAt: number,
): MessageList {
  if (list.messages[0]?.createdAt !== before) return list;
  return {
    ...list,
    messages: mergeMessages(list.messages, unchangedSince(list, page, begunAt)),
    pagedIds: new Set([...list.pagedIds, ...page.map(({id}) => id)]),
    hasEarlier: page.length >= PAGE_SIZE,
  };
}

/** Adds or replaces a message that the member has written or changed, or that a live update has brought. */
export const withMessage = (list: MessageList, message: ChatMessage, at: number): MessageList => ({
  ...list,
  messages: mergeMessages(list.messages, [message]),
  changedAt: new Map([...list.changedAt, [message.id, at]]),
});

/**
 * Applies a live update. A change to a message that isn't loaded is ignored: its page will bring the new version. The
 * news of a new message may come late or twice. Lists and pages that already have the message keep their version, in
 * which it may be deleted.
 */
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
  if (event.type === 'chat.message.updated') return isKnown ? withMessage(list, message, at) : list;
  return isKnown ? list : {...list, messages: mergeMessages(list.messages, [message])};
}

export const lastFromOthers = (messages: ChatMessage[]) => messages.findLast(({mine}) => !mine);
