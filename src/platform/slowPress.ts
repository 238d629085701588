/** A browser may still send its own click within this time after the finger was lifted. */
const CLICK_FOLLOWS_MS = 300;
const CONTROL = 'button, a, [role=tab], [role=radio], [role=checkbox], [role=switch]';

/**
 * Lets a stiff or shaking finger press the button that it rests on. After half a second, Android browsers take the press
 * for a request for a context menu and send no click. Called when the app starts. Returns a function that stops this.
 */
export function watchSlowPresses() {
  window.addEventListener('contextmenu', onHeld);
  return () => window.removeEventListener('contextmenu', onHeld);
}

/** Controls with a long press of their own stop this event before it reaches the window. */
function onHeld({target, pointerType}: PointerEvent) {
  const control = (target as Element).closest(CONTROL);
  if (pointerType !== 'touch' || !control) return;
  // Aborted if the finger scrolls instead, or if the browser does send a click.
  const isOver = new AbortController();
  const options = {capture: true, signal: isOver.signal};
  for (const name of ['pointercancel', 'pointerdown', 'click']) {
    window.addEventListener(name, () => isOver.abort(), options);
  }
  const press = ({clientX, clientY}: PointerEvent) => {
    if (isOver.signal.aborted || !control.contains(document.elementFromPoint(clientX, clientY))) return;
    const click = {clientX, clientY, detail: 1, bubbles: true, cancelable: true};
    control.dispatchEvent(new MouseEvent('click', click));
  };
  window.addEventListener('pointerup', lifted => setTimeout(press, CLICK_FOLLOWS_MS, lifted), options);
}
