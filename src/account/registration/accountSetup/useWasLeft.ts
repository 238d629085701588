import {useState} from 'react';

/** How long a tap or click may last that takes the focus from a field. */
const PRESS_MS = 200;

/**
 * Tells whether the member has left a field, so that no error comes while she types for the first time. The field gets
 * `onBlur`.
 */
export function useWasLeft(value: string) {
  // A value that is already here when the page opens was typed on an earlier visit.
  const [wasLeft, setWasLeft] = useState(value !== '');
  // The error moves what lies below the field. If it came at once, a press there would miss its button.
  const onBlur = () => setTimeout(setWasLeft, PRESS_MS, true);
  return {wasLeft, onBlur};
}
