import {useFocusEffect} from '@react-navigation/native';
import {useCallback, useEffect, useLayoutEffect, useMemo, useRef, useState} from 'react';
import {AccessibilityInfo} from 'react-native';
import {rejectEmpty} from '../../core/api/answers';
import {isLive, type LiveEvent, liveChannel, subscribe} from '../../core/live/liveUpdates';
import {asNumber, asRecord} from '../../core/readers';
import {useCachedRemote} from '../../core/requests/useCachedRemote';
import {useRefreshOnFocus} from '../../core/requests/useRefreshOnFocus';
import {tr} from '../../i18n';
import {useIsScreenVisible} from '../../platform/useIsScreenVisible';
import {chatApi} from '../chatApi';
import {deletedNotice, previewOf} from '../messageRules';
import {POLL_MS} from '../polling';
import {type ChatMessage, readConversation, readMessage, readMessages} from '../records';
import {useChatUnread} from '../unreadCounts';
import {setVisibleConversation} from '../visibleConversation';
import {
  lastFromOthers,
  type MessageList,
  NO_MESSAGES,
  PAGE_SIZE,
  withEarlierPage,
  withEvent,
  withMessage,
  withNewestPage,
} from './messageList';
import {throttledLoad} from './throttledLoad';
import '../texts/chat';
import '../texts/conversation';

/**
 * The pause between loads that live updates cause. Whenever somebody reads a group's messages, all phones that show the
 * group load it again, and a group can have hundreds of readers.
 */
const LIVE_REFRESH_PAUSE_MS = 5000;

/** Counts loads and changes, so that a load never undoes a change that was made after the load began. */
let moment = 0;

const readAnswer = (answer: unknown) => {
  const {begunAt, conversation, messages} = asRecord(answer);
  return {
    begunAt: asNumber(begunAt) ?? 0,
    conversation: readConversation(conversation),
    page: readMessages(messages),
  };
};

/** Loads a conversation with its messages, and keeps it current while the member looks at it. */
export function useConversation(id: string) {
  const [list, setList] = useState<MessageList>(NO_MESSAGES);
  const latestList = useRef(list);
  latestList.current = list;
  /** The newest load, until it succeeds. Until then the page polls, because live updates bring only new messages. */
  const pendingLoad = useRef<number | null>(null);
  const remote = useCachedRemote(
    `conversation.${id}`,
    async () => {
      const begunAt = ++moment;
      pendingLoad.current = begunAt;
      const [conversation, messages] = await Promise.all([
        chatApi.getConversation(id),
        chatApi.listMessages(id, {limit: PAGE_SIZE}),
      ]);
      const answer = {begunAt, conversation: rejectEmpty(conversation), messages: rejectEmpty(messages)};
      if (pendingLoad.current === begunAt) pendingLoad.current = null;
      return answer;
    },
    readAnswer,
  );
  const {data, cachedAt, isRefused, reload, refresh} = remote;

  const isCached = cachedAt !== null;
  useLayoutEffect(() => {
    // A saved copy's `begunAt` is from an earlier run of the app and can't be compared.
    if (data) setList(shown => withNewestPage(shown, data.page, isCached ? 0 : data.begunAt));
  }, [data, isCached]);

  const throttledRefresh = useMemo(() => throttledLoad(refresh, LIVE_REFRESH_PAUSE_MS), [refresh]);
  const {kind, you} = data?.conversation ?? {};
  const isReadOnlyAnnouncement = useRef(false);
  isReadOnlyAnnouncement.current = kind === 'ANNOUNCEMENT' && !you?.canSend;
  const isRemoved = isRefused && data !== null;
  useRefreshOnFocus(() => (data && !isCached ? refresh() : reload()), {
    // A page that was refused from the start offers no retry, so it polls: the server may know the conversation later.
    again: () => (isLive() && (pendingLoad.current === null || isRemoved)) || refresh(),
    everyMs: POLL_MS,
  });
  useFocusEffect(
    useCallback(() => {
      const onEvent = (event: LiveEvent) => {
        const at = ++moment;
        setList(shown => withEvent(shown, event, id, at));
        const isNew = event.type === 'chat.message.created';
        if (isNew) announceNew(readMessage(event.payload), latestList.current);
        else if (!isReadOnlyAnnouncement.current) throttledRefresh.request();
        // Every member may have an announcement open, so each phone loads it at a random time. When somebody reads it,
        // other phones don't load it at all: only its writers see how many have read it.
        else if (event.type !== 'chat.read') throttledRefresh.request(POLL_MS);
      };
      const leave = setVisibleConversation(id);
      const unsubscribe = subscribe([liveChannel.chat(id)], onEvent, () => void refresh());
      return () => {
        leave();
        unsubscribe();
        throttledRefresh.stop();
      };
    }, [id, refresh, throttledRefresh]),
  );
  // A loaded page gets into `list` one render later. Until then, the newest message there is an older one.
  const hasNewestPage = !isCached && data?.page.every(message => list.pagedIds.has(message.id));
  useMarkAsRead(id, hasNewestPage ? list.messages : []);

  return {
    ...remote,
    conversation: data?.conversation ?? null,
    list,
    /** True when the member was removed from the conversation while she looked at it. */
    isRemoved,
    /** Adds a message that the member has just written, or replaces one that she has changed. */
    upsertMessage(message: ChatMessage) {
      const at = ++moment;
      setList(shown => withMessage(shown, message, at));
    },
    async loadEarlier() {
      const before = list.messages[0]?.createdAt;
      if (!before) return;
      const begunAt = ++moment;
      const page = readMessages(await chatApi.listMessages(id, {before, limit: PAGE_SIZE}));
      setList(shown => withEarlierPage(shown, page, before, begunAt));
    },
  };
}

/**
 * Announces one message, unless it is deleted already. If the list were a live region, every row that scrolls into view
 * would be read.
 */
function announceNew(message: ChatMessage | null, {messages}: MessageList) {
  if (!message || message.mine) return;
  const known = messages.find(({id}) => id === message.id);
  if (known && deletedNotice(known)) return;
  const name = message.sender?.name ?? tr('chat.member');
  const text = previewOf(message.body, message.attachments);
  AccessibilityInfo.announceForAccessibility(tr('chat.a11y.newFrom', {name, text}));
}

/** Marks messages as read while the member can see them, but not in a hidden or covered page. */
function useMarkAsRead(conversationId: string, messages: ChatMessage[]) {
  const isVisible = useIsScreenVisible();
  const marked = useRef<string | null>(null);
  const newest = lastFromOthers(messages)?.id;
  useEffect(() => {
    if (!isVisible || !newest || newest === marked.current) return;
    marked.current = newest;
    useChatUnread.getState().markConversationRead(conversationId);
    chatApi.markRead(conversationId, newest).catch(() => {
      // The next message or the next visit tries again.
      if (marked.current === newest) marked.current = null;
    });
  }, [isVisible, conversationId, newest]);
}
