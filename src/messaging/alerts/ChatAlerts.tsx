import {useNavigation} from '@react-navigation/native';
import {useEffect, useState} from 'react';
import {liveChannel, subscribe} from '../../core/live/liveUpdates';
import {openInTab} from '../../core/navigation/openInTab';
import {useInFront} from '../../core/navigation/useInFront';
import {onPushOpen, onPushReceived} from '../../core/push/push';
import {forgetRecentAnswers, SAME_MOMENT_MS} from '../../core/requests/dedupeRequest';
import {refreshFocusedScreen} from '../../core/requests/useRefreshOnFocus';
import {useAuthStore} from '../../core/session/session';
import {currentOwner, isCurrentOwner} from '../../core/session/WorkOwner';
import {useShellStore} from '../../core/shell/shellStore';
import {useT} from '../../i18n';
import {asChatUnread, fetchUnreadCounts, loadSharedUnreadCounts, useChatUnread} from '../unreadCounts';
import {onVisibleConversation, visibleConversationId} from '../visibleConversation';
import {ChatBanner} from './ChatBanner';
import {chatPushTarget} from './chatPushTarget';
import '../texts/chat';

const BANNER_MS = 6000;
/** A push message can reach thousands of phones at once. Each waits for a random part of this time before a request. */
const MAX_DELAY_MS = 20_000;
const afterRandomDelay = (request: () => unknown) => void setTimeout(request, Math.random() * MAX_DELAY_MS);

interface NewMessage {
  conversationId: string;
  title: string;
}

/** Keeps the unread counts current and shows a banner for new messages. Mounted as long as the tabs are. */
export function ChatAlerts() {
  const {t} = useT();
  const navigation = useNavigation();
  const inFront = useInFront();
  const memberId = useAuthStore(({user}) => user?.id);
  const [newMessage, setNewMessage] = useState<NewMessage | null>(null);

  useEffect(
    () =>
      useChatUnread.subscribe(({chat, chatAt, tickets}, before) => {
        // An unchanged count goes on, too: the tabs then know that it is current, and don't request it.
        if (chat === before.chat && chatAt === before.chatAt && tickets === before.tickets) return;
        if (chat || tickets !== null) useShellStore.getState().setUnread((chat?.total ?? 0) + (tickets ?? 0));
      }),
    [],
  );

  useEffect(() => {
    if (!memberId) return;
    return subscribe(
      [liveChannel.user(memberId)],
      ({type, payload}) => {
        const counts = type === 'chat.unread' && asChatUnread(payload);
        if (counts) useChatUnread.getState().setChat(counts);
      },
      () => void loadSharedUnreadCounts(SAME_MOMENT_MS).catch(() => {}),
    );
  }, [memberId]);

  useEffect(() => {
    let isReloadPlanned = false;
    /** Reloads the page in front, once for all push messages that come before the reload. */
    const reloadSoon = () => {
      if (isReloadPlanned) return;
      isReloadPlanned = true;
      afterRandomDelay(() => {
        isReloadPlanned = false;
        // Answers from before the push message aren't used again.
        forgetRecentAnswers();
        refreshFocusedScreen();
      });
    };
    const unsubscribes = [
      onPushOpen(() => setNewMessage(null)),
      onPushReceived(data => {
        const id = chatPushTarget(data)?.params.id;
        // The phone shows no notification for a message that comes here. It may be about the open page, so load that
        // page again: otherwise the member wouldn't see the news.
        if (!id) return reloadSoon();
        // This request can wait, since a live update has usually brought the new counts already.
        const owner = currentOwner();
        afterRandomDelay(() => isCurrentOwner(owner) && fetchUnreadCounts().catch(() => {}));
        // While another page covers the tabs, a banner can't be seen, but would still be announced: on a station's
        // tablet, to the voter.
        if (id !== visibleConversationId() && inFront())
          setNewMessage({conversationId: id, title: data.title || t('chat.tapToOpen')});
      }),
    ];
    return () => {
      for (const unsubscribe of unsubscribes) unsubscribe();
    };
  }, [t, inFront]);

  useEffect(() => {
    if (!newMessage) return;
    const timer = setTimeout(() => setNewMessage(null), BANNER_MS);
    return () => clearTimeout(timer);
  }, [newMessage]);

  useEffect(
    () =>
      // If the member opens the conversation from a list, the banner would cover its button "Back".
      onVisibleConversation(id => setNewMessage(shown => (shown?.conversationId === id ? null : shown))),
    [],
  );

  if (!newMessage) return null;
  return (
    <ChatBanner
      title={t('chat.newMessage')}
      body={newMessage.title}
      onOpen={() => {
        setNewMessage(null);
        openInTab(navigation, 'Home', 'Conversation', {id: newMessage.conversationId});
      }}
      onClose={() => setNewMessage(null)}
    />
  );
}
