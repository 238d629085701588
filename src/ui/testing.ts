/** Returns the elements whose label screen readers read in place of what is drawn. */
export const queryAllBySpokenLabel = (label: string) =>
  [...document.querySelectorAll<HTMLElement>('[data-spoken]')].filter(
    words => words.dataset.spoken === label && !words.closest('[aria-hidden=true]'),
  );
