import {useLayoutEffect, useRef} from 'react';
import type {View} from 'react-native';
import {SHORT_GUARD_MS} from './doubleTapGuard';
import {elementOf} from './elementOf';

const timers = new WeakMap<HTMLElement, ReturnType<typeof setTimeout>>();
/** What has appeared or moved since the last touch. */
const movedSinceTouch = new Set<HTMLElement>();

/**
 * Makes an element ignore taps for a moment, because it has appeared or moved by itself. A tap in that moment was meant
 * for what was there before, and goes to what lies behind.
 */
export function letPressesThrough(element: HTMLElement) {
  ignoreTaps(element);
  movedSinceTouch.add(element);
}

// A slow finger may still be down when an element accepts taps again. Its press was meant for what was there before, too.
// Only a finger that touches the screen later means the element.
const onTouch = () => {
  for (const element of movedSinceTouch) {
    if (element.style.pointerEvents !== 'none') movedSinceTouch.delete(element);
  }
};
const onLifted = () => {
  movedSinceTouch.forEach(ignoreTaps);
  movedSinceTouch.clear();
};
window.addEventListener('pointerdown', onTouch, {capture: true});
window.addEventListener('pointerup', onLifted, {capture: true});
// Keyboards and screen readers press without a touch. Without this line, every page that they leave would stay in memory.
window.addEventListener('click', onTouch, {capture: true});

function ignoreTaps(element: HTMLElement) {
  clearTimeout(timers.get(element));
  element.style.pointerEvents = 'none';
  const acceptTaps = () => element.style.removeProperty('pointer-events');
  timers.set(element, setTimeout(acceptTaps, SHORT_GUARD_MS));
}

/** A row that has moved by less than this, a third of its height, is still the one that the member was about to tap. */
const SLIGHT_MOVE = 24;

/** How far each area was scrolled when the browser last drew it. */
const drawnAt = new WeakMap<EventTarget, number>();
const noteScrolling = ({target}: Event) => drawnAt.set(target!, (target as Element).scrollTop);
window.addEventListener('scroll', noteScrolling, {capture: true, passive: true});

/** Returns the area that an element scrolls with. There is none until it is first scrolled. */
function areaAround(element: HTMLElement) {
  let around = element.parentElement;
  while (around && !drawnAt.has(around)) around = around.parentElement;
  return around;
}

/** How far down an element is: in what surrounds it, and in all that scrolls with it. */
interface Place {
  top: number;
  topInArea: number;
}

const placeOf = (element: HTMLElement): Place => ({
  top: element.offsetTop,
  // The sum of `offsetTop` up to the area would take a slow phone 1 ms for each row.
  topInArea: element.getBoundingClientRect().top + (areaAround(element)?.scrollTop ?? 0),
});

/** Returns how far an element has moved on the screen since the browser last drew it. */
function moveOf(element: HTMLElement, drawn: Place) {
  const place = placeOf(element);
  const area = areaAround(element);
  const isAtEnd = area && area.scrollTop + area.clientHeight >= area.scrollHeight - 1;
  const scrolledBack = isAtEnd ? drawnAt.get(area)! - area.scrollTop : 0;
  // When something disappears at the end of a page, the browser scrolls back, and what is above moves down. Elsewhere, it
  // scrolls by itself only to keep in place what the member sees.
  return scrolledBack ? place.topInArea - drawn.topInArea + scrolledBack : place.top - drawn.top;
}

/** True on a covered page. Browsers that skip such a page still tell positions on it, but nobody sees them. */
const isHidden = (element: HTMLElement) => element.checkVisibility?.() === false || !element.offsetParent;

/**
 * Returns a ref for rows that ignore taps for a moment after a server's answer has moved them. With `whenNew` they also
 * do so when they appear. This is for rows that act at once: a double tap on the button that opens their page would
 * also press one of them.
 */
export function useMoveGuard({whenNew = false} = {}) {
  const rows = useRef<View>(null);
  /** Where the browser last drew the rows. Null after the page was hidden: nobody has seen how they moved meanwhile. */
  const drawn = useRef<Place | null>(undefined);
  useLayoutEffect(() => {
    const element = elementOf(rows.current);
    // A list without rows may have no element.
    if (!element) return;
    if (isHidden(element)) {
      if (drawn.current === undefined) return;
      drawn.current = null;
      // When the page is shown again, the rows may not re-render until a response moves them. The member has then seen
      // them at this position.
      const observer = new ResizeObserver(() => {
        if (!isHidden(element)) drawn.current = placeOf(element);
      });
      observer.observe(element);
      return () => observer.disconnect();
    }
    const mustIgnoreTaps = drawn.current
      ? Math.abs(moveOf(element, drawn.current)) > SLIGHT_MOVE
      : drawn.current === undefined && whenNew;
    if (mustIgnoreTaps) letPressesThrough(element);
    // Not at once: the rows may render again before the browser draws them.
    const place = placeOf(element);
    const frame = requestAnimationFrame(() => {
      drawn.current = place;
    });
    return () => cancelAnimationFrame(frame);
  });
  return rows;
}
