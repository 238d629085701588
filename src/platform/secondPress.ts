/**
 * Keeps a second tap from a button that has just taken the place of the one pressed: who taps "Release
 * provisional results" twice hasn't seen "Certify". Such a button takes no press in its first second. One that
 * stood there before, below a sheet or a message, takes none in the moment after that has gone.
 *
 * What counts is where the member pressed last: whoever presses elsewhere is never held up.
 */
const WAIT_MS = 1000;
/** For keys to type with and boxes to tick, which nobody has to read first: less than she takes to see them. */
export const SEEN_SOON_MS = 400;
/** How far a second tap lands from the first. */
const FINGER = 24;

interface Press {
  number: number;
  x: number;
  y: number;
  byKey: boolean;
  control: Element;
}

interface Wait {
  /** Until when it takes no second tap in the same place. */
  here: number;
  /** Until when it takes none by keyboard, which leads to it from anywhere. */
  anywhere: number;
  /**
   * The press whose place it took, by its number: the press itself holds its button, and so each page would hold the one
   * before. Whoever has pressed anything since has seen it.
   */
  after: number | undefined;
  /** How far the page around it was scrolled when it came. What she has scrolled to the finger she has seen. */
  scrolled?: number;
}

let presses = 0;
let last: Press | null = null;
/** Every button that was told of here. */
const waiting = new WeakMap<Element, Wait>();

/** To be told of a button when it has come, and again whenever it gets another name. */
export function takesItsPlace(button: HTMLElement, ms = WAIT_MS) {
  const now = performance.now();
  const wait: Wait = {
    // What still slides in may pass under the finger before it comes to rest elsewhere.
    here: now + SEEN_SOON_MS,
    anywhere: now + ms,
    after: last?.number,
    scrolled: last ? scrolledBy(button) : 0,
  };
  waiting.set(button, wait);
  if (!last) return;
  // A page that begins at its top scrolls there once its buttons have come.
  queueMicrotask(() => {
    // One that a layer has laid bare meanwhile stays held as a whole.
    if (wait.scrolled !== undefined) wait.scrolled = scrolledBy(button);
    if (last && isAt(last, restingPlace(button))) holdUp(button, ms);
  });
}

/** Begins to watch, as the app does when it starts. Gives what ends it. */
export function watchPresses() {
  window.addEventListener('click', onClick, true);
  window.addEventListener('keydown', onKey, true);
  window.addEventListener('input', onInput, true);
  return () => {
    window.removeEventListener('click', onClick, true);
    window.removeEventListener('keydown', onKey, true);
    window.removeEventListener('input', onInput, true);
  };
}

function onClick(event: MouseEvent) {
  const target = event.target as Element;
  const control = target.closest('button, a, input, [role][tabindex]') ?? target;
  const press = pressOf(event, control);
  const wait = waiting.get(control);
  if (wait && isSecond(press, wait)) {
    event.stopPropagation();
    event.preventDefault();
    return;
  }
  last = press;
  // The same button may be pressed again at once, as long as it stays the same.
  if (wait) wait.anywhere = 0;
  // What lies below may come to light now.
  holdBelow();
}

/** Whether the press was meant for what stood there before. */
function isSecond(press: Press, wait: Wait) {
  const now = performance.now();
  // By keyboard the page itself may have led her to a new button, wherever that is.
  if (last?.byKey && press.byKey) return now < wait.anywhere;
  if (!last || wait.after !== last.number || now >= wait.here) return false;
  if (wait.scrolled === undefined) return isAt(last, press.control.getBoundingClientRect());
  // What only slides past is held where the last press was; the rest of it is pressed on purpose.
  return isAt(last, new DOMRect(press.x, press.y)) && wait.scrolled === scrolledBy(press.control);
}

/** To be told when a layer has gone: until then, what lies below it is out of reach and can't be found. */
export function holdBelow() {
  // Keys and screen readers press what has the focus, wherever that lies.
  if (!last || last.byKey) return;
  for (const below of document.elementsFromPoint(last.x, last.y)) {
    if (below !== last.control && waiting.has(below)) holdUp(below as HTMLElement, SEEN_SOON_MS);
  }
}

/** Whoever has typed something since has seen the page. */
function onInput() {
  last = null;
}

/** Whoever went on to a button by the keyboard means that one. */
function onKey({key}: KeyboardEvent) {
  if (key === 'Tab' && last) last.byKey = false;
}

/** Keys press the middle of what has the focus. */
function pressOf({detail, clientX, clientY}: MouseEvent, control: Element): Press {
  const number = ++presses;
  if (detail > 0) return {number, x: clientX, y: clientY, byKey: false, control};
  const {left, top, width, height} = control.getBoundingClientRect();
  return {number, x: left + width / 2, y: top + height / 2, byKey: true, control};
}

/** Screen readers say so, and programs that press buttons wait as well. */
function holdUp(button: HTMLElement, ms: number) {
  const wait = waiting.get(button)!;
  wait.here = Math.max(wait.here, performance.now() + ms);
  wait.after = last?.number;
  wait.scrolled = undefined;
  if (button.getAttribute('aria-disabled') === 'true') return;
  button.setAttribute('aria-disabled', 'true');
  const letGo = () => {
    const rest = waiting.get(button)!.here - performance.now();
    if (rest > 0) {
      timer = setTimeout(letGo, rest);
      return;
    }
    page.disconnect();
    button.removeAttribute('aria-disabled');
  };
  let timer = setTimeout(letGo, ms);
  // What the page itself writes there meanwhile stays, such as for a button that is busy now.
  const page = new MutationObserver(() => {
    page.disconnect();
    clearTimeout(timer);
  });
  page.observe(button, {attributeFilter: ['aria-disabled']});
}

interface Place {
  left: number;
  top: number;
  width: number;
  height: number;
}

const isAt = ({x, y}: Press, {left, top, width, height}: Place) =>
  x > left - FINGER && x < left + width + FINGER && y > top - FINGER && y < top + height + FINGER;

function scrolledBy(button: Element) {
  let by = 0;
  for (let around = button.parentElement; around; around = around.parentElement) by += around.scrollTop;
  return by;
}

/** Where it comes to rest: pages and sheets still slide in when their buttons are drawn. */
function restingPlace(button: HTMLElement): Place {
  let [left, top] = [0, 0];
  for (let at: Element | null = button; at instanceof HTMLElement; at = at.offsetParent) {
    left += at.offsetLeft;
    top += at.offsetTop;
  }
  for (let around = button.parentElement; around; around = around.parentElement) left -= around.scrollLeft;
  top -= scrolledBy(button);
  return {left, top, width: button.offsetWidth, height: button.offsetHeight};
}
