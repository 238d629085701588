/** What other features take from here. */
export {readUnreadCounts, type UnreadCounts} from './unreadCounts';
