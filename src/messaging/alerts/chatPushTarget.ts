import type {PushData} from '../../core/push/push';

/** Returns the conversation that a notification is about; null for other notifications. */
export const chatPushTarget = ({screen, conversationId}: PushData) =>
  screen === 'chat' && conversationId
    ? ({screen: 'Conversation', params: {id: conversationId}} as const)
    : null;
