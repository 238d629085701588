const GROUPS = '[role=radiogroup], [role=tablist]';
const CHOICES = '[role=radio], [role=tab]';
const STEPS: Record<string, number> = {ArrowDown: 1, ArrowRight: 1, ArrowUp: -1, ArrowLeft: -1};

/**
 * Lets the arrow keys move the focus from one choice or tab to the next, as screen readers tell their users; Enter or
 * Space chooses. Called when the app starts. Returns a function that stops this.
 */
export function watchArrows() {
  window.addEventListener('keydown', onKey);
  return () => window.removeEventListener('keydown', onKey);
}

function onKey(event: KeyboardEvent) {
  const {key, target, altKey, ctrlKey, metaKey} = event;
  const step = STEPS[key];
  const from = (target as Element).closest<HTMLElement>(CHOICES);
  const group = from?.closest(GROUPS);
  if (!step || !from || !group || altKey || ctrlKey || metaKey) return;
  // Without this, the arrow key would also scroll the page.
  event.preventDefault();
  const choices = [...group.querySelectorAll<HTMLElement>(CHOICES)].filter(({tabIndex}) => tabIndex >= 0);
  choices.at((choices.indexOf(from) + step) % choices.length)?.focus();
}
