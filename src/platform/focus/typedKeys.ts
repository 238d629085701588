import {plainDigits} from '../plainDigits';

/** Elements that use these keys themselves. */
const USES_KEYS = 'input, textarea, select, [role=dialog], [role=alertdialog]';
const PRESSABLE = 'button, a, [role=button], [role=tab]';

/**
 * Lets a page that shows keys of its own accept a real keyboard: digits, "Backspace" and "Enter", wherever the focus
 * is. If a button has the focus, Enter presses that button instead. Returns a function that stops this.
 */
export function onTypedKey(listener: (key: string) => void) {
  const onKey = ({key: typed, target, ctrlKey, altKey, metaKey}: KeyboardEvent) => {
    const at = target as Element;
    const key = plainDigits(typed);
    if (ctrlKey || altKey || metaKey || at.closest(USES_KEYS)) return;
    if (/^\d$/.test(key) || key === 'Backspace' || (key === 'Enter' && !at.closest(PRESSABLE))) listener(key);
  };
  window.addEventListener('keydown', onKey);
  return () => window.removeEventListener('keydown', onKey);
}
