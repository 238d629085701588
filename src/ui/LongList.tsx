import {memo, type ReactNode, type Ref, useImperativeHandle, useLayoutEffect, useRef, useState} from 'react';
import {View} from 'react-native';
import {Virtualizer, type VirtualizerHandle} from 'virtua';
import {
  isAtEnd,
  type ScrollingPage,
  understandBrowserScroll,
  useScrollingPage,
  watchInView,
  watchScrolling,
} from '../platform/scrollingPage';
import {space} from './theme';

export interface LongListHandle {
  scrollToEnd: () => void;
  scrollToRow: (index: number) => void;
}

interface LongListProps<Row> {
  rows: readonly Row[];
  keyOf: (row: Row) => string;
  draw: (row: Row, index: number) => ReactNode;
  /** Between two rows. */
  gap?: number;
  /**
   * Opens at its end and follows new rows there, as a chat does. Earlier rows may be put in at the beginning
   * of any list without moving what the member reads.
   */
  fromEnd?: boolean;
  /** Told at first and whenever it changes, for a button that leads to the end. */
  onEndInView?: (isInView: boolean) => void;
  /** What the list holds, for screen readers. */
  accessibilityLabel?: string;
  ref?: Ref<LongListHandle>;
}

/**
 * Thousands of rows, of which only those near the screen are drawn. It stands among the other content of a
 * `Screen` that scrolls.
 */
export function LongList<Row>(props: LongListProps<Row>) {
  const frame = useRef<View>(null);
  const page = useScrollingPage(frame);
  return <View ref={frame}>{page && <Rows {...props} page={page} />}</View>;
}

function Rows<Row>({
  rows,
  keyOf,
  draw,
  gap = space.sheetGap,
  fromEnd = false,
  onEndInView,
  accessibilityLabel,
  ref,
  page,
}: LongListProps<Row> & {page: ScrollingPage}) {
  const scroller = useRef(page.scroller);
  const list = useRef<VirtualizerHandle>(null);
  const end = useRef<View>(null);
  /** Until the member scrolls up: the list also moves by itself. */
  const isFollowing = useRef(fromEnd);
  const [focused, setFocused] = useState<string | null>(null);
  const hasEarlier = useHasEarlier(rows, keyOf);

  const scrollToEnd = () => {
    isFollowing.current = fromEnd;
    list.current?.scrollToIndex(rows.length - 1, {align: 'end', offset: page.below()});
  };
  const scrollToRow = (index: number) => {
    isFollowing.current = false;
    list.current?.scrollToIndex(index, {align: 'start'});
  };
  useImperativeHandle(ref, () => ({scrollToEnd, scrollToRow}));

  useLayoutEffect(() => understandBrowserScroll(page.scroller), [page.scroller]);
  const follow = () => {
    if (isFollowing.current) scrollToEnd();
  };
  const latest = useRef({follow, onEndInView});
  useLayoutEffect(() => {
    latest.current = {follow, onEndInView};
  });
  // What comes in above the list moves its end away too.
  useLayoutEffect(() => latest.current.follow(), [rows.length, page.above]);
  useLayoutEffect(
    () =>
      watchScrolling(page.scroller, {
        onUp: () => {
          isFollowing.current = false;
        },
        // What the member writes below a chat takes room from it.
        onResize: () => latest.current.follow(),
      }),
    [page.scroller],
  );
  useLayoutEffect(
    () => watchInView(end.current, page.scroller, isInView => latest.current.onEndInView?.(isInView)),
    [page.scroller],
  );

  // What has the focus stays, also when it is scrolled far away.
  const kept = focused === null ? -1 : rows.findIndex(row => keyOf(row) === focused);
  return (
    <>
      <View
        role="list"
        accessibilityLabel={accessibilityLabel}
        onFocus={({target}) => setFocused(keyOf(rows[placeOf(target)]!))}
        onBlur={() => setFocused(null)}
      >
        <Virtualizer
          ref={list}
          data={rows}
          scrollRef={scroller}
          startMargin={page.above}
          shift={hasEarlier}
          keepMounted={kept < 0 ? undefined : [kept]}
          onScroll={() => {
            if (isAtEnd(page.scroller)) isFollowing.current = fromEnd;
          }}
          onResize={() => latest.current.follow()}
        >
          {(row, index) => (
            <ListedRow key={keyOf(row)} index={index} count={rows.length} gap={gap} row={row} draw={draw} />
          )}
        </Virtualizer>
      </View>
      <View ref={end} aria-hidden />
    </>
  );
}

interface ListedRowProps<Row> extends Pick<LongListProps<Row>, 'draw'> {
  row: Row;
  index: number;
  count: number;
  gap: number;
}

/** Scrolling draws only the rows that come into view; those that stay aren't drawn again. */
const ListedRow = memo(({row, index, count, gap, draw}: ListedRowProps<unknown>) => (
  <View
    role="listitem"
    {...{'aria-setsize': count, 'aria-posinset': index + 1}}
    style={index < count - 1 && {paddingBottom: gap}}
  >
    {draw(row, index)}
  </View>
)) as <Row>(props: ListedRowProps<Row>) => ReactNode;

const placeOf = (inside: unknown) =>
  Number((inside as Element).closest('[aria-posinset]')!.getAttribute('aria-posinset')) - 1;

/** Whether rows have come in at the beginning since the last drawing. */
function useHasEarlier<Row>(rows: readonly Row[], keyOf: (row: Row) => string) {
  const first = rows[0] && keyOf(rows[0]);
  const [before, setBefore] = useState({first, count: rows.length, hasEarlier: false});
  if (before.first === first && before.count === rows.length) return before.hasEarlier;
  const hasEarlier = before.count > 0 && rows.length > before.count && before.first !== first;
  setBefore({first, count: rows.length, hasEarlier});
  return hasEarlier;
}
