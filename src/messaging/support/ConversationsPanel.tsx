import {useNavigation} from '@react-navigation/native';
import {useEffect, useRef, useState} from 'react';
import {apiClient} from '../../core/api/apiClient';
import {useAuthStore} from '../../core/session/session';
import {useT} from '../../i18n';
import {Button, color, ErrorLine, Txt} from '../../ui';
import {FilteredRows} from '../kit/FilteredRows';
import {FilterPills} from '../kit/FilterPills';
import {useOnUnreadChange, useReadSince} from '../unreadCounts';
import {type InboxListProps, useFilteredList} from '../useFilteredList';
import {readSupportConversations} from './records';
import {SupportConversationRow} from './SupportConversationRow';
import '../texts/chat';
import '../texts/inbox';
import '../texts/support';

const FIRST_ROWS = 50;
const MAX_ROWS = 100;

interface ConversationsPanelProps extends InboxListProps {
  unreadCount: number;
}

/** Lists the member's conversations with the organisation's desk, those with something new first. */
export function ConversationsPanel({q, org, registerList, unreadCount}: ConversationsPanelProps) {
  const {t} = useT();
  const navigation = useNavigation();
  const myName = useAuthStore(({user}) => user?.fullName ?? null);
  const [filter, setFilter] = useState<'all' | 'unread'>('all');
  const unread = filter === 'unread';
  const limit = useRef(FIRST_ROWS);
  const list = useFilteredList(
    `supportConversations${q ? '.search' : unread ? '.unread' : ''}`,
    {q, unread},
    () => apiClient.supportConversations({search: q, limit: limit.current, unread}),
    readSupportConversations,
  );
  const {found, isCurrent, error, loading, reload, refresh, askedAt} = list;
  const readRows = useReadSince(found?.items, askedAt);
  useEffect(() => registerList({refresh, error}), [registerList, refresh, error]);
  useOnUnreadChange(refresh);

  const choose = (chosen: typeof filter) => {
    limit.current = FIRST_ROWS;
    setFilter(chosen);
  };
  const showMore = () => {
    limit.current = MAX_ROWS;
    void reload();
  };

  const items = readRows.filter(row => !unread || row.unread > 0);
  const rows = [...items.filter(row => row.unread > 0), ...items.filter(row => row.unread === 0)];
  const total = (!unread && isCurrent && found?.total) || 0;
  const hiddenCount = total - rows.length;
  const canShowMore = limit.current < MAX_ROWS || loading || error !== null;

  const empty = () => {
    if (q) {
      return {
        icon: 'search',
        title: t('chat.noConversationsMatch'),
        body: t('chat.nothingWithSubject', {q}),
      } as const;
    }
    if (!unread) {
      return {
        icon: 'message',
        title: t('chat.noMessagesYet'),
        body: t('chat.writeToStaffReply', {org}),
      } as const;
    }
    return {
      icon: 'check',
      title: t('chat.nothingUnread'),
      body: t('chat.readEvery'),
      actionLabel: t('chat.showAll'),
      onAction: () => choose('all'),
    } as const;
  };

  return (
    <>
      <FilterPills
        label={t('chat.filterConversations')}
        value={filter}
        onChange={choose}
        choices={[
          {value: 'all', label: total && !q ? t('chat.allCount', {count: total}) : t('chat.all')},
          {
            value: 'unread',
            label: unreadCount ? t('chat.unreadCount', {count: unreadCount}) : t('chat.unread'),
          },
        ]}
      />
      <FilteredRows
        list={list}
        failedTitle={t('chat.loadMessagesFailed')}
        empty={empty()}
        rows={rows.map(row => (
          <SupportConversationRow
            key={row.id}
            conversation={row}
            org={org}
            myName={myName}
            onPress={() => navigation.navigate('Conversation', {id: row.id})}
          />
        ))}
      >
        {hiddenCount > 0 && error !== null && <ErrorLine text={t('chat.loadMoreFailed')} />}
        {hiddenCount > 0 &&
          (canShowMore ? (
            <Button
              variant="text"
              full={false}
              title={t('chat.showMoreN', {count: hiddenCount})}
              loading={loading}
              onPress={showMore}
              style={{alignSelf: 'center'}}
            />
          ) : (
            <Txt variant="small" color={color.slate}>
              {t('chat.mostRecent', {count: rows.length, total})}
            </Txt>
          ))}
      </FilteredRows>
    </>
  );
}
