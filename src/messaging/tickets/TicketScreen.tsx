import {useNavigation} from '@react-navigation/native';
import {Fragment, useEffect, useRef} from 'react';
import {AccessibilityInfo, StyleSheet, View} from 'react-native';
import {apiClient} from '../../core/api/apiClient';
import {useParams} from '../../core/navigation/useParams';
import {LastUpdatedNote} from '../../core/requests/LastUpdatedNote';
import {useCachedRemote} from '../../core/requests/useCachedRemote';
import {useRefreshOnFocus} from '../../core/requests/useRefreshOnFocus';
import {orgNameOf} from '../../core/session/organisationName';
import {useAuthStore} from '../../core/session/session';
import {type Translate, tr, useT} from '../../i18n';
import {fmtEnglishDateTime} from '../../i18n/dates';
import {comeIntoView} from '../../platform/comeIntoView';
import {
  ActionButton,
  color,
  Facts,
  Pill,
  Screen,
  SectionHeader,
  Skeleton,
  space,
  TopBar,
  Txt,
  WhiteFooter,
} from '../../ui';
import {DayChip} from '../kit/DayChip';
import {OpenFailure} from '../kit/OpenFailure';
import {UnsentText} from '../kit/UnsentText';
import {WritingBar} from '../kit/WritingBar';
import {POLL_MS} from '../polling';
import {dayLabel, isFirstOfDay} from '../times';
import {useMessageField} from '../useMessageField';
import {
  categoryWord,
  isOver,
  priorityWord,
  readTicket,
  type SupportTicket,
  statusWord,
  type TicketMessage,
} from './records';
import {TicketBubble} from './TicketBubble';
import '../texts/chat';
import '../texts/conversation';
import '../texts/tickets';

/** Announces a new answer, since a screen reader wouldn't read it by itself. Earlier messages aren't announced. */
function useAnnouncedAnswer(newest: TicketMessage | undefined) {
  const last = useRef(newest);
  useEffect(() => {
    const isNew = last.current && newest && newest.id !== last.current.id;
    last.current = newest;
    if (!isNew || newest.mine) return;
    const {authorName: name, body: text} = newest;
    AccessibilityInfo.announceForAccessibility(tr('chat.a11y.newFrom', {name, text}));
  }, [newest]);
}

/** Shows a support ticket: its status, its messages, and the field for a reply. */
export function TicketScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const {id} = useParams('TicketDetail');
  const {data, cachedAt, error, reload, refresh, update} = useCachedRemote(
    `ticket.${id}`,
    () => apiClient.supportTicket(id),
    readTicket,
  );
  useRefreshOnFocus(() => (data && cachedAt === null ? refresh() : reload()), {
    again: refresh,
    everyMs: POLL_MS,
  });
  const messages = data?.messages ?? [];
  useAnnouncedAnswer(messages.at(-1));
  const writing = useMessageField<never>(`ticket.${id}`, messages);
  const ownOrg = useAuthStore(({user}) => orgNameOf(user));
  const org = data?.organizationName ?? ownOrg ?? t('chat.yourOrg');

  async function reply() {
    const answer = await writing.send((text, _, key) => apiClient.supportReplyTicket(id, text, key));
    const updated = readTicket(answer);
    if (updated.id) update(() => updated);
    // Load again, so that the phone's copy has the reply. If sending failed, the page then shows whether the reply has
    // arrived anyway, and whether the ticket is closed.
    void refresh();
  }

  const status = data && statusWord(t, data.status);
  return (
    <Screen
      header={
        <TopBar
          variant="stack"
          onBack={navigation.goBack}
          title={data?.subject ?? t('chat.tk.ticket')}
          subtitle={data ? `${data.reference} · ${status}` : undefined}
        />
      }
      footerStays
      footer={data && <TicketFooter ticket={data} writing={writing} onReply={reply} />}
    >
      {!data && error ? (
        <OpenFailure title={t('chat.tk.openFailed')} error={error} onRetry={reload} />
      ) : !data ? (
        <View
          accessible
          accessibilityRole="progressbar"
          accessibilityLabel={t('chat.loading')}
          style={styles.loading}
        >
          <Skeleton width="70%" height={64} radius={20} />
          <Skeleton width="60%" height={48} radius={20} />
          <Skeleton width="55%" height={48} radius={20} style={styles.right} />
        </View>
      ) : (
        <>
          <LastUpdatedNote cachedAt={cachedAt} />
          <View style={styles.pills}>
            <Pill
              label={status ?? ''}
              tone={data.status === 'PENDING' ? 'ok' : data.status === 'OPEN' ? 'amber' : 'grey'}
            />
            <Pill label={data.escalated ? t('chat.tk.qmSupport') : org} tone="white" />
          </View>
          {messages.map((message, index) => (
            <Fragment key={message.id}>
              {isFirstOfDay(message.createdAt, messages[index - 1]?.createdAt) && (
                <DayChip label={dayLabel(message.createdAt)} />
              )}
              <TicketBubble
                message={message}
                ref={index === messages.length - 1 ? comeIntoView : undefined}
              />
            </Fragment>
          ))}
          {writing.pending && (
            <TicketBubble
              pending
              ref={comeIntoView}
              message={{
                id: 'pending',
                body: writing.pending.text,
                mine: true,
                authorName: '',
                createdAt: writing.pending.at,
              }}
            />
          )}
          <Notes ticket={data} org={org} />
          <SectionHeader variant="title" title={t('chat.tk.ticket')} />
          <Facts rows={factsOf(data, org, t)} />
          {!isOver(data) && (
            <Txt variant="small" color={color.slate}>
              {t('chat.tk.quoteRef', {ref: data.reference, org})}
            </Txt>
          )}
        </>
      )}
    </Screen>
  );
}

function Notes({ticket, org}: {ticket: SupportTicket; org: string}) {
  const {t} = useT();
  const handler = ticket.escalated ? t('chat.tk.qmSupport') : t('chat.tk.orgDesk', {org});
  const note =
    ticket.status === 'RESOLVED'
      ? t('chat.tk.markedResolved')
      : !isOver(ticket) && ticket.messages.every(({mine}) => mine)
        ? t('chat.tk.waitingFor', {handler})
        : null;
  return note && <Txt color={color.slate}>{note}</Txt>;
}

const factsOf = (ticket: SupportTicket, org: string, t: Translate) => [
  {label: t('chat.tk.status'), value: statusWord(t, ticket.status)},
  {label: t('chat.tk.category'), value: categoryWord(t, ticket.category)},
  {label: t('chat.tk.priority'), value: priorityWord(t, ticket.priority)},
  {label: t('chat.tk.opened'), value: fmtEnglishDateTime(ticket.createdAt, true)},
  {label: t('chat.tk.handledBy'), value: ticket.escalated ? t('chat.tk.qmSupport') : org},
  {label: t('chat.tk.reference'), value: ticket.reference, mono: true},
];

interface TicketFooterProps {
  ticket: SupportTicket;
  writing: ReturnType<typeof useMessageField<never>>;
  onReply: () => void;
}

function TicketFooter({ticket: {status}, writing, onReply}: TicketFooterProps) {
  const {t} = useT();
  const navigation = useNavigation();
  if (status === 'CLOSED') {
    return (
      <WhiteFooter>
        <UnsentText reason={t('chat.tk.closedNote')} text={writing.text} />
        <ActionButton
          variant="line"
          leadingIcon="plus"
          title={t('chat.tk.openNew')}
          onPress={() => navigation.navigate('NewTicket')}
        />
      </WhiteFooter>
    );
  }
  return (
    <WhiteFooter>
      <WritingBar
        value={writing.text}
        onChange={writing.setText}
        onSend={onReply}
        canSend={writing.canSend}
        busy={writing.underway !== null}
        error={writing.error}
        placeholder={t(status === 'RESOLVED' ? 'chat.tk.replyReopen' : 'chat.tk.writeReply')}
        label={t('chat.tk.replyToSupport')}
      />
    </WhiteFooter>
  );
}

const styles = StyleSheet.create({
  loading: {gap: space.m},
  right: {alignSelf: 'flex-end'},
  pills: {flexDirection: 'row', flexWrap: 'wrap', gap: space.s},
});
