import {AccessibilityInfo} from '../AccessibilityInfo';

const HEADINGS = 'h1, h2, h3, h4, [role="heading"]';
const PRESSABLE = 'button, a, [role="button"], [tabindex="0"]';
const FIELDS = 'input, textarea, select, [contenteditable="true"]';
const ABOVE_PAGES = '[data-above], dialog';

/** How long to wait when the focused element has disappeared: what replaces it may take the focus itself. */
export const REFOCUS_DELAY_MS = 200;
/** How long a heading may show a provisional name, because its page is still loading. */
const LOADED_WITHIN_MS = 10_000;

/** What is remembered of a page while others cover it. */
export interface PageMemory {
  /** The name of the page whose heading was last read aloud. */
  announced?: string;
  heading?: HTMLElement;
  /** The texts of the headings that were there, to recognise a new one. */
  known?: Set<string | null>;
  /** What the member pressed last, before she left the page. */
  pressed?: HTMLElement;
}

/**
 * The pages whose focus is managed. The member sees the last one. When a camera above a page closes, that page is the
 * last one again.
 */
const pages: {frame: HTMLElement; memory: PageMemory}[] = [];

/** Returns the memory of the page that the member sees, which identifies that page. */
export const pageInFront = () => pages.at(-1)?.memory ?? null;

/**
 * Manages the focus of a page while it's in front. The heading of a new page takes the focus once, so that screen
 * readers read it aloud. After a step back, the focus returns to what was pressed last. The browser tab gets the
 * heading's name.
 */
export function managePageFocus(frame: HTMLElement, page: string, memory: PageMemory) {
  const isReturn = memory.announced === page;
  const loadedBy = performance.now() + LOADED_WITHIN_MS;
  const entry = {frame, memory};
  pages.push(entry);
  const updateHeading = () => {
    if (memory.announced === page && memory.heading?.isConnected) {
      const isRenamed = nameTab(memory.heading);
      const hasFocus = document.activeElement === memory.heading;
      if (isRenamed && hasFocus && performance.now() < loadedBy) focusAndRead(memory.heading);
      return;
    }
    const headings = [...frame.querySelectorAll<HTMLElement>(HEADINGS)];
    // A heading that was already in the page's skeleton isn't read aloud again.
    const isKnown = ({textContent}: HTMLElement) =>
      memory.known ? memory.known.has(textContent) : document.title === titleOf(textContent);
    const heading = headings.find(other => !isKnown(other)) ?? headings[0];
    // The page is still loading.
    if (!heading) return;
    memory.heading = heading;
    nameTab(heading);
    if (memory.announced === page) return;
    memory.announced = page;
    memory.known = new Set(headings.map(({textContent}) => textContent));
    if (!isFocusTaken(frame)) focusAndRead(heading);
  };
  const notePress = ({target}: Event) => {
    const pressed = (target as Element).closest<HTMLElement>(PRESSABLE);
    if (pressed && frame.contains(pressed)) memory.pressed = pressed;
  };

  updateHeading();
  if (isReturn && !isFocusTaken(frame)) returnFocus(memory);
  const changes = new MutationObserver(updateHeading);
  changes.observe(frame, {childList: true, characterData: true, subtree: true});
  const listening = new AbortController();
  // Some browsers, such as Safari, don't focus a button that is tapped.
  for (const name of ['focusin', 'click']) {
    frame.addEventListener(name, notePress, {capture: true, signal: listening.signal});
  }
  return () => {
    pages.splice(pages.indexOf(entry), 1);
    changes.disconnect();
    listening.abort();
  };
}

const titleOf = (name: string | null) => (name ? `${name} · Quillmere` : 'Quillmere');

/** Names the browser tab after a heading, and returns whether that name is new. */
function nameTab({textContent}: HTMLElement) {
  const title = titleOf(textContent);
  if (document.title === title) return false;
  document.title = title;
  return true;
}

/**
 * Moves the focus to a heading when the focused element disappears, such as a button that is done: otherwise, users of
 * a keyboard or screen reader would start again at the top of the page. The heading is that of the new content, or else
 * the one before it. Called when the app starts; returns a function that stops this.
 */
export function watchFocus() {
  let focused: Node | undefined;
  let timer: ReturnType<typeof setTimeout>;
  const listening = new AbortController();
  document.addEventListener('focusin', ({target}) => (focused = target as Node), {signal: listening.signal});
  const changes = new MutationObserver(records => {
    if (!focused || focused.isConnected || document.activeElement !== document.body) return;
    const removal = records.find(({removedNodes}) => [...removedNodes].some(node => node.contains(focused!)));
    const addition = records.find(
      ({target, previousSibling, addedNodes}) =>
        addedNodes.length > 0 && target === removal?.target && previousSibling === removal.previousSibling,
    );
    focused = undefined;
    timer = setTimeout(() => {
      if (document.activeElement === document.body) focusNearbyHeading(removal, addition?.addedNodes[0]);
    }, REFOCUS_DELAY_MS);
  });
  changes.observe(document.body, {childList: true, subtree: true});
  return () => {
    changes.disconnect();
    clearTimeout(timer);
    listening.abort();
  };
}

function focusNearbyHeading(removal?: MutationRecord, added?: Node) {
  const page = pages.at(-1);
  if (!page) return;
  const {frame, memory} = page;
  const place = removal?.previousSibling ?? removal?.target;
  const around = (place?.parentElement?.closest('[data-above]') ?? frame) as HTMLElement;
  if (!place || !around.contains(place)) return returnFocus(memory);
  const isBefore = (heading: Node) => {
    const where = place.compareDocumentPosition(heading);
    return where & Node.DOCUMENT_POSITION_PRECEDING || (place !== removal?.target && place.contains(heading));
  };
  const headings = [...around.querySelectorAll<HTMLElement>(HEADINGS)];
  const heading = headings.find(other => added?.contains(other)) ?? headings.findLast(isBefore);
  if (heading) focusAndRead(heading);
  else returnFocus(memory);
}

/** True when a field of the page, or something above all pages, has taken the focus and must keep it. */
function isFocusTaken(frame: HTMLElement) {
  const focused = document.activeElement;
  const above = focused?.closest(ABOVE_PAGES);
  return Boolean((above && !above.contains(frame)) || (focused?.matches(FIELDS) && frame.contains(focused)));
}

/** Focuses the heading of something that opens above a page. */
export function focusHeading(content: HTMLElement) {
  const heading = content.querySelector<HTMLElement>(HEADINGS);
  if (heading) focusAndRead(heading);
}

/** The text of each heading when it took the focus. */
const textWhenFocused = new WeakMap<HTMLElement, string | null>();

function focusAndRead(heading: HTMLElement) {
  if (document.activeElement === heading) {
    // Only a new focus makes screen readers read a heading again when its text has changed, except in a live region.
    if (textWhenFocused.get(heading) === heading.textContent || heading.closest('[aria-live]')) return;
    heading.blur();
  }
  textWhenFocused.set(heading, heading.textContent);
  heading.tabIndex = -1;
  heading.focus({preventScroll: true});
}

function returnFocus({pressed, heading}: PageMemory) {
  const from = document.activeElement;
  pressed?.focus({preventScroll: true});
  // What was pressed may no longer exist.
  if (document.activeElement === pressed || !heading) return;
  focusAndRead(heading);
  // If the focused element has disappeared with the previous page, some screen readers skip the first heading of this
  // one, so its text is announced too. The tabs at the bottom never disappear.
  const hasGone = from === document.body || from?.closest('[role="main"]');
  if (hasGone && heading.textContent) AccessibilityInfo.announceForAccessibility(heading.textContent);
}
