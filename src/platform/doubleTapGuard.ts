/**
 * Keeps the second tap of a double tap from a button that has just replaced the pressed one: a member who taps "Release
 * provisional results" twice hasn't seen "Certify". Such a button ignores taps for half a second. A button that was there
 * before, below a sheet or a message, ignores them for a moment after that has closed.
 *
 * Taps are ignored only in the place of the last one: the member can always tap something elsewhere.
 */
const TAP_WAIT_MS = 500;
/**
 * Keyboards repeat a key that is held down, and Chrome on Android doesn't say so. A new button therefore ignores keys for
 * longer than taps.
 */
const WAIT_MS = 1000;
/**
 * The shorter wait, for number keys and checkboxes, which needn't be read first. Nobody sees something new and presses
 * it within this time.
 */
export const SHORT_GUARD_MS = 400;
/** No phone is so busy that it handles a press later than this. */
const MAX_DELAY_MS = 10_000;
/** How far the second tap of a double tap may land from the first. */
const FINGER = 24;
/** Where to look for buttons that a second tap may hit: at the press itself, and this far from it on each side. */
const AROUND: [number, number][] = [
  [0, 0],
  [0, -FINGER],
  [0, FINGER],
  [-FINGER, 0],
  [FINGER, 0],
];

interface Press {
  number: number;
  /**
   * When the member pressed, by `performance.now()`. For a finger, this is when it touched the screen. A busy phone may
   * handle the press seconds later.
   */
  at: number;
  x: number;
  y: number;
  byKey: boolean;
  control: Element;
}

interface Wait {
  /** Until this time, the button ignores a second tap in the same place. */
  samePlaceUntil: number;
  /** Until this time, it ignores a second press by keyboard, wherever the first one was. */
  anyPlaceUntil: number;
  /**
   * The number of the last press before this button appeared. Keeping the press itself would keep its button, and so
   * every earlier page, in memory. Once the member has pressed something else, she has seen this button.
   */
  lastPressNumber: number | undefined;
  /** How far the page was scrolled when the button appeared. After more scrolling, the member has seen the button. */
  scrolled?: number;
}

let presses = 0;
let lastPress: Press | null = null;
/** When the finger whose click is still to come touched the screen; 0 if there is none. */
let touchedAt = 0;
/** Every button that was passed to `guardFromDoubleTap`. */
const waiting = new WeakMap<Element, Wait>();
/** The buttons that have just appeared, until they are measured. */
let newButtons: {button: HTMLElement; wait: Wait; ms: number}[] = [];

/** Protects a new button from a double tap. Call this again whenever the button gets another label. */
export function guardFromDoubleTap(button: HTMLElement, ms = WAIT_MS) {
  const now = performance.now();
  const wait: Wait = {
    // A new button may slide past under the finger on its way to another place, and must ignore taps meanwhile.
    samePlaceUntil: now + SHORT_GUARD_MS,
    anyPlaceUntil: now + ms,
    lastPressNumber: lastPress?.number,
    scrolled: 0,
  };
  waiting.set(button, wait);
  // A new page scrolls to its top only after its buttons have mounted.
  if (lastPress && newButtons.push({button, wait, ms}) === 1) queueMicrotask(guardNewButtons);
}

/**
 * Measures all new buttons before it changes any: after a change, the browser would lay out the page again for the next
 * one.
 */
function guardNewButtons() {
  const measure = measureOnce();
  const underPress = newButtons.filter(({button, wait}) => {
    const {place, scrolled} = measure(button);
    // If a layer above the button has closed meanwhile, `scrolled` is undefined, and the whole button stays protected.
    if (wait.scrolled !== undefined) wait.scrolled = scrolled;
    return lastPress && isAt(lastPress, place);
  });
  newButtons = [];
  for (const {button, ms} of underPress) ignorePresses(button, Math.min(ms, TAP_WAIT_MS));
}

/** Watches all presses; called when the app starts. Returns a function that stops this. */
export function watchDoubleTaps() {
  window.addEventListener('pointerdown', onTouch, true);
  window.addEventListener('click', onClick, true);
  window.addEventListener('keydown', onKey, true);
  window.addEventListener('input', onInput, true);
  return () => {
    window.removeEventListener('pointerdown', onTouch, true);
    window.removeEventListener('click', onClick, true);
    window.removeEventListener('keydown', onKey, true);
    window.removeEventListener('input', onInput, true);
  };
}

function onTouch(event: PointerEvent) {
  touchedAt = timeOf(event);
}

function onClick(event: MouseEvent) {
  const target = event.target as Element;
  const control = target.closest('button, a, input, [role][tabindex]') ?? target;
  const press = pressOf(event, control);
  touchedAt = 0;
  const wait = waiting.get(control);
  if (wait && isSecond(press, wait)) {
    event.stopPropagation();
    event.preventDefault();
    return;
  }
  lastPress = press;
  // The same button may be pressed again at once, as long as it keeps its label.
  if (wait) wait.anyPlaceUntil = 0;
  // This press may close a layer, and show the buttons below it.
  guardUncovered([[0, 0]]);
}

/** True when a press was meant for what was there before. */
function isSecond(press: Press, wait: Wait) {
  // With the keyboard, the place doesn't matter: the page itself may have moved the focus to a new button.
  if (lastPress?.byKey && press.byKey) return press.at < wait.anyPlaceUntil;
  if (!lastPress || wait.lastPressNumber !== lastPress.number || press.at >= wait.samePlaceUntil)
    return false;
  if (wait.scrolled === undefined) return isAt(lastPress, press.control.getBoundingClientRect());
  // A button that slides past, or lies beside the last press, ignores presses close to that press, but not those on its
  // other parts.
  return isAt(lastPress, new DOMRect(press.x, press.y)) && wait.scrolled === scrolledBy(press.control);
}

/**
 * Protects the buttons where a second tap may land. Call this once a layer has closed: until then, those below can't be
 * found.
 */
export function guardUncovered(offsets = AROUND) {
  // Keyboards and screen readers press what has the focus, wherever that is.
  if (!lastPress || lastPress.byKey) return;
  const {x, y, control} = lastPress;
  const under = document.elementsFromPoint(x, y);
  for (const below of offsets.flatMap(([right, down]) => document.elementsFromPoint(x + right, y + down))) {
    if (below === control || !waiting.has(below)) continue;
    ignorePresses(below as HTMLElement, SHORT_GUARD_MS);
    // A button beside the press could be seen before, so the member may mean its other parts.
    if (!under.includes(below)) waiting.get(below)!.scrolled = scrolledBy(below);
  }
}

/** A member who has typed something since her last press has seen the page. */
function onInput() {
  lastPress = null;
}

function onKey(event: KeyboardEvent) {
  const {key, repeat, target} = event;
  // Keyboards repeat a key that is held down, but the member has pressed once.
  if (repeat && key === 'Enter' && !(target as Element).matches('textarea')) event.preventDefault();
  // A member who has moved to a button with Tab means to press it.
  if (key === 'Tab' && lastPress) lastPress.byKey = false;
}

/**
 * Returns when an event happened, by `performance.now()`. iPhones and iPads date presses on a hardware keyboard to 0, and a
 * browser may date touches by a clock of its own. With such a time, new buttons would ignore all presses.
 */
function timeOf({timeStamp}: Event) {
  const now = performance.now();
  return timeStamp && Math.abs(now - timeStamp) < MAX_DELAY_MS ? timeStamp : now;
}

/** Returns where a control was pressed. Keys press the middle of what has the focus. */
function pressOf(event: MouseEvent, control: Element): Press {
  const {detail, clientX, clientY} = event;
  const number = ++presses;
  const at = timeOf(event);
  if (detail > 0) return {number, at: touchedAt || at, x: clientX, y: clientY, byKey: false, control};
  const {left, top, width, height} = control.getBoundingClientRect();
  return {number, at, x: left + width / 2, y: top + height / 2, byKey: true, control};
}

/** Makes a button ignore presses for a while, and look disabled: screen readers say so, and automated tests wait. */
function ignorePresses(button: HTMLElement, ms: number) {
  const wait = waiting.get(button)!;
  wait.samePlaceUntil = Math.max(wait.samePlaceUntil, performance.now() + ms);
  wait.lastPressNumber = lastPress?.number;
  wait.scrolled = undefined;
  if (button.getAttribute('aria-disabled') === 'true') return;
  button.setAttribute('aria-disabled', 'true');
  const acceptPresses = () => {
    const remainingMs = waiting.get(button)!.samePlaceUntil - performance.now();
    if (remainingMs > 0) {
      timer = setTimeout(acceptPresses, remainingMs);
      return;
    }
    attributeObserver.disconnect();
    button.removeAttribute('aria-disabled');
  };
  let timer = setTimeout(acceptPresses, ms);
  // If the page itself changes the attribute meanwhile, for example because the button is busy, that value stays.
  const attributeObserver = new MutationObserver(() => {
    attributeObserver.disconnect();
    clearTimeout(timer);
  });
  attributeObserver.observe(button, {attributeFilter: ['aria-disabled']});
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

/**
 * Returns a function that says where a button will be in the end, because pages and sheets are still sliding in when their
 * buttons mount, and how far the page is scrolled. What surrounds several buttons is measured only once: a long list would
 * otherwise take a slow phone a tenth of a second.
 */
function measureOnce() {
  const offsets = new Map<Element | null, [number, number]>([[null, [0, 0]]]);
  const scrolls = new Map(offsets);
  const offsetOf = (element: HTMLElement | null): [number, number] => {
    const known = offsets.get(element);
    if (known || !element) return known!;
    const [left, top] = offsetOf(element.offsetParent as HTMLElement | null);
    const offset: [number, number] = [left + element.offsetLeft, top + element.offsetTop];
    offsets.set(element, offset);
    return offset;
  };
  const scrollOf = (element: Element | null): [number, number] => {
    const known = scrolls.get(element);
    if (known || !element) return known!;
    const [left, top] = scrollOf(element.parentElement);
    const scroll: [number, number] = [left + element.scrollLeft, top + element.scrollTop];
    scrolls.set(element, scroll);
    return scroll;
  };
  return (button: HTMLElement) => {
    const [left, top] = offsetOf(button);
    const [scrolledLeft, scrolled] = scrollOf(button.parentElement);
    const {offsetWidth: width, offsetHeight: height} = button;
    return {place: {left: left - scrolledLeft, top: top - scrolled, width, height}, scrolled};
  };
}
