import {apiClient} from '../core/api/apiClient';
import {supportQuery as query} from '../core/api/endpoints/query';
import type {IdempotencyKey} from '../core/api/IdempotencyKey';

const chatPath = (...parts: string[]) => `/chat/${parts.map(encodeURIComponent).join('/')}`;

export interface NewConversation {
  kind: 'GROUP' | 'DIRECT' | 'ANNOUNCEMENT';
  title?: string;
  participantIds?: string[];
  audience?: {all: true} | {areas: {level: string; code: string}[]};
  body?: string;
}

/** One change to a conversation. */
export type ConversationChange =
  {mutedUntil: string | null} | {pausedUntil: string | null} | {closed: boolean};

/** Which conversations to list. */
export interface ConversationQuery {
  kind?: string;
  q?: string;
  unread?: true;
  cursor?: string;
}

/**
 * The chat endpoints, except those for unread counts (`unreadCounts.ts`) and files (`conversation/outbox.ts`). If a
 * response is lost and the member sends again, her text still arrives only once.
 */
export const chatApi = {
  listConversations: ({kind, q, unread, cursor}: ConversationQuery) =>
    apiClient.call('GET', chatPath('conversations') + query({kind, q: q?.trim(), unread, cursor})),
  createConversation: (body: NewConversation, key: IdempotencyKey) =>
    apiClient.callOnce(key, 'POST', chatPath('conversations'), body),
  startDesk: ({subject, body}: {subject: string; body: string}, key: IdempotencyKey) =>
    apiClient.callOnce(key, 'POST', chatPath('desk'), {
      body,
      ...(subject.trim() && {subject: subject.trim()}),
    }),
  getConversation: (id: string) => apiClient.call('GET', chatPath('conversations', id)),
  updateConversation: (id: string, change: ConversationChange) =>
    apiClient.change('PATCH', chatPath('conversations', id), change),
  listMessages: (id: string, {before, limit}: {before?: string; limit: number}) =>
    apiClient.call('GET', chatPath('conversations', id, 'messages') + query({before, limit})),
  sendMessage: (id: string, {body, replyToId}: {body: string; replyToId?: string}, key: IdempotencyKey) =>
    apiClient.callOnce(key, 'POST', messagesPath(id), {body, ...(replyToId && {replyToId})}),
  markRead: (id: string, messageId: string) =>
    apiClient.call('POST', chatPath('conversations', id, 'read'), {messageId}),
  addParticipants: (id: string, userIds: string[]) =>
    apiClient.change('POST', chatPath('conversations', id, 'participants'), {userIds}),
  removeParticipant: (id: string, userId: string) =>
    apiClient.change('DELETE', chatPath('conversations', id, 'participants', userId)),
  deleteMessage: (id: string) => apiClient.change('DELETE', chatPath('messages', id)),
  pinMessage: (id: string) => apiClient.change('POST', chatPath('messages', id, 'pin')),
  unpinMessage: (id: string) => apiClient.change('POST', chatPath('messages', id, 'unpin')),
  reportMessage: (id: string, reason: string, key: IdempotencyKey) =>
    apiClient.callOnce(key, 'POST', chatPath('messages', id, 'report'), {reason}),
  people: (q: string) => apiClient.call('GET', chatPath('people') + query({q: q.trim()})),
  reports: () => apiClient.call('GET', chatPath('reports') + query({status: 'OPEN'})),
  resolveReport: (id: string, action: 'DISMISS' | 'REMOVE') =>
    apiClient.change('PATCH', chatPath('reports', id), {action}),
  myAreas: () => apiClient.call('GET', '/me/areas'),
};

export const messagesPath = (conversationId: string) => chatPath('conversations', conversationId, 'messages');
