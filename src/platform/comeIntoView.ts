import type {View} from 'react-native';
import {focusHeading} from './focus/pageFocus';

/** As a ref: scrolls to what has just appeared, where it lies outside of what the member sees. */
export function comeIntoView(appeared: View | Element | null) {
  (appeared as Element | null)?.scrollIntoView({block: 'nearest'});
}

/** Leads the member to a section further down or up the page, wherever it stands by now. */
export function leadTo(section: View | null) {
  const element = section as unknown as HTMLElement | null;
  element?.scrollIntoView({block: 'start', behavior: 'smooth'});
  if (element) focusHeading(element);
}

/** So long a page may take until it has its new shape. */
const LAID_OUT_MS = 300;

/**
 * Begins to watch, as the app does when it starts. The keyboard makes the window lower, and browsers scroll to the field
 * at once: by the time the page has its new shape, the field would lie out of view until something is typed.
 */
export function watchKeyboard() {
  let height = window.innerHeight;
  window.addEventListener('resize', () => {
    const before = height;
    height = window.innerHeight;
    const field = document.activeElement;
    if (height >= before || !field?.matches('input, textarea')) return;
    // What she has scrolled away from stays away, such as when she turns the phone.
    const {top, bottom} = field.getBoundingClientRect();
    if (bottom <= 0 || top >= before) return;
    setTimeout(() => field === document.activeElement && comeIntoView(field), LAID_OUT_MS);
  });
}
