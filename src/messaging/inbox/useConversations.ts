import {useState} from 'react';
import {asList, asRecord, textOrNull} from '../../core/readers';
import {type ConversationQuery, chatApi} from '../chatApi';
import {type Conversation, readConversation} from '../records';
import {useChatUnread, useOnUnreadChange, useReadSince} from '../unreadCounts';
import {useFilteredList} from '../useFilteredList';

const readPage = (answer: unknown) => ({
  rows: asList(answer, 'items').map(readConversation),
  nextCursor: textOrNull(asRecord(answer).nextCursor),
});

const matches = ({kind, unread}: ConversationQuery, conversation: Conversation) =>
  (!kind || conversation.kind === kind) && (!unread || conversation.unread > 0);

/** Removes duplicates: a conversation that has moved up can be on two pages. */
function withoutDuplicates(rows: Conversation[]) {
  const shown = new Set<string>();
  return rows.filter(({id}) => !shown.has(id) && shown.add(id));
}

/**
 * Returns the rows in `list` that come after the last row of the first page. Returns null if that last row isn't in
 * `list`, or has a newer message there: rows may then be missing in between, and the next page must be loaded again.
 */
function rowsAfter<List extends {rows: Conversation[]}>(first: Conversation[], list: List): List | null {
  const last = first.at(-1);
  const end = list.rows.findIndex(
    ({id, lastMessage}) => id === last?.id && lastMessage?.at === last.lastMessage?.at,
  );
  return end < 0 ? null : {...list, rows: list.rows.slice(end + 1)};
}

/** Loads the conversations for a filter and a search, newest first, page by page. */
export function useConversations(query: ConversationQuery) {
  const filter = JSON.stringify(query);
  const counts = useChatUnread(({chat}) => chat);
  const [laterPages, setLaterPages] = useState<
    (ReturnType<typeof readPage> & {filter: string; askedAt: number}) | null
  >(null);
  const isCountedSince = useChatUnread(({chatAt}) => laterPages !== null && chatAt >= laterPages.askedAt);
  const list = useFilteredList(
    `conversations${query.q ? '.search' : `.${query.kind ?? ''}${query.unread ?? ''}`}`,
    query,
    () => chatApi.listConversations(query),
    readPage,
  );
  const {found: first, isCurrent, refresh, askedAt} = list;
  const firstRows = useReadSince(first?.rows, askedAt);
  const followingPages = laterPages?.filter === filter ? rowsAfter(first?.rows ?? [], laterPages) : null;
  const followingRows = useReadSince(followingPages?.rows, followingPages?.askedAt ?? Infinity);
  // Later pages aren't loaded again. Once the unread counts are newer than a page, they alone tell what is new in it.
  const laterRows = isCountedSince ? followingRows.map(row => ({...row, unread: 0})) : followingRows;

  useOnUnreadChange(refresh);

  const allRows = withoutDuplicates([...firstRows, ...laterRows]);
  const rows = allRows
    .map(row => ({...row, unread: counts?.byConversation[row.id] ?? row.unread}))
    .filter(row => matches(query, row));
  const cursor = followingPages ? followingPages.nextCursor : isCurrent ? first?.nextCursor : null;

  return {
    ...list,
    rows,
    hasMore: Boolean(cursor),
    async showMore() {
      if (!cursor) return;
      const nextAskedAt = performance.now();
      const next = readPage(await chatApi.listConversations({...query, cursor}));
      // Keep the first page's rows too: newer conversations may push them off that page.
      setLaterPages({
        filter,
        askedAt: nextAskedAt,
        ...next,
        rows: withoutDuplicates([...allRows, ...next.rows]),
      });
    },
  };
}
