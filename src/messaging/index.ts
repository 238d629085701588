/** What other features take from here. */
export {readUnreadCounts, type UnreadCounts, useCurrentCounts} from './unreadCounts';
