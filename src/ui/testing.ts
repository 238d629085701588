import {vi} from 'vitest';

/**
 * Dates all clicks from the next one on to the same moment, until `mockRestore` is called. Two of them are then a double
 * tap, however slow the computer is.
 */
export function stopClickClock() {
  let moment: number | undefined;
  return vi.spyOn(Event.prototype, 'timeStamp', 'get').mockImplementation(function (this: Event) {
    const now = performance.now();
    if (this.type !== 'click') return now;
    moment ??= now;
    return moment;
  });
}

/** Returns the elements whose label screen readers read in place of what is drawn. */
export const queryAllBySpokenLabel = (label: string) =>
  [...document.querySelectorAll<HTMLElement>('[data-spoken]')].filter(
    words => words.dataset.spoken === label && !words.closest('[aria-hidden=true]'),
  );
