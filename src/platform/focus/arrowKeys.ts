const GROUPS = '[role=radiogroup], [role=tablist]';
const CHOICES = '[role=radio], [role=tab]';
const STEPS: Record<string, number> = {ArrowDown: 1, ArrowRight: 1, ArrowUp: -1, ArrowLeft: -1};

/**
 * Leads by arrows from one choice or tab to the next, as screen readers tell of them; Enter or Space takes it. Begins
 * to watch, as the app does when it starts. Gives what ends it.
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
  // The page would scroll.
  event.preventDefault();
  const choices = [...group.querySelectorAll<HTMLElement>(CHOICES)].filter(({tabIndex}) => tabIndex >= 0);
  choices.at((choices.indexOf(from) + step) % choices.length)?.focus();
}
