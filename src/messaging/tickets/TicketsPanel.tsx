import {useNavigation} from '@react-navigation/native';
import {useEffect, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {apiClient} from '../../core/api/apiClient';
import {useT} from '../../i18n';
import {color, font, Pill, space, Txt} from '../../ui';
import {Avatar} from '../kit/Avatar';
import {FilteredRows} from '../kit/FilteredRows';
import {FilterPills} from '../kit/FilterPills';
import {InboxRow} from '../kit/InboxRow';
import {timeAgo} from '../times';
import {type InboxListProps, useFilteredList} from '../useFilteredList';
import {categoryWord, isOver, readTickets, type SupportTicket, statusWord} from './records';
import '../texts/inbox';
import '../texts/tickets';

const MAX_TICKETS = 100;

const FILTERS = {
  all: () => true,
  open: ({status}: SupportTicket) => status === 'OPEN',
  replied: ({status}: SupportTicket) => status === 'PENDING',
  done: isOver,
};
type Filter = keyof typeof FILTERS;

/** Lists the member's support tickets, those with a new answer first. */
export function TicketsPanel({q, org, registerList}: InboxListProps) {
  const {t} = useT();
  const navigation = useNavigation();
  const [filter, setFilter] = useState<Filter>('all');
  const list = useFilteredList(
    q ? 'tickets.search' : 'tickets',
    {q},
    () => apiClient.supportTickets({search: q, limit: MAX_TICKETS}),
    readTickets,
  );
  const {found, refresh, error} = list;
  useEffect(() => registerList({refresh, error}), [registerList, refresh, error]);

  const labels = {
    all: t('chat.all'),
    open: t('chat.tk.waiting'),
    replied: t('chat.tk.replied'),
    done: t('chat.tk.resolved'),
  };
  const countText = (key: Filter) => (found ? ` · ${found.items.filter(FILTERS[key]).length}` : '');
  const pills = (Object.keys(FILTERS) as Filter[]).map(key => ({
    value: key,
    label: labels[key] + countText(key),
  }));
  const items = found?.items.filter(FILTERS[filter]) ?? [];
  const rows = [...items.filter(({unread}) => unread), ...items.filter(({unread}) => !unread)];

  const empty = () => {
    if (q) return {icon: 'search', title: t('chat.tk.noMatch'), body: t('chat.tk.nothingWith', {q})} as const;
    if (filter === 'all') return {title: t('chat.tk.none'), body: t('chat.tk.noneBody', {org})};
    return {
      title: t('chat.tk.noneHere'),
      body: t('chat.tk.noneStatus'),
      actionLabel: t('chat.showAll'),
      onAction: () => setFilter('all'),
    };
  };

  return (
    <>
      <FilterPills label={t('chat.tk.filter')} choices={pills} value={filter} onChange={setFilter} />
      <FilteredRows
        list={list}
        failedTitle={t('chat.tk.loadFailed')}
        empty={{icon: 'ticket', ...empty()}}
        rows={rows.map(ticket => (
          <TicketRow
            key={ticket.id}
            ticket={ticket}
            onPress={() => navigation.navigate('TicketDetail', {id: ticket.id})}
          />
        ))}
      >
        {found && found.total > found.items.length && (
          <Txt variant="small" color={color.slate}>
            {t('chat.tk.mostRecent', {count: found.items.length, total: found.total})}
          </Txt>
        )}
      </FilteredRows>
    </>
  );
}

const TONES = {OPEN: 'warm', PENDING: 'ok', RESOLVED: 'grey', CLOSED: 'grey'} as const;

function TicketRow({ticket, onPress}: {ticket: SupportTicket; onPress: () => void}) {
  const {t} = useT();
  const {reference, subject, status, category, unread, escalated, lastStaffReplyAt, updatedAt} = ticket;
  const when = timeAgo((status === 'PENDING' && lastStaffReplyAt) || updatedAt);
  const word = statusWord(t, status);
  const spoken = [
    unread && t('chat.tk.newReply'),
    subject,
    t('chat.tk.ticketRef', {ref: reference}),
    `${word}, ${when}.`,
  ];
  return (
    <InboxRow
      onPress={onPress}
      accessibilityLabel={spoken.filter(Boolean).join('. ')}
      avatar={<Avatar icon="ticket" tone={unread ? 'ink' : 'grey'} />}
      top={
        <Txt variant="small" color={color.slate} numberOfLines={1} style={styles.grows}>
          <Txt variant="code" color={color.slate}>
            {reference}
          </Txt>
          {` · ${categoryWord(t, category)}`}
        </Txt>
      }
      when={when}
      isNew={unread}
      hasDot={unread}
    >
      <Txt variant="rowTitle" numberOfLines={2} style={unread && {fontFamily: font.extrabold}}>
        {subject}
      </Txt>
      <View style={styles.tags}>
        <Pill label={word} tone={TONES[status as keyof typeof TONES] ?? 'ok'} />
        {unread && <Pill label={t('chat.tk.newReply')} tone="signal" />}
        {escalated && <Pill label={t('chat.tk.qmSupport')} tone="grey" />}
      </View>
    </InboxRow>
  );
}

const styles = StyleSheet.create({
  grows: {flex: 1, minWidth: 0},
  tags: {flexDirection: 'row', flexWrap: 'wrap', gap: space.xs},
});
