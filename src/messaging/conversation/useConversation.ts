import {useFocusEffect} from '@react-navigation/native';
import {useCallback, useEffect, useLayoutEffect, useMemo, useRef, useState} from 'react';
import {AccessibilityInfo} from 'react-native';
import {notEmpty} from '../../core/api/answers';
import {useInView} from '../../core/asking/useInView';
import {useKept} from '../../core/asking/useKept';
import {isLive, type LiveEvent, rtChannel, subscribe} from '../../core/live/liveUpdates';
import {asNumber, asRecord} from '../../core/readers';
import {tr} from '../../i18n';
import {useIsSeen} from '../../platform/useIsSeen';
import {chatApi} from '../chatApi';
import {previewOf} from '../messageRules';
import {lookAtConversation} from '../openConversation';
import {POLL_MS} from '../polling';
import {type ChatMessage, readConversation, readMessage, readMessages} from '../records';
import {useChatUnread} from '../unreadCounts';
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
import {sparingly} from './sparingly';
import '../texts/chat';
import '../texts/conversation';

/** Each reader of a group causes a load; a group has hundreds. */
const CAUSED_LOADS_EVERY_MS = 5000;

/** Rises with each load and each change, so that a load never undoes what has happened since it began. */
let moment = 0;

const readAnswer = (answer: unknown) => {
  const {begunAt, conversation, messages} = asRecord(answer);
  return {
    begunAt: asNumber(begunAt) ?? 0,
    conversation: readConversation(conversation),
    page: readMessages(messages),
  };
};

/** A conversation with its messages, kept current while the member looks at it. */
export function useConversation(id: string) {
  const [list, setList] = useState<MessageList>(NO_MESSAGES);
  /** The newest load, until it has brought something: live events tell only what is new. */
  const awaited = useRef<number | null>(null);
  const remote = useKept(
    `conversation.${id}`,
    async () => {
      const begunAt = ++moment;
      awaited.current = begunAt;
      const [conversation, messages] = await Promise.all([
        chatApi.getConversation(id),
        chatApi.listMessages(id, {limit: PAGE_SIZE}),
      ]);
      const answer = {begunAt, conversation: notEmpty(conversation), messages: notEmpty(messages)};
      if (awaited.current === begunAt) awaited.current = null;
      return answer;
    },
    readAnswer,
  );
  const {data, keptAt, isRefused, reload, refresh} = remote;

  const isKept = keptAt !== null;
  useLayoutEffect(() => {
    // Moments of an earlier run of the app say nothing in this one.
    if (data) setList(shown => withNewestPage(shown, data.page, isKept ? 0 : data.begunAt));
  }, [data, isKept]);

  const caused = useMemo(() => sparingly(refresh, CAUSED_LOADS_EVERY_MS), [refresh]);
  const {kind, you} = data?.conversation ?? {};
  const isOthersNews = useRef(false);
  isOthersNews.current = kind === 'ANNOUNCEMENT' && !you?.canSend;
  useInView(() => (data && !isKept ? refresh() : reload()), {
    again: () => (isLive() && (awaited.current === null || isRefused)) || refresh(),
    everyMs: POLL_MS,
  });
  useFocusEffect(
    useCallback(() => {
      const onEvent = (event: LiveEvent) => {
        const at = ++moment;
        setList(shown => withEvent(shown, event, id, at));
        if (event.type === 'chat.message.created') announce(readMessage(event.payload));
        else if (!isOthersNews.current) caused.ask();
        // All members may look at news at once. Who has read it, its writers alone are told.
        else if (event.type !== 'chat.read') caused.ask(POLL_MS);
      };
      const lookAway = lookAtConversation(id);
      const unsubscribe = subscribe([rtChannel.chat(id)], onEvent, () => void refresh());
      return () => {
        lookAway();
        unsubscribe();
        caused.stop();
      };
    }, [id, refresh, caused]),
  );
  useReadMark(id, isKept ? [] : list.messages);

  return {
    ...remote,
    conversation: data?.conversation ?? null,
    list,
    /** The member has been taken out of it while she looked at it. */
    isOut: isRefused,
    /** Puts in what the member has just written or changed. */
    take(message: ChatMessage) {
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

/** Read aloud one by one: a list that spoke for itself would read every row that scrolls into view. */
function announce(message: ChatMessage | null) {
  if (!message || message.mine) return;
  const name = message.sender?.name ?? tr('chat.member');
  const text = previewOf(message.body, message.attachments);
  AccessibilityInfo.announceForAccessibility(tr('chat.a11y.newFrom', {name, text}));
}

/** What others wrote counts as read while the member has it before her, not in a hidden or covered page. */
function useReadMark(conversationId: string, messages: ChatMessage[]) {
  const isSeen = useIsSeen();
  const marked = useRef<string | null>(null);
  const newest = lastFromOthers(messages)?.id;
  useEffect(() => {
    if (!isSeen || !newest || newest === marked.current) return;
    marked.current = newest;
    useChatUnread.getState().markConversationRead(conversationId);
    chatApi.markRead(conversationId, newest).catch(() => {
      // The next message, or the next look, tries again.
      if (marked.current === newest) marked.current = null;
    });
  }, [isSeen, conversationId, newest]);
}
