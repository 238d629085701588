/** What other features may import from here. */
export {readSupportConversations, type SupportConversation} from './support/records';
export {shareUnreadCounts, type UnreadCounts, useCurrentCounts} from './unreadCounts';
