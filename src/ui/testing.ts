import {vi} from 'vitest';

/** Most double taps are faster. */
const DOUBLE_TAP_MS = 300;

/**
 * Keeps the time of the next click, and dates all later ones 300 ms after it, until `mockRestore` is called. Two of them
 * are then a double tap, however slow the computer is.
 */
export function stopClickClock() {
  let first: {event: Event; at: number} | undefined;
  return vi.spyOn(Event.prototype, 'timeStamp', 'get').mockImplementation(function (this: Event) {
    const now = performance.now();
    if (this.type !== 'click') return now;
    first ??= {event: this, at: now};
    return first.event === this ? first.at : first.at + DOUBLE_TAP_MS;
  });
}

/** Returns the elements whose label screen readers read in place of what is drawn. */
export const queryAllBySpokenLabel = (label: string) =>
  [...document.querySelectorAll<HTMLElement>('[data-spoken]')].filter(
    words => words.dataset.spoken === label && !words.closest('[aria-hidden=true]'),
  );

/** Waits until the browser has drawn the page. On a busy computer, this may take longer than any fixed time. */
export async function untilDrawn() {
  for (let frames = 0; frames < 2; frames++) await new Promise(requestAnimationFrame);
}
