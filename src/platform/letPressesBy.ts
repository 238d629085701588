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
