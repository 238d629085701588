import {useState} from 'react';
import {asList, asRecord, textOrNull} from '../../core/readers';
import {chatApi, type Wanted} from '../chatApi';
import {type Conversation, readConversation} from '../records';
import {useChatUnread, useOnNews} from '../unreadCounts';
import {useFilteredList} from '../useFilteredList';

const readPage = (answer: unknown) => ({
  rows: asList(answer, 'items').map(readConversation),
  nextCursor: textOrNull(asRecord(answer).nextCursor),
});

const isWanted = ({kind, unread}: Wanted, conversation: Conversation) =>
  (!kind || conversation.kind === kind) && (!unread || conversation.unread > 0);

/** The first row of each conversation: one that has moved up stands on two pages. */
function once(rows: Conversation[]) {
  const shown = new Set<string>();
  return rows.filter(({id}) => !shown.has(id) && shown.add(id));
}

/** The conversations that a filter and a search want, newest first, page by page. */
export function useConversations(wanted: Wanted) {
  const of = JSON.stringify(wanted);
  const counts = useChatUnread(({chat}) => chat);
  const [further, setFurther] = useState<(ReturnType<typeof readPage> & {of: string}) | null>(null);
  const list = useFilteredList(
    `conversations${wanted.q ? '.search' : `.${wanted.kind ?? ''}${wanted.unread ?? ''}`}`,
    wanted,
    () => chatApi.listConversations(wanted),
    readPage,
  );
  const {found: first, isCurrent, refresh} = list;
  const more = further?.of === of ? further : null;

  useOnNews(refresh);

  const rows = once([...(first?.rows ?? []), ...(more?.rows ?? [])])
    .map(row => ({...row, unread: counts?.byConversation[row.id] ?? row.unread}))
    .filter(row => isWanted(wanted, row));
  const cursor = more ? more.nextCursor : isCurrent ? first?.nextCursor : null;

  return {
    ...list,
    rows,
    hasMore: Boolean(cursor),
    async showMore() {
      if (!cursor) return;
      const next = readPage(await chatApi.listConversations({...wanted, cursor}));
      setFurther(shown => ({of, ...next, rows: [...(shown?.of === of ? shown.rows : []), ...next.rows]}));
    },
  };
}
