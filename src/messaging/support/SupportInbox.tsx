import {apiClient} from '../../core/api/apiClient';
import {useRemote} from '../../core/requests/useRemote';
import {InboxPage, type InboxTab} from '../inbox/InboxPage';
import {readSupportCounts, useOnUnreadChange} from '../unreadCounts';
import {ConversationsPanel} from './ConversationsPanel';
import '../texts/chat';
import '../texts/support';

/** The member's conversations with her organisation's desk, and her support tickets. */
export function SupportInbox({initialTab}: {initialTab: InboxTab}) {
  const counts = useRemote(async () => readSupportCounts(await apiClient.supportUnread()));
  useOnUnreadChange(counts.refresh);
  const newMessageCount = counts.data?.messages.mine ?? 0;
  return (
    <InboxPage
      initialTab={initialTab}
      newMessageCount={newMessageCount}
      newReplyCount={counts.data?.tickets.mine ?? 0}
      loadCounts={counts.refresh}
      texts={{
        subtitle: 'chat.privateToYou',
        search: {messages: 'chat.searchMessages', tickets: 'chat.searchTickets'},
        messagesHint: 'chat.searchBySubject',
        searchMessages: 'chat.searchYourConversations',
        notInOrg: 'chat.notInOrgBody',
        write: 'chat.newMessageTo',
        answers: {messages: 'chat.repliesFrom', tickets: 'chat.repliesFromOrQm'},
      }}
      messages={list => <ConversationsPanel {...list} unreadCount={newMessageCount} />}
    />
  );
}

export const TicketsScreen = () => <SupportInbox initialTab="tickets" />;
