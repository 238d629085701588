import {useEffect, useRef, useState} from 'react';
import {useKept} from '../../core/asking/useKept';
import {asList, asRecord, asText} from '../../core/readers';
import {chatApi, type Wanted} from '../chatApi';
import {type Conversation, readConversation} from '../records';
import {useChatUnread} from '../unreadCounts';
import {useFocusPolling} from '../useFocusPolling';

interface Page {
  /** What was asked for: a filter and a search. */
  of: string;
  rows: Conversation[];
  nextCursor: string | null;
}

const readPage = (answer: unknown): Page => {
  const {of, page} = asRecord(answer);
  return {
    of: asText(of),
    rows: asList(page, 'items').map(readConversation),
    nextCursor: asText(asRecord(page).nextCursor) || null,
  };
};

const isWanted = ({kind, unread}: Wanted, conversation: Conversation) =>
  (!kind || conversation.kind === kind) && (!unread || conversation.unread > 0);

/** The first row of each conversation: one that has moved up stands on two pages. */
const once = (rows: Conversation[]) =>
  [...new Map(rows.toReversed().map(row => [row.id, row])).values()].reverse();

/** The conversations that a filter and a search want, newest first, page by page. */
export function useConversations(wanted: Wanted) {
  const of = JSON.stringify(wanted);
  const counts = useChatUnread(({chat}) => chat);
  const [further, setFurther] = useState<Page | null>(null);
  const remote = useKept(
    `conversations${wanted.q ? '.search' : `.${wanted.kind ?? ''}${wanted.unread ?? ''}`}`,
    async () => ({of, page: await chatApi.listConversations(wanted)}),
    readPage,
  );
  const {data, keptAt, reload, refresh} = remote;
  // Rows of another filter stay until the new ones come; what was kept of another search says nothing here.
  const first = data && (keptAt === null || data.of === of) ? data : null;
  const more = further?.of === of ? further : null;

  const isShown = useRef(false);
  useFocusPolling(() => (first ? refresh() : reload()), refresh);
  // A new count tells that something has arrived.
  const total = counts?.total;
  useEffect(() => {
    if (isShown.current) void refresh();
  }, [total, refresh]);
  useEffect(() => {
    if (isShown.current) void reload();
    isShown.current = true;
  }, [of, reload]);

  const rows =
    first &&
    once([...first.rows, ...(more?.rows ?? [])])
      .map(row => ({...row, unread: counts?.byConversation[row.id] ?? row.unread}))
      .filter(row => isWanted(wanted, row));
  const cursor = more ? more.nextCursor : first?.of === of ? first.nextCursor : null;

  return {
    ...remote,
    rows,
    /** The rows are what was asked for last, not those held from before. */
    isCurrent: first?.of === of,
    hasMore: cursor !== null,
    async showMore() {
      if (!cursor) return;
      const next = readPage({of, page: await chatApi.listConversations({...wanted, cursor})});
      setFurther(shown => ({...next, rows: [...(shown?.of === of ? shown.rows : []), ...next.rows]}));
    },
  };
}
