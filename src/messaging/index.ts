/** What other features take from here. */
export {readSupportConversations, type SupportConversation} from './support/records';
export {readUnreadCounts, type UnreadCounts, useCurrentCounts} from './unreadCounts';
