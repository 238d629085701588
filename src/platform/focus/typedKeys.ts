import {plainDigits} from '../plainDigits';

/** Where keys have a meaning of their own. */
const TAKEN = 'input, textarea, select, [role=dialog], [role=alertdialog]';
const PRESSABLE = 'button, a, [role=button], [role=tab]';

/**
 * Tells a page with keys drawn on it what is typed on a real keyboard: digits, "Backspace" and "Enter", wherever on
 * the page the focus is. On a button, Enter presses that. Gives what ends it.
 */
export function onTypedKey(listener: (key: string) => void) {
  const onKey = ({key: typed, target, ctrlKey, altKey, metaKey}: KeyboardEvent) => {
    const at = target as Element;
    const key = plainDigits(typed);
    if (ctrlKey || altKey || metaKey || at.closest(TAKEN)) return;
    if (/^\d$/.test(key) || key === 'Backspace' || (key === 'Enter' && !at.closest(PRESSABLE))) listener(key);
  };
  window.addEventListener('keydown', onKey);
  return () => window.removeEventListener('keydown', onKey);
}
