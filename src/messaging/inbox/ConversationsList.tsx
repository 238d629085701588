import {useNavigation} from '@react-navigation/native';
import {useEffect, useState} from 'react';
import {messageOf} from '../../core/api/ApiError';
import {KeptNote} from '../../core/asking/KeptNote';
import {useRequest} from '../../core/asking/useRequest';
import {useT} from '../../i18n';
import {Button, color, EmptyState, FailedState, Txt} from '../../ui';
import {FilterPills} from '../kit/FilterPills';
import {ListSkeleton} from '../kit/ListSkeleton';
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
  /** Stands where there is nothing at all. */
  emptyBody: string;
  /** Is handed what loads the list quietly, for pulling down. */
  register?: (refresh: () => Promise<void>) => void;
}

export function ConversationsList({q, filters, emptyBody, register}: ConversationsListProps) {
  const {t} = useT();
  const [chosen, setChosen] = useState(filters[0]!.key);
  const {kind, unread} = filters.find(({key}) => key === chosen) ?? filters[0]!;
  const list = useConversations({kind, unread, q: q || undefined});
  useEffect(() => register?.(list.refresh), [register, list.refresh]);

  return (
    <>
      <FilterPills
        label={t('chat.filterConversations')}
        choices={filters.map(({key, label}) => ({value: key, label}))}
        value={chosen}
        onChange={setChosen}
      />
      <KeptNote keptAt={list.rows && list.keptAt} />
      <Rows
        list={list}
        q={q}
        isUnread={unread === true}
        emptyBody={emptyBody}
        onShowAll={() => setChosen(filters[0]!.key)}
      />
    </>
  );
}

interface RowsProps {
  list: ReturnType<typeof useConversations>;
  q: string;
  isUnread: boolean;
  emptyBody: string;
  onShowAll: () => void;
}

function Rows({list, q, isUnread, emptyBody, onShowAll}: RowsProps) {
  const {t} = useT();
  const navigation = useNavigation();
  const {rows, isCurrent, error, loading, reload, hasMore, showMore} = list;
  const more = useRequest();

  if (error && !isCurrent) {
    return <FailedState title={t('chat.loadMessagesFailed')} onRetry={reload} retrying={loading} />;
  }
  if (!rows || (rows.length === 0 && !isCurrent)) return <ListSkeleton />;
  if (rows.length === 0) {
    if (q)
      return <EmptyState icon="search" title={t('chat.nothingFound')} body={t('chat.nothingWith', {q})} />;
    if (!isUnread) return <EmptyState icon="message" title={t('chat.noMessagesYet')} body={emptyBody} />;
    return (
      <EmptyState
        icon="check"
        title={t('chat.allRead')}
        body={t('chat.noNew')}
        actionLabel={t('chat.showAll')}
        onAction={onShowAll}
      />
    );
  }
  return (
    <>
      {rows.map(conversation => (
        <ConversationRow
          key={conversation.id}
          conversation={conversation}
          onPress={() => navigation.navigate('Conversation', {id: conversation.id})}
        />
      ))}
      {more.failure ? (
        <Txt accessibilityRole="alert" variant="small" color={color.neg} align="center">
          {messageOf(more.failure, t('chat.loadMoreFailed'))}
        </Txt>
      ) : null}
      {hasMore && (
        <Button
          variant="text"
          full={false}
          title={t('chat.showMore')}
          loading={more.busy}
          onPress={() => more.send(showMore)}
          style={{alignSelf: 'center'}}
        />
      )}
    </>
  );
}
