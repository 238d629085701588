import {useNavigation} from '@react-navigation/native';
import {type ReactNode, useCallback, useEffect, useRef, useState} from 'react';
import {RefreshControl, StyleSheet, View} from 'react-native';
import {isNotOffered} from '../../core/api/ApiError';
import {useRefresh} from '../../core/requests/useRefresh';
import {useRefreshOnFocus} from '../../core/requests/useRefreshOnFocus';
import {orgNameOf} from '../../core/session/organisationName';
import {useAuthStore} from '../../core/session/session';
import {type TextKey, useT} from '../../i18n';
import {
  ActionButton,
  color,
  EmptyState,
  font,
  Icon,
  IconButton,
  Screen,
  SearchBox,
  space,
  TopBar,
  Txt,
  WhiteFooter,
} from '../../ui';
import {SegmentTabs} from '../kit/SegmentTabs';
import {POLL_MS} from '../polling';
import {TicketsPanel} from '../tickets/TicketsPanel';
import type {InboxListProps, RegisteredList} from '../useFilteredList';
import {useDebounced} from './useDebounced';
import '../texts/chat';
import '../texts/inbox';

const SEARCH_DELAY_MS = 400;

export type InboxTab = 'messages' | 'tickets';

interface InboxPageProps {
  initialTab: InboxTab;
  newMessageCount: number;
  newReplyCount: number;
  /** Requests the numbers of new messages and replies. */
  loadCounts: () => Promise<unknown>;
  /** Each text may contain the organisation's name. */
  texts: {
    /** Without it, the organisation's name is shown. */
    subtitle?: TextKey;
    search: Record<InboxTab, TextKey>;
    messagesHint: TextKey;
    searchMessages: TextKey;
    notInOrg: TextKey;
    write: TextKey;
    /** Says who may answer, before the warning about passwords. */
    answers?: Record<InboxTab, TextKey>;
  };
  messages: (list: InboxListProps) => ReactNode;
}

/** Shows two tabs: conversations, and the member's support tickets. */
export function InboxPage({
  initialTab,
  newMessageCount,
  newReplyCount,
  loadCounts,
  texts,
  messages,
}: InboxPageProps) {
  const {t} = useT();
  const navigation = useNavigation();
  const user = useAuthStore(session => session.user);
  const org = orgNameOf(user) ?? t('chat.yourOrg');
  const hasOrganization = Boolean(user?.organizationId);
  const [tab, setTab] = useState(initialTab);
  useEffect(() => setTab(initialTab), [initialTab]);
  const [isSearching, setIsSearching] = useState(false);
  const [typed, setTyped] = useState('');
  const q = useDebounced(typed.trim(), SEARCH_DELAY_MS);

  const refreshCounts = async () => {
    if (hasOrganization) await loadCounts().catch(() => {});
  };
  useRefreshOnFocus(refreshCounts, {everyMs: POLL_MS});
  const refreshList = useRef<RegisteredList['refresh']>(null);
  const [listError, setListError] = useState<unknown>(null);
  const registerList = useCallback(({refresh, error}: RegisteredList) => {
    refreshList.current = refresh;
    setListError(error);
  }, []);
  const {refreshing, refresh} = useRefresh(() => Promise.all([refreshList.current?.(), refreshCounts()]));

  const isFirst = (navigation.getState()?.index ?? 0) === 0;
  const isTickets = tab === 'tickets';
  const list = {q, org, registerList};
  return (
    <Screen
      header={
        <TopBar
          variant={isFirst ? 'tab' : 'stack'}
          onBack={isFirst ? undefined : navigation.goBack}
          title={t('chat.messages')}
          subtitle={hasOrganization ? (texts.subtitle ? t(texts.subtitle, {org}) : org) : undefined}
          right={
            hasOrganization && (
              <IconButton
                icon={isSearching ? 'x' : 'search'}
                accessibilityLabel={t(isSearching ? 'chat.closeSearch' : texts.search[tab])}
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
        hasOrganization ? <RefreshControl refreshing={refreshing} onRefresh={refresh} /> : undefined
      }
      footer={
        hasOrganization &&
        // Nobody would answer: the organisation doesn't use this.
        !isNotOffered(listError) && (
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
                title={t(texts.write, {org})}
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
            badge: newMessageCount ? t('chat.nNew', {count: newMessageCount}) : undefined,
            spoken: newMessageCount ? t('chat.messagesNew', {count: newMessageCount}) : undefined,
          },
          {
            key: 'tickets',
            label: t('chat.supportTickets'),
            badge: newReplyCount ? t('chat.nNew', {count: newReplyCount}) : undefined,
            spoken: newReplyCount ? t('chat.ticketsNewReply', {count: newReplyCount}) : undefined,
          },
        ]}
      />
      {!hasOrganization ? (
        <EmptyState icon="message" title={t('chat.notInOrg')} body={t(texts.notInOrg)} />
      ) : (
        <>
          {isSearching && (
            <SearchBox
              autoFocus
              value={typed}
              onChange={setTyped}
              placeholder={t(isTickets ? 'chat.ticketSearchHint' : texts.messagesHint)}
              accessibilityLabel={t(isTickets ? 'chat.searchYourTickets' : texts.searchMessages)}
            />
          )}
          {isTickets ? <TicketsPanel {...list} /> : messages(list)}
          <View style={styles.safety}>
            <Icon name="shield" size={20} color={color.slate} />
            <Txt variant="small" color={color.slate} style={styles.safetyText}>
              {texts.answers && (
                <Txt variant="small" color={color.slate} style={{fontFamily: font.bold}}>
                  {`${t(texts.answers[tab], {org})} `}
                </Txt>
              )}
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
