import {useLayoutEffect, useRef} from 'react';
import type {View} from 'react-native';
import {elementOf} from './elementOf';
import {SEEN_SOON_MS} from './secondPress';

const unseen = new WeakMap<HTMLElement, ReturnType<typeof setTimeout>>();

/**
 * For what has come, or moved, by itself: a finger that was on its way there means what stood there before. Until the
 * member can have seen the new thing, presses go to what lies behind it.
 */
export function letPressesBy(element: HTMLElement) {
  clearTimeout(unseen.get(element));
  element.style.pointerEvents = 'none';
  const takePresses = () => element.style.removeProperty('pointer-events');
  unseen.set(element, setTimeout(takePresses, SEEN_SOON_MS));
}

/** Moved by less than a third of a row's height, a row is still the one that a finger was on its way to. */
const SLIGHT_MOVE = 24;

/**
 * For rows that an answer may move up or down under a finger that is on its way. Rows that do something at once count
 * as moved when they come, too: who taps the button to their page twice hasn't seen them.
 */
export function useMoved({whenNew = false} = {}) {
  const rows = useRef<View>(null);
  const top = useRef<number>(undefined);
  useLayoutEffect(() => {
    const element = elementOf(rows.current);
    // In a tab that is out of sight it stands nowhere.
    if (!element.offsetParent || element.offsetTop === top.current) return;
    const moved =
      top.current === undefined ? whenNew : Math.abs(element.offsetTop - top.current) > SLIGHT_MOVE;
    if (moved) letPressesBy(element);
    top.current = element.offsetTop;
  });
  return rows;
}
