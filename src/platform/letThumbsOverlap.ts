/** Nobody takes this long to press a key while the other thumb goes on typing. */
const RESTING_MS = 2000;

interface Finger {
  id: number;
  touchedAt: number;
  key: Element;
  click: MouseEventInit;
  isLifted: boolean;
}

/**
 * Lets two thumbs type on a number pad. If one touches its key before the other has left the pad, browsers take both
 * for a gesture and send no click. The keys are then pressed here, in the order in which they were touched. Returns a
 * function that stops this.
 */
export function letThumbsOverlap(pad: HTMLElement) {
  let fingers: Finger[] = [];
  let haveOverlapped = false;
  const onTouch = ({pointerId: id, pointerType, isPrimary, target, clientX, clientY}: PointerEvent) => {
    // The first finger on the screen is primary, and a mouse always is.
    haveOverlapped = !isPrimary;
    const now = performance.now();
    // A thumb that rests on the edge of a key, because it holds the phone, types nothing and keeps no number waiting.
    const isTyping = ({isLifted, touchedAt}: Finger) => isLifted || now - touchedAt < RESTING_MS;
    fingers = isPrimary ? [] : fingers.filter(isTyping);
    const key = (target as Element).closest('button');
    // The thumb may also rest between the keys.
    if (pointerType !== 'touch' || !key) return;
    const click = {clientX, clientY, detail: 1, bubbles: true, cancelable: true};
    fingers.push({id, touchedAt: now, key, click, isLifted: false});
  };
  const onLifted = ({pointerId}: PointerEvent) => {
    for (const finger of fingers) if (finger.id === pointerId) finger.isLifted = true;
    while (fingers[0]?.isLifted) {
      const {key, click} = fingers.shift()!;
      // Several keys may be pressed here at once. `FlushBeforePress` renders the pad between them, so each number counts.
      if (haveOverlapped) key.dispatchEvent(new MouseEvent('click', click));
    }
  };
  // The fingers enlarge or scroll the page.
  const onCancelled = () => {
    fingers = [];
  };
  // If a browser sends a click of its own all the same, the number must not count twice. Keyboards send no `detail`.
  const onClick = (event: MouseEvent) => {
    if (haveOverlapped && event.isTrusted && event.detail > 0) event.stopPropagation();
  };
  const listening = new AbortController();
  const {signal} = listening;
  pad.addEventListener('click', onClick, {capture: true, signal});
  pad.addEventListener('pointerdown', onTouch, {signal});
  pad.addEventListener('pointerup', onLifted, {signal});
  pad.addEventListener('pointercancel', onCancelled, {signal});
  return () => listening.abort();
}
