import {useNavigation, useRoute} from '@react-navigation/native';
import {useCallback, useEffect, useRef, useState} from 'react';
import {RefreshControl, StyleSheet, View} from 'react-native';
import {orgNameOf} from '../../core/session/organisationName';
import {useAuthStore} from '../../core/session/session';
import {useT} from '../../i18n';
import {
  ActionButton,
  color,
  EmptyState,
  Icon,
  IconButton,
  ListRow,
  Screen,
  SearchBox,
  space,
  TopBar,
  Txt,
  WhiteFooter,
} from '../../ui';
import {SegmentTabs} from '../kit/SegmentTabs';
import {canUseStaffInbox} from '../roles';
import {TicketsPanel} from '../tickets/TicketsPanel';
import {readUnreadCounts, useChatUnread} from '../unreadCounts';
import {useFocusPolling} from '../useFocusPolling';
import {useLater} from '../useLater';
import {ConversationsList} from './ConversationsList';
import '../texts/chat';
import '../texts/inbox';

const TYPING_MS = 400;

/** The member's conversations and her support tickets. */
export function InboxScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const {name, params} = useRoute();
  const asked =
    name === 'SupportTickets' || (params as {tab?: string} | undefined)?.tab === 'tickets'
      ? 'tickets'
      : 'messages';
  const user = useAuthStore(session => session.user);
  const org = orgNameOf(user) ?? t('chat.yourOrg');
  const isMember = Boolean(user?.organizationId);
  const [tab, setTab] = useState<'messages' | 'tickets'>(asked);
  useEffect(() => setTab(asked), [asked]);
  const [isSearching, setIsSearching] = useState(false);
  const [typed, setTyped] = useState('');
  const q = useLater(typed.trim(), TYPING_MS);
  const newMessages = useChatUnread(({chat}) => chat?.total) ?? 0;
  const newReplies = useChatUnread(({tickets}) => tickets) ?? 0;

  const count = () => (isMember ? readUnreadCounts().catch(() => {}) : undefined);
  useFocusPolling(count, count);
  const [refreshing, setRefreshing] = useState(false);
  const refreshList = useRef<() => Promise<void>>(async () => {});
  const register = useCallback((refresh: () => Promise<void>) => {
    refreshList.current = refresh;
  }, []);
  const refresh = async () => {
    setRefreshing(true);
    await Promise.all([refreshList.current(), count()]);
    setRefreshing(false);
  };

  const isFirst = (navigation.getState()?.index ?? 0) === 0;
  const isTickets = tab === 'tickets';
  const list = {q, register};
  return (
    <Screen
      header={
        <TopBar
          variant={isFirst ? 'tab' : 'stack'}
          onBack={isFirst ? undefined : navigation.goBack}
          title={t('chat.messages')}
          subtitle={isMember ? org : undefined}
          right={
            isMember && (
              <IconButton
                icon={isSearching ? 'x' : 'search'}
                accessibilityLabel={t(isSearching ? 'chat.closeSearch' : 'chat.search')}
                onPress={() => {
                  setIsSearching(!isSearching);
                  setTyped('');
                }}
              />
            )
          }
        />
      }
      refreshControl={
        isMember ? (
          <RefreshControl refreshing={refreshing} onRefresh={refresh} colors={[color.brandDeep]} />
        ) : undefined
      }
      footer={
        isMember && (
          <WhiteFooter>
            {isTickets ? (
              <ActionButton
                leadingIcon="plus"
                title={t('chat.askForHelp')}
                onPress={() => navigation.navigate('NewTicket')}
              />
            ) : (
              <ActionButton
                leadingIcon="plus"
                title={t('chat.writeTo', {org})}
                onPress={() => navigation.navigate('NewMessage')}
              />
            )}
          </WhiteFooter>
        )
      }
    >
      <SegmentTabs
        label={t('chat.inbox')}
        value={tab}
        onChange={setTab}
        tabs={[
          {
            key: 'messages',
            label: t('chat.messages'),
            badge: newMessages ? t('chat.nNew', {count: newMessages}) : undefined,
            spoken: newMessages ? t('chat.messagesNew', {count: newMessages}) : undefined,
          },
          {
            key: 'tickets',
            label: t('chat.supportTickets'),
            badge: newReplies ? t('chat.nNew', {count: newReplies}) : undefined,
            spoken: newReplies ? t('chat.ticketsNewReply', {count: newReplies}) : undefined,
          },
        ]}
      />
      {!isMember ? (
        <EmptyState icon="message" title={t('chat.notInOrg')} body={t('chat.inOrgBody')} />
      ) : (
        <>
          {isSearching && (
            <SearchBox
              autoFocus
              value={typed}
              onChange={setTyped}
              placeholder={t(isTickets ? 'chat.ticketSearchHint' : 'chat.search')}
              accessibilityLabel={t(isTickets ? 'chat.searchYourTickets' : 'chat.searchYourMessages')}
            />
          )}
          {isTickets ? (
            <TicketsPanel {...list} org={org} />
          ) : (
            <>
              {canUseStaffInbox(user) && (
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
                    label: newMessages ? t('chat.unreadCount', {count: newMessages}) : t('chat.unread'),
                    unread: true,
                  },
                  {key: 'groups', label: t('chat.groups'), kind: 'GROUP'},
                  {key: 'news', label: t('chat.news'), kind: 'ANNOUNCEMENT'},
                ]}
                emptyBody={t('chat.writeToStaffReply', {org})}
              />
            </>
          )}
          <View style={styles.safety}>
            <Icon name="shield" size={20} color={color.slate} />
            <Txt variant="small" color={color.slate} style={styles.safetyText}>
              {t('chat.safety')}
            </Txt>
          </View>
        </>
      )}
    </Screen>
  );
}

const styles = StyleSheet.create({
  safety: {flexDirection: 'row', gap: space.s, paddingHorizontal: space.xs, paddingTop: space.s},
  safetyText: {flex: 1},
});
