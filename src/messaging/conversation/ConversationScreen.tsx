import {useNavigation} from '@react-navigation/native';
import {useCallback, useMemo, useRef, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {messageOf} from '../../core/api/ApiError';
import {useParams} from '../../core/navigation/useParams';
import {retryNow} from '../../core/queue/jobQueue';
import {StayOpenNote} from '../../core/queue/StayOpenNote';
import {useMyJobs} from '../../core/queue/useQueue';
import {LastUpdatedNote} from '../../core/requests/LastUpdatedNote';
import {useRequest} from '../../core/requests/useRequest';
import {orgNameOf} from '../../core/session/organisationName';
import {useAuthStore} from '../../core/session/session';
import {type Translate, useT} from '../../i18n';
import {
  Button,
  color,
  ErrorLine,
  IconButton,
  LongList,
  type LongListHandle,
  Pill,
  Screen,
  Skeleton,
  space,
  TopBar,
  Txt,
} from '../../ui';
import {chatApi} from '../chatApi';
import {DayChip} from '../kit/DayChip';
import {OpenFailure} from '../kit/OpenFailure';
import {previewOf} from '../messageRules';
import {type ChatMessage, type Conversation, type Quote, readMessage} from '../records';
import {type SentText, useMessageField} from '../useMessageField';
import {ChatBubble} from './ChatBubble';
import {ConversationFooter} from './ConversationFooter';
import {type BubbleRow, keyOf, rowsOf} from './conversationRows';
import {MessageActions} from './MessageActions';
import {mergeMessages} from './messageList';
import {OutboxBubble} from './OutboxBubble';
import {discardItem, outboxOf, sentFileMessages} from './outbox';
import {PhotoViewer} from './PhotoViewer';
import {PinnedCard} from './PinnedCard';
import {useAttaching} from './useAttaching';
import {useConversation} from './useConversation';
import '../texts/chat';
import '../texts/conversation';

/** Shows one conversation, and the field in which the member writes. */
export function ConversationScreen() {
  const {id} = useParams('Conversation');
  // A tapped notification can switch this page to another conversation. The key then resets the page's state.
  return <ConversationPage key={id} id={id} />;
}

function ConversationPage({id}: {id: string}) {
  const {t} = useT();
  const navigation = useNavigation();
  const org = useAuthStore(({user}) => orgNameOf(user)) ?? t('chat.yourOrg');
  const {conversation, list, isRemoved, upsertMessage, refresh, reload, error, cachedAt, loadEarlier} =
    useConversation(id);
  const jobs = useMyJobs();
  const messages = useMemo(
    () => withSentFiles(list.messages, sentFileMessages(jobs ?? [], id)),
    [list.messages, jobs, id],
  );
  const outbox = useMemo(() => outboxOf(jobs ?? [], id, messages), [jobs, id, messages]);
  const writing = useMessageField<Quote>(`conversation.${id}`, messages);
  const {pending} = writing;
  const rows = useMemo(
    () => rowsOf(messages, pending && pendingMessage(id, pending), outbox),
    [messages, pending, outbox, id],
  );
  const longList = useRef<LongListHandle>(null);
  const scrollToEnd = () => longList.current?.scrollToEnd();
  const {openAttachMenu, attachDialogs} = useAttaching({
    conversationId: id,
    title: conversation?.title ?? '',
    writing,
    onSent: scrollToEnd,
  });
  const [selected, setSelected] = useState<ChatMessage | null>(null);
  const [photo, setPhoto] = useState<string | null>(null);
  const isGroup = conversation?.kind === 'GROUP' || conversation?.kind === 'ANNOUNCEMENT';
  const showSender = isGroup || conversation?.you.isDesk === true;
  const draw = useCallback(
    (row: BubbleRow) =>
      'item' in row ? (
        <OutboxBubble item={row.item} onRetry={retryNow} onDiscard={discardItem} />
      ) : (
        <View style={styles.row}>
          {row.day && <DayChip label={row.day} />}
          <ChatBubble
            message={row.message}
            pending={row.isPending}
            showSender={showSender}
            hasOneReader={!isGroup}
            onLongPress={row.isPending ? undefined : setSelected}
            onOpenPhoto={setPhoto}
          />
        </View>
      ),
    [showSender, isGroup],
  );

  async function send() {
    scrollToEnd();
    const sent = await writing.send((body, about, key) =>
      chatApi.sendMessage(id, {body, replyToId: about?.id}, key),
    );
    const message = readMessage(sent);
    if (message) upsertMessage(message);
    // Load again, so that the phone's saved copy has the message. If the message was refused, the conversation then
    // shows why.
    void refresh();
  }

  const header = (
    <TopBar
      variant="stack"
      onBack={navigation.goBack}
      title={conversation?.title || t('chat.messages')}
      subtitle={conversation ? subtitleOf(conversation, org, t) : undefined}
      right={
        conversation && (
          <IconButton
            icon="info"
            accessibilityLabel={t('chat.details')}
            onPress={() => navigation.navigate('ChatInfo', {id})}
          />
        )
      }
    />
  );
  if (!conversation) {
    return (
      <Screen header={header}>
        {error ? (
          <OpenFailure title={t('chat.openFailed')} error={error} onRetry={reload} />
        ) : (
          <LoadingBubbles />
        )}
      </Screen>
    );
  }

  const {kind, title, pinned, closed, you} = conversation;
  const waitsForStaff = kind === 'DESK' && !you.isDesk && !closed && messages.every(({mine}) => mine);
  return (
    <Screen
      header={
        <>
          {header}
          <PinnedCard pinned={pinned} />
        </>
      }
      footerStays
      footer={
        <>
          <StayOpenNote />
          <ConversationFooter
            conversation={conversation}
            isRemoved={isRemoved}
            writing={writing}
            onSend={send}
            onAttach={openAttachMenu}
          />
        </>
      }
    >
      <LastUpdatedNote cachedAt={cachedAt} />
      {closed && <Pill label={t('chat.closed')} tone="grey" style={styles.middle} />}
      {list.hasEarlier && <EarlierButton load={loadEarlier} />}
      <LongList
        ref={longList}
        fromEnd
        // An announcement is often longer than the screen, and its first lines say when and where.
        staysAtStart={kind === 'ANNOUNCEMENT' && rows.length === 1}
        rows={rows}
        keyOf={keyOf}
        draw={draw}
        gap={space.s}
        accessibilityLabel={title}
      />
      {waitsForStaff && (
        <Txt variant="small" color={color.slate} align="center">
          {t('chat.sentToOrg', {org})}
        </Txt>
      )}
      <MessageActions
        message={selected}
        conversation={conversation}
        mayWrite={you.canSend && !closed}
        onClose={() => setSelected(null)}
        onReply={message => writing.setAbout(quoteOf(message, t))}
        upsertMessage={upsertMessage}
        refresh={refresh}
      />
      {attachDialogs}
      <PhotoViewer url={photo} onClose={() => setPhoto(null)} />
    </Screen>
  );
}

/** Adds messages with files that the queue has sent, until a load brings them. */
function withSentFiles(messages: ChatMessage[], sent: ChatMessage[]) {
  const [oldest] = messages;
  const missing = sent.filter(({createdAt}) => !oldest || createdAt > oldest.createdAt);
  return missing.length ? mergeMessages(missing, messages) : messages;
}

function subtitleOf(
  {kind, subtitle, participantCount, you}: Conversation,
  org: string,
  t: Translate,
): string | undefined {
  if (kind === 'DESK') return you.isDesk ? subtitle || t('chat.member') : t('chat.privateToYou', {org});
  if (kind === 'GROUP')
    return t(participantCount === 1 ? 'chat.people.one' : 'chat.people.other', {count: participantCount});
  return kind === 'ANNOUNCEMENT' ? t('chat.newsOrg', {org}) : (subtitle ?? undefined);
}

const quoteOf = ({id, body, attachments, mine, sender}: ChatMessage, t: Translate): Quote => ({
  id,
  body: previewOf(body, attachments),
  senderName: mine ? t('chat.youLower') : (sender?.name ?? null),
});

const pendingMessage = (conversationId: string, {text, about, at}: SentText<Quote>): ChatMessage => ({
  id: 'pending',
  conversationId,
  sender: null,
  fromStaff: false,
  mine: true,
  body: text,
  replyTo: about,
  attachments: [],
  deleted: false,
  removedByModerator: false,
  pinned: false,
  createdAt: at,
  readBy: 0,
});

function EarlierButton({load}: {load: () => Promise<void>}) {
  const {t} = useT();
  const {busy, failure, send} = useRequest();
  return (
    <>
      <Button
        variant="text"
        full={false}
        leadingIcon="refresh"
        title={t('chat.loadEarlier')}
        onPress={() => send(load)}
        loading={busy}
        style={styles.middle}
      />
      {failure !== null && (
        <ErrorLine text={t('chat.loadEarlierFailed', {error: messageOf(failure, t('common.error'))})} />
      )}
    </>
  );
}

function LoadingBubbles() {
  const {t} = useT();
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel={t('chat.loading')}
      style={styles.loading}
    >
      <Skeleton width="70%" height={64} radius={20} />
      <Skeleton width="55%" height={48} radius={20} style={styles.right} />
      <Skeleton width="62%" height={80} radius={20} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: {gap: space.s},
  middle: {alignSelf: 'center'},
  loading: {gap: space.m},
  right: {alignSelf: 'flex-end'},
});
