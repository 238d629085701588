import {type RefObject, useLayoutEffect, useState} from 'react';
import type {View} from 'react-native';
import {elementOf} from './elementOf';

/** The scrolling area around a piece of a page. */
export interface ScrollingPage {
  scroller: HTMLElement;
  /** The height of the content above the piece. */
  above: number;
  /** Returns the height of the content below the piece now. */
  below: () => number;
}

function scrollerAround(piece: HTMLElement) {
  let around = piece.parentElement;
  while (around && !/auto|scroll/.test(getComputedStyle(around).overflowY)) around = around.parentElement;
  return around ?? document.documentElement;
}

/** Returns the scrolling area around a piece of a page; null only during the piece's first render. */
export function useScrollingPage(piece: RefObject<View | null>) {
  const [page, setPage] = useState<ScrollingPage | null>(null);
  useLayoutEffect(() => {
    const element = elementOf(piece.current);
    const scroller = scrollerAround(element);
    const top = () => scroller.getBoundingClientRect().top - scroller.scrollTop;
    const below = () => scroller.scrollHeight - (element.getBoundingClientRect().bottom - top());
    const measure = () => {
      // While another page covers this one, nothing can be measured. A long list would lose its rows and its place.
      if (element.getClientRects().length === 0) return;
      const above = Math.round(element.getBoundingClientRect().top - top());
      setPage(known => (known?.above === above ? known : {scroller, above, below}));
    };
    measure();
    // Whatever changes above the piece also changes the height of the area's whole content.
    const watcher = new ResizeObserver(measure);
    for (const content of scroller.children) watcher.observe(content);
    return () => watcher.disconnect();
  }, [piece]);
  return page;
}

/**
 * Makes the element's `scrollTo` accept the browser's options, which some packages use. react-native-web replaces that
 * method with its own, which doesn't know them.
 */
export function acceptBrowserScrollOptions(scroller: HTMLElement) {
  const ownScrollTo = scroller.scrollTo.bind(scroller) as (options: ScrollToOptions) => void;
  const browserScrollTo = Element.prototype.scrollTo.bind(scroller) as typeof ownScrollTo;
  const both = (options: ScrollToOptions) => ('top' in options ? browserScrollTo : ownScrollTo)(options);
  scroller.scrollTo = both as typeof scroller.scrollTo;
}

/** An edge that is at most this many pixels away counts as in view. */
const NEAR_EDGE = 40;

export const isAtEnd = ({scrollHeight, scrollTop, clientHeight}: Element) =>
  scrollHeight - scrollTop - clientHeight <= NEAR_EDGE;

/** How long a page keeps scrolling after the last wheel, key or finger. */
const SCROLLS_AFTER_INPUT_MS = 400;
/** How long a page keeps scrolling after its size has changed. */
const SCROLLS_AFTER_RESIZE_MS = 150;

interface ScrollWatch {
  onUp: () => void;
  /** Called when the page or its content has changed in size. */
  onResize: () => void;
}

/**
 * Tells when the member scrolls up. The browser also scrolls by itself when the page or its content changes its size,
 * which only calls `onResize`. Returns a function that stops this.
 */
export function watchScrolling(scroller: HTMLElement, {onUp, onResize}: ScrollWatch) {
  const listening = new AbortController();
  const options = {passive: true, signal: listening.signal};
  let [inputAt, resizedAt] = [-Infinity, -Infinity];
  const noteInput = () => {
    inputAt = performance.now();
  };
  for (const name of ['wheel', 'touchmove', 'pointermove', 'keydown']) {
    scroller.addEventListener(name, noteInput, options);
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
    // A screen reader scrolls without wheel, key or finger, but never right after a change of size.
    const byMember = now - inputAt < SCROLLS_AFTER_INPUT_MS || now - resizedAt > SCROLLS_AFTER_RESIZE_MS;
    if (isUp && byMember && !isAtEnd(scroller)) onUp();
  };
  scroller.addEventListener('scroll', noteScroll, options);
  return () => {
    listening.abort();
    sizes.disconnect();
  };
}

/**
 * Tells whether a view is visible in a scrolling area, at once and at each change. Returns a function that stops this.
 */
export function watchInView(view: View | null, scroller: Element, onChange: (isInView: boolean) => void) {
  const watcher = new IntersectionObserver(([seen]) => onChange(seen!.isIntersecting), {
    root: scroller,
    rootMargin: `${NEAR_EDGE}px`,
  });
  watcher.observe(elementOf(view));
  return () => watcher.disconnect();
}
