import {apiClient} from '../core/api/apiClient';
import {supportQuery as query} from '../core/api/endpoints/query';
import type {IdempotencyKey} from '../core/api/IdempotencyKey';

const at = (...parts: string[]) => `/chat/${parts.map(encodeURIComponent).join('/')}`;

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

export interface Wanted {
  kind?: string;
  q?: string;
  unread?: true;
  cursor?: string;
}

/** Every chat endpoint. If a response is lost and the member sends again, her text still arrives only once. */
export const chatApi = {
  listConversations: ({kind, q, unread, cursor}: Wanted) =>
    apiClient.call('GET', at('conversations') + query({kind, q: q?.trim(), unread, cursor})),
  createConversation: (body: NewConversation, key: IdempotencyKey) =>
    apiClient.callOnce(key, 'POST', at('conversations'), body),
  startDesk: ({subject, body}: {subject: string; body: string}, key: IdempotencyKey) =>
    apiClient.callOnce(key, 'POST', at('desk'), {body, ...(subject.trim() && {subject: subject.trim()})}),
  getConversation: (id: string) => apiClient.call('GET', at('conversations', id)),
  updateConversation: (id: string, change: ConversationChange) =>
    apiClient.change('PATCH', at('conversations', id), change),
  listMessages: (id: string, {before, limit}: {before?: string; limit: number}) =>
    apiClient.call('GET', at('conversations', id, 'messages') + query({before, limit})),
  sendMessage: (id: string, {body, replyToId}: {body: string; replyToId?: string}, key: IdempotencyKey) =>
    apiClient.callOnce(key, 'POST', messagesPath(id), {body, ...(replyToId && {replyToId})}),
  markRead: (id: string, messageId: string) =>
    apiClient.call('POST', at('conversations', id, 'read'), {messageId}),
  addParticipants: (id: string, userIds: string[]) =>
    apiClient.change('POST', at('conversations', id, 'participants'), {userIds}),
  removeParticipant: (id: string, userId: string) =>
    apiClient.change('DELETE', at('conversations', id, 'participants', userId)),
  deleteMessage: (id: string) => apiClient.change('DELETE', at('messages', id)),
  pinMessage: (id: string) => apiClient.change('POST', at('messages', id, 'pin')),
  unpinMessage: (id: string) => apiClient.change('POST', at('messages', id, 'unpin')),
  reportMessage: (id: string, reason: string, key: IdempotencyKey) =>
    apiClient.callOnce(key, 'POST', at('messages', id, 'report'), {reason}),
  people: (q: string) => apiClient.call('GET', at('people') + query({q: q.trim()})),
  reports: () => apiClient.call('GET', at('reports') + query({status: 'OPEN'})),
  resolveReport: (id: string, action: 'DISMISS' | 'REMOVE') =>
    apiClient.change('PATCH', at('reports', id), {action}),
  myAreas: () => apiClient.call('GET', '/me/areas'),
};

export const messagesPath = (conversationId: string) => at('conversations', conversationId, 'messages');
