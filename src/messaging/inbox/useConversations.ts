import {useState} from 'react';
import {asList, asRecord, textOrNull} from '../../core/readers';
import {chatApi, type Wanted} from '../chatApi';
import {type Conversation, readConversation} from '../records';
import {useChatUnread, useOnUnreadChange, useReadSince} from '../unreadCounts';
import {useFilteredList} from '../useFilteredList';

const readPage = (answer: unknown) => ({
  rows: asList(answer, 'items').map(readConversation),
  nextCursor: textOrNull(asRecord(answer).nextCursor),
});

const isWanted = ({kind, unread}: Wanted, conversation: Conversation) =>
  (!kind || conversation.kind === kind) && (!unread || conversation.unread > 0);

/** Removes duplicates: a conversation that has moved up can be on two pages. */
function withoutDuplicates(rows: Conversation[]) {
  const shown = new Set<string>();
  return rows.filter(({id}) => !shown.has(id) && shown.add(id));
}

/**
 * Returns the rows loaded earlier that still follow the first page: all below that page's last row. Null if that row
 * is new or has moved: others may be missing in between, and the next page must be loaded again.
 */
function rowsAfter<List extends {rows: Conversation[]}>(first: Conversation[], list: List): List | null {
  const last = first.at(-1);
  const end = list.rows.findIndex(
    ({id, lastMessage}) => id === last?.id && lastMessage?.at === last.lastMessage?.at,
  );
  return end < 0 ? null : {...list, rows: list.rows.slice(end + 1)};
}

/** Loads the conversations for a filter and a search, newest first, page by page. */
export function useConversations(wanted: Wanted) {
  const filter = JSON.stringify(wanted);
  const counts = useChatUnread(({chat}) => chat);
  const countedAt = useChatUnread(({chatAt}) => chatAt);
  const [further, setFurther] = useState<
    (ReturnType<typeof readPage> & {filter: string; askedAt: number}) | null
  >(null);
  const list = useFilteredList(
    `conversations${wanted.q ? '.search' : `.${wanted.kind ?? ''}${wanted.unread ?? ''}`}`,
    wanted,
    () => chatApi.listConversations(wanted),
    readPage,
  );
  const {found: first, isCurrent, refresh, askedAt} = list;
  const asRead = useReadSince(askedAt);
  const furtherAsRead = useReadSince(further?.askedAt ?? Infinity);
  const more = further?.filter === filter ? rowsAfter(first?.rows ?? [], further) : null;
  // Further pages aren't loaded again. Once there are newer unread counts, a row is new only if these include it.
  const moreRows = more?.rows.map(row =>
    countedAt >= more.askedAt ? {...row, unread: 0} : furtherAsRead(row),
  );

  useOnUnreadChange(refresh);

  const known = withoutDuplicates([...(first?.rows.map(asRead) ?? []), ...(moreRows ?? [])]);
  const rows = known
    .map(row => ({...row, unread: counts?.byConversation[row.id] ?? row.unread}))
    .filter(row => isWanted(wanted, row));
  const cursor = more ? more.nextCursor : isCurrent ? first?.nextCursor : null;

  return {
    ...list,
    rows,
    hasMore: Boolean(cursor),
    async showMore() {
      if (!cursor) return;
      const moreAskedAt = performance.now();
      const next = readPage(await chatApi.listConversations({...wanted, cursor}));
      // Keep the first page's rows too, since newer ones may push them off it.
      setFurther({filter, askedAt: moreAskedAt, ...next, rows: withoutDuplicates([...known, ...next.rows])});
    },
  };
}
