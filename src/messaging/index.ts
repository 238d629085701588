/** What other features may import from here. */
export {readSupportConversations, type SupportConversation} from './support/records';
export {
  loadSharedUnreadCounts,
  type UnreadCounts,
  useChatUnread,
  useCurrentCounts,
  useReadSince,
} from './unreadCounts';
