import {useNavigation} from '@react-navigation/native';
import {useEffect, useState} from 'react';
import {messageOf} from '../../core/api/ApiError';
import {useRequest} from '../../core/requests/useRequest';
import {useT} from '../../i18n';
import {Button, ErrorLine} from '../../ui';
import {FilteredRows} from '../kit/FilteredRows';
import {FilterPills} from '../kit/FilterPills';
import type {InboxListProps} from '../useFilteredList';
import {ConversationRow} from './ConversationRow';
import {useConversations} from './useConversations';
import '../texts/chat';
import '../texts/inbox';

export interface ConversationFilter {
  key: string;
  label: string;
  kind?: string;
  unread?: true;
}

interface ConversationsListProps {
  /** What the member searches for. */
  q: string;
  filters: ConversationFilter[];
  /** Shown if there are no conversations, read or unread. */
  emptyBody: string;
  registerList?: InboxListProps['registerList'];
}

export function ConversationsList({q, filters, emptyBody, registerList}: ConversationsListProps) {
  const {t} = useT();
  const navigation = useNavigation();
  const first = filters[0]!;
  const [chosen, setChosen] = useState(first.key);
  const {kind, unread} = filters.find(({key}) => key === chosen) ?? first;
  const list = useConversations({kind, unread, q: q || undefined});
  const {refresh, error} = list;
  useEffect(() => registerList?.({refresh, error}), [registerList, refresh, error]);
  const more = useRequest();

  const empty = () => {
    if (q) return {icon: 'search', title: t('chat.nothingFound'), body: t('chat.nothingWith', {q})} as const;
    if (!unread) return {icon: 'message', title: t('chat.noMessagesYet'), body: emptyBody} as const;
    return {
      icon: 'check',
      title: t('chat.allRead'),
      body: t('chat.noNew'),
      actionLabel: t('chat.showAll'),
      onAction: () => setChosen(first.key),
    } as const;
  };

  return (
    <>
      <FilterPills
        label={t('chat.filterConversations')}
        choices={filters.map(({key, label}) => ({value: key, label}))}
        value={chosen}
        onChange={setChosen}
      />
      <FilteredRows
        list={list}
        failedTitle={t('chat.loadMessagesFailed')}
        empty={empty()}
        rows={list.rows.map(conversation => (
          <ConversationRow
            key={conversation.id}
            conversation={conversation}
            onPress={() => navigation.navigate('Conversation', {id: conversation.id})}
          />
        ))}
      >
        {more.failure ? <ErrorLine text={messageOf(more.failure, t('chat.loadMoreFailed'))} /> : null}
        {list.hasMore && (
          <Button
            variant="text"
            full={false}
            title={t('chat.showMore')}
            loading={more.busy}
            onPress={() => more.send(list.showMore)}
            style={{alignSelf: 'center'}}
          />
        )}
      </FilteredRows>
    </>
  );
}
