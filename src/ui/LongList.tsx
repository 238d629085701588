import {
  type ComponentProps,
  memo,
  type ReactNode,
  type Ref,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import {View} from 'react-native';
import {Virtualizer, type VirtualizerHandle} from 'virtua';
import {
  acceptBrowserScrollOptions,
  isAtEnd,
  type ScrollingPage,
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
   * Opens at the end and scrolls along with new rows, as a chat does. Rows added at the beginning don't move what the
   * member is reading. In other lists they may come back when a search is cleared, and the page doesn't scroll.
   */
  fromEnd?: boolean;
  /**
   * While true, the list doesn't scroll to its end by itself, although `fromEnd` is set. It scrolls there with the next new
   * row, unless the member has begun to scroll.
   */
  staysAtStart?: boolean;
  /** Says at first, and at every change, whether the end is in view. For a button that scrolls there. */
  onEndInView?: (isInView: boolean) => void;
  /** What the list holds, for screen readers. */
  accessibilityLabel?: string;
  ref?: Ref<LongListHandle>;
}

/** Shows thousands of rows but renders only those near the screen. Scrolls with the other content of its `Screen`. */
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
  staysAtStart = false,
  onEndInView,
  accessibilityLabel,
  ref,
  page,
}: LongListProps<Row> & {page: ScrollingPage}) {
  const scroller = useRef(page.scroller);
  const list = useRef<VirtualizerHandle>(null);
  const end = useRef<View>(null);
  /**
   * True while the list scrolls along with new rows, until the member scrolls up. The scroll position alone can't tell
   * this, because the list also scrolls by itself.
   */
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

  useLayoutEffect(() => acceptBrowserScrollOptions(page.scroller), [page.scroller]);
  const follow = () => {
    if (isFollowing.current && !staysAtStart) scrollToEnd();
  };
  const latest = useRef({follow, onEndInView});
  useLayoutEffect(() => {
    latest.current = {follow, onEndInView};
  });
  // Content that appears above the list pushes the end of the list down, too.
  useLayoutEffect(() => latest.current.follow(), [rows.length, page.above]);
  useLayoutEffect(
    () =>
      watchScrolling(page.scroller, {
        onUp: () => {
          isFollowing.current = false;
        },
        // A message field that grows below a chat leaves the list less room.
        onResize: () => latest.current.follow(),
      }),
    [page.scroller],
  );
  useLayoutEffect(
    () => watchInView(end.current, page.scroller, isInView => latest.current.onEndInView?.(isInView)),
    [page.scroller],
  );

  // The focused row stays mounted when it is scrolled far away: without it, the focus would be lost.
  const focusedIndex = focused === null ? -1 : rows.findIndex(row => keyOf(row) === focused);
  return (
    <>
      <View
        role="list"
        accessibilityLabel={accessibilityLabel}
        onFocus={({target}) => setFocused(keyOf(rows[indexOfRowAround(target)]!))}
        onBlur={() => setFocused(null)}
      >
        <Virtualizer
          ref={list}
          // In a chat, a finger that only stops the scrolling mustn't open a message's actions.
          as={fromEnd ? 'div' : PressableRows}
          data={rows}
          scrollRef={scroller}
          startMargin={page.above}
          shift={fromEnd && hasEarlier}
          keepMounted={focusedIndex < 0 ? undefined : [focusedIndex]}
          onScroll={() => {
            if (isAtEnd(page.scroller)) isFollowing.current = fromEnd;
            else if (staysAtStart) isFollowing.current = false;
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

/** `Virtualizer` makes its rows ignore taps while they scroll, and on a slow phone for some time after that. */
const PressableRows = ({style, ...rows}: ComponentProps<'div'>) => (
  <div {...rows} style={{...style, pointerEvents: undefined}} />
);

interface ListedRowProps<Row> extends Pick<LongListProps<Row>, 'draw'> {
  row: Row;
  index: number;
  count: number;
  gap: number;
}

/** Memoised, so that scrolling renders only the rows that come into view. */
const ListedRow = memo(({row, index, count, gap, draw}: ListedRowProps<unknown>) => (
  <View
    role="listitem"
    {...{'aria-setsize': count, 'aria-posinset': index + 1}}
    style={index < count - 1 && {paddingBottom: gap}}
  >
    {draw(row, index)}
  </View>
)) as <Row>(props: ListedRowProps<Row>) => ReactNode;

const indexOfRowAround = (inside: unknown) =>
  Number((inside as Element).closest('[aria-posinset]')!.getAttribute('aria-posinset')) - 1;

/** True if the last change of the rows added some at the beginning. */
function useHasEarlier<Row>(rows: readonly Row[], keyOf: (row: Row) => string) {
  const first = rows[0] && keyOf(rows[0]);
  const [before, setBefore] = useState({first, count: rows.length, hasEarlier: false});
  if (before.first === first && before.count === rows.length) return before.hasEarlier;
  const hasEarlier = before.count > 0 && rows.length > before.count && before.first !== first;
  setBefore({first, count: rows.length, hasEarlier});
  return hasEarlier;
}
