import type {PushData} from '../../core/push/push';

/** The conversation that a notification tells of; null for all others. */
export const chatPushTarget = ({screen, conversationId}: PushData) =>
  screen === 'chat' && conversationId
    ? ({screen: 'Conversation', params: {id: conversationId}} as const)
    : null;
