import {useEffect, useMemo, useRef} from 'react';
import {AppState} from 'react-native';
import {isNotOffered} from '../core/api/ApiError';
import {apiClient} from '../core/api/apiClient';
import {keepIfSame} from '../core/keepIfSame';
import {useInFront} from '../core/navigation/useInFront';
import {asNumber, asRecord, isRecord} from '../core/readers';
import {dedupeRequest, SAME_MOMENT_MS} from '../core/requests/dedupeRequest';
import {createStoreUntil} from '../core/session/createStoreUntil';
import {sessionNumber} from '../core/session/session';

/** The member's unread chat messages: all, and those of each conversation that has any. */
export interface ChatUnread {
  total: number;
  byConversation: Record<string, number>;
}

/** How many messages are new to the member, and how many of her tickets have a new reply. Null if unknown. */
export interface UnreadCounts {
  messages: {mine: number | null};
  tickets: {mine: number | null};
}

interface UnreadState {
  chat: ChatUnread | null;
  /** When `chat` was requested, or came as a live update. Responses to earlier requests are ignored. */
  chatAt: number;
  /** When the member read each conversation. Responses to earlier requests still count it as unread. */
  readAt: Record<string, number>;
  tickets: number | null;
  /** False if the organisation doesn't use messages. */
  usesChat: boolean;
  /** False if it doesn't use support tickets. */
  usesTickets: boolean;
  /** `at` is when the count was requested. Without it, the count is current, as in a live update. */
  setChat: (chat: ChatUnread, at?: number) => void;
  setTickets: (tickets: number | null) => void;
  markConversationRead: (conversationId: string) => void;
}

export const useChatUnread = createStoreUntil<UnreadState>('signOut')((set, get) => ({
  chat: null,
  chatAt: 0,
  readAt: {},
  tickets: null,
  usesChat: true,
  usesTickets: true,
  setChat: (chat, at = performance.now()) => {
    const {chat: before, chatAt, readAt} = get();
    if (at < chatAt) return;
    const idsReadSince = Object.keys(readAt).filter(id => readAt[id]! >= at);
    set({chat: keepIfSame(before, idsReadSince.reduce(clearUnread, chat)), chatAt: at});
  },
  setTickets: tickets => set({tickets}),
  markConversationRead: conversationId => {
    const {chat, readAt} = get();
    set({
      chat: chat && clearUnread(chat, conversationId),
      readAt: {...readAt, [conversationId]: performance.now()},
    });
  },
}));

export function clearUnread(unread: ChatUnread, conversationId: string): ChatUnread {
  const {[conversationId]: read, ...byConversation} = unread.byConversation;
  return read ? {total: Math.max(0, unread.total - read), byConversation} : unread;
}

export function asChatUnread(answer: unknown): ChatUnread | undefined {
  if (!isRecord(answer) || typeof answer.total !== 'number') return undefined;
  const counted = Object.entries(isRecord(answer.byConversation) ? answer.byConversation : {}).filter(
    (entry): entry is [string, number] => typeof entry[1] === 'number' && entry[1] > 0,
  );
  return {total: Math.max(0, answer.total), byConversation: Object.fromEntries(counted)};
}

/** Reads the response with support's own counts of new messages and tickets. */
export function readSupportCounts(answer: unknown): UnreadCounts {
  const {messages, tickets} = asRecord(answer);
  return {
    messages: {mine: asNumber(asRecord(messages).mine)},
    tickets: {mine: asNumber(asRecord(tickets).mine)},
  };
}

/**
 * Requests chat and support counts in parallel. Fails only if both fail. An organisation may use only one of them: then
 * the error is that of the other.
 */
export async function fetchUnreadCounts(): Promise<UnreadCounts> {
  const session = sessionNumber();
  const askedAt = performance.now();
  const [chatAnswer, supportAnswer] = await Promise.allSettled([
    apiClient.call('GET', '/chat/unread'),
    apiClient.getSupportUnreadCounts(),
  ]);
  if (session === sessionNumber()) {
    // A lost response doesn't tell what the organisation uses.
    const isUsed = (answer: PromiseSettledResult<unknown>, wasUsed: boolean) =>
      answer.status === 'fulfilled' || (wasUsed && !isNotOffered(answer.reason));
    useChatUnread.setState(({usesChat, usesTickets}) => ({
      usesChat: isUsed(chatAnswer, usesChat),
      usesTickets: isUsed(supportAnswer, usesTickets),
    }));
  }
  const chat = chatAnswer.status === 'fulfilled' ? asChatUnread(chatAnswer.value) : undefined;
  const support = supportAnswer.status === 'fulfilled' ? readSupportCounts(supportAnswer.value) : undefined;
  if (!chat && !support) {
    const failures = [chatAnswer, supportAnswer].filter(answer => answer.status === 'rejected');
    const {reason} = failures.find(failure => !isNotOffered(failure.reason)) ?? failures[0] ?? {};
    throw reason ?? new Error('No unread counts');
  }
  const tickets = support?.tickets ?? {mine: null};
  if (session === sessionNumber()) {
    if (chat) useChatUnread.getState().setChat(chat, askedAt);
    if (support) useChatUnread.getState().setTickets(tickets.mine);
  }
  return {messages: chat ? {mine: chat.total} : (support?.messages ?? {mine: null}), tickets};
}

/** Shares one request between all who want the counts at the same moment, such as home and the tab bar. */
export const loadSharedUnreadCounts = (withinMs?: number) =>
  dedupeRequest('unread', fetchUnreadCounts, withinMs);

/** Returns the number of unread messages and tickets together; null if neither is known. */
export async function countUnread(): Promise<number | null> {
  const loaded = await loadSharedUnreadCounts(SAME_MOMENT_MS);
  const {chat, tickets: newTickets} = useChatUnread.getState();
  const [messages, tickets] = [chat?.total ?? loaded.messages.mine, newTickets ?? loaded.tickets.mine];
  return messages === null && tickets === null ? null : (messages ?? 0) + (tickets ?? 0);
}

/** Returns the counts that a page has loaded, or newer ones if the app has them. */
export function useCurrentCounts(loaded: UnreadCounts | null): UnreadCounts | null {
  const messages = useChatUnread(({chat}) => chat?.total ?? null);
  const tickets = useChatUnread(state => state.tickets);
  return useMemo(
    () =>
      loaded && {
        messages: {mine: messages ?? loaded.messages.mine},
        tickets: {mine: tickets ?? loaded.tickets.mine},
      },
    [loaded, messages, tickets],
  );
}

/**
 * Returns the rows with an unread count of 0 for each conversation that the member has read since `askedAt`, when the
 * list was requested. While she reads, the conversation covers the list, which isn't loaded again until she returns.
 */
export function useReadSince<Row extends {id: string; unread: number}>(
  rows: readonly Row[] = [],
  askedAt: number,
): Row[] {
  // The page behind a conversation renders again only if the conversation had new messages.
  const readIds = useChatUnread(({readAt}) =>
    rows
      .filter(({id, unread}) => unread > 0 && readAt[id]! >= askedAt)
      .map(({id}) => id)
      .join(),
  ).split(',');
  return rows.map(row => (readIds.includes(row.id) ? {...row, unread: 0} : row));
}

/**
 * Calls `refresh` when the number of unread messages changes: a new one came, or one was read on another phone. A
 * covered page isn't refreshed, since it loads anyway when it is back in view.
 */
export function useOnUnreadChange(refresh: () => unknown) {
  const total = useChatUnread(({chat}) => chat?.total);
  const lastTotal = useRef(total);
  const inFront = useInFront();
  useEffect(() => {
    const isVisible = inFront() && AppState.currentState === 'active';
    if (isVisible && lastTotal.current !== total) void refresh();
    lastTotal.current = total;
  }, [total, refresh, inFront]);
}
