import {AccessibilityInfo} from '../AccessibilityInfo';

const HEADINGS = 'h1, h2, h3, h4, [role="heading"]';
const PRESSABLE = 'button, a, [role="button"], [tabindex="0"]';
const FIELDS = 'input, textarea, select, [contenteditable="true"]';
const ABOVE_PAGES = '[data-above], dialog';

/** What comes in the place of what went away may take the focus itself. */
export const TAKEN_WITHIN_MS = 200;
/** As long may a heading have a name for the meantime, until its page has loaded. */
const LOADED_WITHIN_MS = 10_000;

/** What a frame remembers of its page while others cover it. */
export interface PageMemory {
  /** The page that has been told, by its name. */
  told?: string;
  heading?: HTMLElement;
  /** The headings that were there, to find the new one among them. */
  known?: Set<string | null>;
  /** Where the member went away from. */
  pressed?: HTMLElement;
}

/** The page before the member is the last: a camera that opens above a page gives that one back. */
const inFront: {frame: HTMLElement; memory: PageMemory}[] = [];

/** The page that the member has before her, known by its memory. */
export const pageInFront = () => inFront.at(-1)?.memory ?? null;

/**
 * Follows a page for as long as it's in front. Who can't see it hears that it has come, since its heading takes the
 * focus, once; after a step back what had been pressed has it again. The browser's tab bears the heading's name.
 */
export function followPage(frame: HTMLElement, page: string, memory: PageMemory) {
  const isReturn = memory.told === page;
  const loadedBy = performance.now() + LOADED_WITHIN_MS;
  const own = {frame, memory};
  inFront.push(own);
  const look = () => {
    if (memory.told === page && memory.heading?.isConnected) {
      const isRenamed = nameTab(memory.heading);
      const hasFocus = document.activeElement === memory.heading;
      if (isRenamed && hasFocus && performance.now() < loadedBy) takeFocus(memory.heading);
      return;
    }
    const headings = [...frame.querySelectorAll<HTMLElement>(HEADINGS)];
    // A page that takes the place of its own skeleton isn't told by the same name again.
    const isKnown = ({textContent}: HTMLElement) =>
      memory.known ? memory.known.has(textContent) : document.title === titleOf(textContent);
    const heading = headings.find(other => !isKnown(other)) ?? headings[0];
    // Still loading.
    if (!heading) return;
    memory.heading = heading;
    nameTab(heading);
    if (memory.told === page) return;
    memory.told = page;
    memory.known = new Set(headings.map(({textContent}) => textContent));
    if (!isHeldElsewhere(frame)) takeFocus(heading);
  };
  const notePress = ({target}: Event) => {
    const pressed = (target as Element).closest<HTMLElement>(PRESSABLE);
    if (pressed && frame.contains(pressed)) memory.pressed = pressed;
  };

  look();
  if (isReturn && !isHeldElsewhere(frame)) giveBack(memory);
  const changes = new MutationObserver(look);
  changes.observe(frame, {childList: true, characterData: true, subtree: true});
  const isOver = new AbortController();
  // A press by finger gives no focus everywhere.
  for (const name of ['focusin', 'click']) {
    frame.addEventListener(name, notePress, {capture: true, signal: isOver.signal});
  }
  return () => {
    inFront.splice(inFront.indexOf(own), 1);
    changes.disconnect();
    isOver.abort();
  };
}

const titleOf = (name: string | null) => (name ? `${name} · Quillmere` : 'Quillmere');

/** Gives whether the name is another one. */
function nameTab({textContent}: HTMLElement) {
  const title = titleOf(textContent);
  if (document.title === title) return false;
  document.title = title;
  return true;
}

/**
 * Who goes by keyboard or by ear would begin at the top of everything when what has the focus goes away, such as a
 * button that is done. The heading of what came in its place takes it then, or else the one before. Begins to watch, as
 * the app does when it starts.
 */
export function watchFocus() {
  let holder: Node | undefined;
  let regaining: ReturnType<typeof setTimeout>;
  const isOver = new AbortController();
  document.addEventListener('focusin', ({target}) => (holder = target as Node), {signal: isOver.signal});
  const changes = new MutationObserver(records => {
    if (!holder || holder.isConnected || document.activeElement !== document.body) return;
    const gone = records.find(({removedNodes}) => [...removedNodes].some(node => node.contains(holder!)));
    const came = records.find(
      ({target, previousSibling, addedNodes}) =>
        addedNodes.length > 0 && target === gone?.target && previousSibling === gone.previousSibling,
    );
    holder = undefined;
    regaining = setTimeout(() => {
      if (document.activeElement === document.body) regain(gone, came?.addedNodes[0]);
    }, TAKEN_WITHIN_MS);
  });
  changes.observe(document.body, {childList: true, subtree: true});
  return () => {
    changes.disconnect();
    clearTimeout(regaining);
    isOver.abort();
  };
}

function regain(gone?: MutationRecord, came?: Node) {
  const page = inFront.at(-1);
  if (!page) return;
  const {frame, memory} = page;
  const place = gone?.previousSibling ?? gone?.target;
  const around = (place?.parentElement?.closest('[data-above]') ?? frame) as HTMLElement;
  if (!place || !around.contains(place)) return giveBack(memory);
  const isBefore = (heading: Node) => {
    const where = place.compareDocumentPosition(heading);
    return where & Node.DOCUMENT_POSITION_PRECEDING || (place !== gone?.target && place.contains(heading));
  };
  const headings = [...around.querySelectorAll<HTMLElement>(HEADINGS)];
  const heading = headings.find(other => came?.contains(other)) ?? headings.findLast(isBefore);
  if (heading) takeFocus(heading);
  else giveBack(memory);
}

/** A field of the page that takes the focus itself keeps it, and so does what lies above all pages. */
function isHeldElsewhere(frame: HTMLElement) {
  const holder = document.activeElement;
  const above = holder?.closest(ABOVE_PAGES);
  return Boolean((above && !above.contains(frame)) || (holder?.matches(FIELDS) && frame.contains(holder)));
}

/** For what opens above a page. */
export function focusHeading(content: HTMLElement) {
  const heading = content.querySelector<HTMLElement>(HEADINGS);
  if (heading) takeFocus(heading);
}

/** What each heading said when it took the focus. */
const said = new WeakMap<HTMLElement, string | null>();

function takeFocus(heading: HTMLElement) {
  if (document.activeElement === heading) {
    // A reader doesn't look twice at what has the focus, unless it's told of each change there.
    if (said.get(heading) === heading.textContent || heading.closest('[aria-live]')) return;
    heading.blur();
  }
  said.set(heading, heading.textContent);
  heading.tabIndex = -1;
  heading.focus({preventScroll: true});
}

function giveBack({pressed, heading}: PageMemory) {
  const from = document.activeElement;
  pressed?.focus({preventScroll: true});
  // What had been pressed may be gone since.
  if (document.activeElement === pressed || !heading) return;
  takeFocus(heading);
  // Some readers pass over a page's first heading where what had the focus goes away with another page. Tabs stay.
  const hasGone = from === document.body || from?.closest('[role="main"]');
  if (hasGone && heading.textContent) AccessibilityInfo.announceForAccessibility(heading.textContent);
}
