import {useNavigation} from '@react-navigation/native';
import {useParams} from '../../core/navigation/useParams';
import {useAuthStore} from '../../core/session/session';
import {useT} from '../../i18n';
import {ListRow} from '../../ui';
import {canUseStaffInbox} from '../roles';
import {fetchUnreadCounts, useChatUnread} from '../unreadCounts';
import {ConversationsList} from './ConversationsList';
import {InboxPage} from './InboxPage';
import '../texts/chat';
import '../texts/inbox';

/** Shows the member's conversations and her support tickets. */
export function InboxScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const {tab} = useParams('Messages');
  const isStaff = useAuthStore(({user}) => canUseStaffInbox(user));
  const newMessageCount = useChatUnread(({chat}) => chat?.total) ?? 0;
  const newReplyCount = useChatUnread(({tickets}) => tickets) ?? 0;

  return (
    <InboxPage
      initialTab={tab === 'tickets' ? 'tickets' : 'messages'}
      newMessageCount={newMessageCount}
      newReplyCount={newReplyCount}
      loadCounts={fetchUnreadCounts}
      texts={{
        search: {messages: 'chat.search', tickets: 'chat.search'},
        messagesHint: 'chat.search',
        searchMessages: 'chat.searchYourMessages',
        notInOrg: 'chat.inOrgBody',
        write: 'chat.writeTo',
      }}
      messages={({org, ...list}) => (
        <>
          {isStaff && (
            <ListRow
              size="large"
              icon="officer"
              tone="ink"
              title={t('chat.staffInbox')}
              subtitle={t('chat.staffInboxSub')}
              onPress={() => navigation.navigate('ChatStaff')}
            />
          )}
          <ConversationsList
            {...list}
            filters={[
              {key: 'all', label: t('chat.all')},
              {
                key: 'unread',
                label: newMessageCount ? t('chat.unreadCount', {count: newMessageCount}) : t('chat.unread'),
                unread: true,
              },
              {key: 'groups', label: t('chat.groups'), kind: 'GROUP'},
              {key: 'news', label: t('chat.news'), kind: 'ANNOUNCEMENT'},
            ]}
            emptyBody={t('chat.writeToStaffReply', {org})}
          />
        </>
      )}
    />
  );
}
