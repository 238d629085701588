import {type RefObject, useLayoutEffect, useState} from 'react';
import type {View} from 'react-native';
import {elementOf} from './elementOf';

/** The scrolling area around a piece of a page. */
export interface ScrollingPage {
  scroller: HTMLElement;
  /** How much of its content stands above the piece. */
  above: number;
  /** How much stands below it now. */
  below: () => number;
}

function scrollerAround(piece: HTMLElement) {
  let around = piece.parentElement;
  while (around && !/auto|scroll/.test(getComputedStyle(around).overflowY)) around = around.parentElement;
  return around ?? document.documentElement;
}

/** Null only while the piece itself is being drawn for the first time. */
export function useScrollingPage(piece: RefObject<View | null>) {
  const [page, setPage] = useState<ScrollingPage | null>(null);
  useLayoutEffect(() => {
    const element = elementOf(piece.current);
    const scroller = scrollerAround(element);
    const top = () => scroller.getBoundingClientRect().top - scroller.scrollTop;
    const below = () => scroller.scrollHeight - (element.getBoundingClientRect().bottom - top());
    const measure = () => {
      const above = Math.round(element.getBoundingClientRect().top - top());
      setPage(known => (known?.above === above ? known : {scroller, above, below}));
    };
    measure();
    // Whatever changes above the piece changes the height of them all.
    const watcher = new ResizeObserver(measure);
    for (const content of scroller.children) watcher.observe(content);
    return () => watcher.disconnect();
  }, [piece]);
  return page;
}

/**
 * react-native-web puts a `scrollTo` of its own on the element, which knows nothing of the browser's options.
 * Packages that know only the browser need both.
 */
export function understandBrowserScroll(scroller: HTMLElement) {
  const own = scroller.scrollTo.bind(scroller) as (options: ScrollToOptions) => void;
  const browsers = Element.prototype.scrollTo.bind(scroller) as typeof own;
  const both = (options: ScrollToOptions) => ('top' in options ? browsers : own)(options);
  scroller.scrollTo = both as typeof scroller.scrollTo;
}

/** How near the edge counts as in view. */
const NEARLY = 40;

export const isAtEnd = ({scrollHeight, scrollTop, clientHeight}: Element) =>
  scrollHeight - scrollTop - clientHeight <= NEARLY;

/** After a wheel, a key or a finger has moved a page, it goes on for a moment; so it does after a change of its size. */
const MOVES_ON_MS = 400;
const SETTLES_MS = 150;

interface ScrollWatch {
  onUp: () => void;
  /** The page has got more or less room, or content. */
  onResize: () => void;
}

/**
 * Tells when the member scrolls up. The browser moves a page by itself too, when its content or its room changes: that
 * is told as such. Gives what ends it.
 */
export function watchScrolling(scroller: HTMLElement, {onUp, onResize}: ScrollWatch) {
  const isOver = new AbortController();
  const options = {passive: true, signal: isOver.signal};
  let [handAt, resizedAt] = [-Infinity, -Infinity];
  const noteHand = () => {
    handAt = performance.now();
  };
  for (const name of ['wheel', 'touchmove', 'pointermove', 'keydown']) {
    scroller.addEventListener(name, noteHand, options);
  }
  const sizes = new ResizeObserver(() => {
    resizedAt = performance.now();
    onResize();
  });
  for (const part of [scroller, ...scroller.children]) sizes.observe(part);

  let top = scroller.scrollTop;
  const noteScroll = () => {
    const isUp = scroller.scrollTop < top - 1;
    top = scroller.scrollTop;
    const now = performance.now();
    // A screen reader scrolls without a hand, but nothing changes its size then.
    const byMember = now - handAt < MOVES_ON_MS || now - resizedAt > SETTLES_MS;
    if (isUp && byMember && !isAtEnd(scroller)) onUp();
  };
  scroller.addEventListener('scroll', noteScroll, options);
  return () => {
    isOver.abort();
    sizes.disconnect();
  };
}

/** Tells whether a view lies in a scrolling area, at first and at each change. Gives what ends it. */
export function watchInView(view: View | null, scroller: Element, tell: (isInView: boolean) => void) {
  const watcher = new IntersectionObserver(([seen]) => tell(seen!.isIntersecting), {
    root: scroller,
    rootMargin: `${NEARLY}px`,
  });
  watcher.observe(elementOf(view));
  return () => watcher.disconnect();
}
