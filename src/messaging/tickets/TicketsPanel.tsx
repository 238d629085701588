import {useNavigation} from '@react-navigation/native';
import {useEffect, useRef, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {apiClient} from '../../core/api/apiClient';
import {KeptNote} from '../../core/asking/KeptNote';
import {useKept} from '../../core/asking/useKept';
import {asRecord, asText} from '../../core/readers';
import {useT} from '../../i18n';
import {Card, color, EmptyState, FailedState, font, Pill, space, Txt} from '../../ui';
import {FilterPills} from '../kit/FilterPills';
import {ListSkeleton} from '../kit/ListSkeleton';
import {PersonMark} from '../kit/PersonMark';
import {timeAgo} from '../times';
import {useFocusPolling} from '../useFocusPolling';
import {categoryWord, isOver, readTickets, type SupportTicket, statusWord} from './records';
import '../texts/inbox';
import '../texts/tickets';

const MOST_TICKETS = 100;

const FILTERS = {
  all: () => true,
  open: ({status}: SupportTicket) => status === 'OPEN',
  replied: ({status}: SupportTicket) => status === 'PENDING',
  done: isOver,
};
type Filter = keyof typeof FILTERS;

interface TicketsPanelProps {
  q: string;
  org: string;
  register: (refresh: () => Promise<void>) => void;
}

/** The member's support tickets, those with a new answer first. */
export function TicketsPanel({q, org, register}: TicketsPanelProps) {
  const {t} = useT();
  const navigation = useNavigation();
  const [filter, setFilter] = useState<Filter>('all');
  const remote = useKept(
    'tickets',
    async () => ({q, found: await apiClient.supportTickets({search: q, limit: MOST_TICKETS})}),
    answer => ({q: asText(asRecord(answer).q), ...readTickets(asRecord(answer).found)}),
  );
  const {keptAt, error, loading, reload, refresh} = remote;
  // What was kept of another search says nothing here.
  const data = keptAt === null || remote.data?.q === q ? remote.data : null;
  useEffect(() => register(refresh), [register, refresh]);
  useFocusPolling(() => (data && keptAt === null ? refresh() : reload()), refresh);
  const searched = useRef(q);
  useEffect(() => {
    if (searched.current !== q) void reload();
    searched.current = q;
  }, [q, reload]);

  const labels = {
    all: t('chat.all'),
    open: t('chat.tk.waiting'),
    replied: t('chat.tk.replied'),
    done: t('chat.tk.resolved'),
  };
  const counted = (key: Filter) => (data ? ` · ${data.items.filter(FILTERS[key]).length}` : '');
  const pills = (Object.keys(FILTERS) as Filter[]).map(key => ({
    value: key,
    label: labels[key] + counted(key),
  }));
  const rows = data?.items.filter(FILTERS[filter]) ?? [];

  const content = () => {
    if (error && data?.q !== q) {
      return <FailedState title={t('chat.tk.loadFailed')} onRetry={reload} retrying={loading} />;
    }
    if (!data) return <ListSkeleton />;
    if (rows.length > 0) return null;
    if (q) {
      return <EmptyState icon="search" title={t('chat.tk.noMatch')} body={t('chat.tk.nothingWith', {q})} />;
    }
    if (filter === 'all') {
      return <EmptyState icon="ticket" title={t('chat.tk.none')} body={t('chat.tk.noneBody', {org})} />;
    }
    return (
      <EmptyState
        icon="ticket"
        title={t('chat.tk.noneHere')}
        body={t('chat.tk.noneStatus')}
        actionLabel={t('chat.showAll')}
        onAction={() => setFilter('all')}
      />
    );
  };

  return (
    <>
      <FilterPills label={t('chat.tk.filter')} choices={pills} value={filter} onChange={setFilter} />
      <KeptNote keptAt={data && keptAt} />
      {content()}
      {[...rows.filter(({unread}) => unread), ...rows.filter(({unread}) => !unread)].map(ticket => (
        <TicketRow
          key={ticket.id}
          ticket={ticket}
          onPress={() => navigation.navigate('TicketDetail', {id: ticket.id})}
        />
      ))}
      {data && data.total > data.items.length && (
        <Txt variant="small" color={color.slate}>
          {t('chat.tk.mostRecent', {count: data.items.length, total: data.total})}
        </Txt>
      )}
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
    <Card
      onPress={onPress}
      padding={space.l}
      accessibilityLabel={spoken.filter(Boolean).join('. ')}
      style={styles.row}
    >
      <PersonMark icon="ticket" tone={unread ? 'ink' : 'grey'} />
      <View style={styles.texts}>
        <View style={styles.line}>
          <Txt variant="small" color={color.slate} numberOfLines={1} style={styles.grows}>
            <Txt variant="code" color={color.slate}>
              {reference}
            </Txt>
            {` · ${categoryWord(t, category)}`}
          </Txt>
          <Txt variant="small" color={color.slate}>
            {when}
          </Txt>
        </View>
        <Txt variant="rowTitle" numberOfLines={2} style={unread && {fontFamily: font.extrabold}}>
          {subject}
        </Txt>
        <View style={styles.tags}>
          <Pill label={word} tone={TONES[status as keyof typeof TONES] ?? 'ok'} />
          {unread && <Pill label={t('chat.tk.newReply')} tone="signal" />}
          {escalated && <Pill label={t('chat.tk.qmSupport')} tone="grey" />}
        </View>
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignItems: 'center', gap: space.m},
  texts: {flex: 1, minWidth: 0, gap: space.xs},
  line: {flexDirection: 'row', alignItems: 'center', gap: space.s},
  grows: {flex: 1, minWidth: 0},
  tags: {flexDirection: 'row', flexWrap: 'wrap', gap: space.xs},
});
