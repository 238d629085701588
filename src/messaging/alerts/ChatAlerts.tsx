import {useNavigation} from '@react-navigation/native';
import {useEffect, useState} from 'react';
import {rtChannel, subscribe} from '../../core/live/liveUpdates';
import {openInTab} from '../../core/navigation/openInTab';
import {useInFront} from '../../core/navigation/useInFront';
import {onPushOpen, onPushReceived} from '../../core/push/push';
import {TOGETHER_MS} from '../../core/requests/dedupeRequest';
import {refreshFocusedScreen} from '../../core/requests/useRefreshOnFocus';
import {useAuthStore} from '../../core/session/session';
import {currentOwner, isCurrentOwner} from '../../core/session/WorkOwner';
import {useShellStore} from '../../core/shell/shellStore';
import {useT} from '../../i18n';
import {openConversation} from '../openConversation';
import {asChatUnread, readUnreadCounts, shareUnreadCounts, useChatUnread} from '../unreadCounts';
import {ChatBanner} from './ChatBanner';
import {chatPushTarget} from './chatPushTarget';
import '../texts/chat';

const BANNER_MS = 6000;
/** A push message can reach thousands of phones at once. Each waits for a random part of this time before a request. */
const ASK_WITHIN_MS = 20_000;
const askSoon = (ask: () => unknown) => void setTimeout(ask, Math.random() * ASK_WITHIN_MS);

interface News {
  conversationId: string;
  title: string;
}

/** Keeps the unread counts current and shows a banner for new messages. Mounted as long as the tabs are. */
export function ChatAlerts() {
  const {t} = useT();
  const navigation = useNavigation();
  const inFront = useInFront();
  const memberId = useAuthStore(({user}) => user?.id);
  const [news, setNews] = useState<News | null>(null);

  useEffect(
    () =>
      useChatUnread.subscribe(({chat, tickets}, before) => {
        if (chat === before.chat && tickets === before.tickets) return;
        if (chat || tickets !== null) useShellStore.getState().setUnread((chat?.total ?? 0) + (tickets ?? 0));
      }),
    [],
  );

  useEffect(() => {
    if (!memberId) return;
    return subscribe(
      [rtChannel.user(memberId)],
      ({type, payload}) => {
        const counts = type === 'chat.unread' && asChatUnread(payload);
        if (counts) useChatUnread.getState().setChat(counts);
      },
      () => void shareUnreadCounts(TOGETHER_MS).catch(() => {}),
    );
  }, [memberId]);

  useEffect(() => {
    const stops = [
      onPushOpen(() => setNews(null)),
      onPushReceived(data => {
        const id = chatPushTarget(data)?.params.id;
        // The open page loads again: this message may be about it, and shows no notification.
        if (!id) return askSoon(refreshFocusedScreen);
        // Not urgent: live updates have usually brought the counts already.
        const owner = currentOwner();
        askSoon(() => isCurrentOwner(owner) && readUnreadCounts().catch(() => {}));
        // While another page covers the tabs, a banner would still be announced: on a station's tablet, to its voter.
        if (id !== openConversation() && inFront())
          setNews({conversationId: id, title: data.title || t('chat.tapToOpen')});
      }),
    ];
    return () => {
      for (const stop of stops) stop();
    };
  }, [t, inFront]);

  useEffect(() => {
    if (!news) return;
    const timer = setTimeout(() => setNews(null), BANNER_MS);
    return () => clearTimeout(timer);
  }, [news]);

  if (!news) return null;
  return (
    <ChatBanner
      title={t('chat.newMessage')}
      body={news.title}
      onOpen={() => {
        setNews(null);
        openInTab(navigation, 'Home', 'Conversation', {id: news.conversationId});
      }}
      onClose={() => setNews(null)}
    />
  );
}
