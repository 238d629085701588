/** A browser may still send its own click within this time after the finger was lifted. */
const CLICK_FOLLOWS_MS = 100;
const CONTROL = 'button, [role=link], [role=tab], [role=radio], [role=checkbox], [role=switch]';

/**
 * Lets a stiff or shaking finger press the button that it rests on. After half a second, Android browsers treat the press
 * as a request for a context menu and send no click. Called when the app starts. Returns a function that stops this.
 */
export function watchSlowPresses() {
  window.addEventListener('pointerdown', onTouch, true);
  return () => window.removeEventListener('pointerdown', onTouch, true);
}

function onTouch({target, pointerType}: PointerEvent) {
  const control = (target as Element).closest(CONTROL);
  // A button that has just appeared ignores the second tap of a double tap, however long the finger stays.
  if (pointerType !== 'touch' || !control || control.getAttribute('aria-disabled') === 'true') return;
  const listening = new AbortController();
  const {signal} = listening;
  // Press nothing if the finger scrolls, or if the browser has opened a menu or sends a click itself.
  for (const name of ['pointercancel', 'pointerdown', 'click']) {
    window.addEventListener(name, () => listening.abort(), {capture: true, signal});
  }
  const press = ({clientX, clientY}: PointerEvent) => {
    if (signal.aborted || !control.contains(document.elementFromPoint(clientX, clientY))) return;
    const click = {clientX, clientY, detail: 1, bubbles: true, cancelable: true};
    control.dispatchEvent(new MouseEvent('click', click));
  };
  const onLifted = (lifted: PointerEvent) => setTimeout(press, CLICK_FOLLOWS_MS, lifted);
  // Controls with a long press of their own stop this event before it reaches the window.
  const onHeld = () => window.addEventListener('pointerup', onLifted, {capture: true, signal});
  window.addEventListener('contextmenu', onHeld, {signal});
}
