import type {View} from 'react-native';
import {focusHeading} from './focus/pageFocus';
import {letPressesThrough} from './letPressesThrough';

/**
 * Scrolls to an element that is out of view. As a ref, this shows the member what has just appeared. Browsers don't scroll a
 * covered page: there, the element comes into view when the member returns.
 */
export function comeIntoView(appeared: View | Element | null) {
  const element = appeared as Element | null;
  element?.scrollIntoView({block: 'nearest'});
  if (element?.checkVisibility?.() !== false) return;
  const observer = new ResizeObserver(() => {
    if (element.checkVisibility?.() === false) return;
    observer.disconnect();
    element.scrollIntoView({block: 'nearest'});
  });
  observer.observe(element);
}

/**
 * Shows a sheet to a member who has enlarged the page with two fingers. She sees only a part of the screen, maybe just
 * the dark one above the sheet.
 */
export function showWhenEnlarged(sheet: Element) {
  if (visualViewport!.scale === 1) return;
  // Until it has slid in, the sheet is lower than where it will stay.
  for (const slide of sheet.getAnimations()) slide.finish();
  sheet.scrollIntoView({inline: 'start'});
  // The second tap of a double tap would press what has just moved under the finger.
  letPressesThrough(sheet.parentElement!);
}

/** Scrolls to a section of the page and focuses its heading. */
export function scrollToSection(section: View | null) {
  const element = section as unknown as HTMLElement | null;
  element?.scrollIntoView({block: 'start', behavior: 'smooth'});
  if (element) focusHeading(element);
}

/** How long a page may take to adapt to the new height of the window. */
const LAID_OUT_MS = 300;

/**
 * Keeps the focused field in view when the phone's keyboard opens; called once when the app starts. Browsers scroll to
 * the field at once, but then the page adapts to the lower window, and the field would be out of view until the member
 * types.
 */
export function watchKeyboard() {
  let height = window.innerHeight;
  window.addEventListener('resize', () => {
    const before = height;
    height = window.innerHeight;
    const field = document.activeElement;
    if (height >= before || !field?.matches('input, textarea')) return;
    // If the member had scrolled the field out of view, it stays there, for example when she turns the phone.
    const {top, bottom} = field.getBoundingClientRect();
    if (bottom <= 0 || top >= before) return;
    // What a search finds is below its field.
    const block = (field as HTMLInputElement).enterKeyHint === 'search' ? 'start' : 'nearest';
    setTimeout(() => field === document.activeElement && field.scrollIntoView({block}), LAID_OUT_MS);
  });
}

/**
 * Keeps the page still while the member taps a button; called once when the app starts. If the last word that she typed
 * is still underlined, Chrome scrolls back to it in the middle of the tap, and the button isn't pressed.
 */
export function watchTapsAfterTyping() {
  const onDown = () => {
    const places: [Element, number][] = [];
    for (let around = document.activeElement; around; around = around.parentElement) {
      places.push([around, around.scrollTop]);
    }
    const scrollBack = () => {
      // Setting an unchanged place would stop a page that is still scrolling smoothly.
      for (const [around, top] of places) if (around.scrollTop !== top) around.scrollTop = top;
    };
    // The field loses the focus before `mouseup`. Later, the tapped button itself may scroll the page.
    const listening = new AbortController();
    const options = {capture: true, signal: listening.signal};
    window.addEventListener('blur', scrollBack, options);
    window.addEventListener('mouseup', () => listening.abort(), options);
    setTimeout(() => listening.abort());
  };
  window.addEventListener('mousedown', onDown, true);
}
