import {useEffect, useState} from 'react';

const WAIT_MS = 1500;

/**
 * Whether a page has waited long enough for how the member stands. Most answers come within a moment of each other, and
 * each late one moves what she may be pressing; but one that stays away mustn't hold up what is known.
 */
export function useHasWaited(begins: boolean) {
  const [hasWaited, setHasWaited] = useState(false);
  useEffect(() => {
    if (!begins) return;
    const timer = setTimeout(() => setHasWaited(true), WAIT_MS);
    return () => clearTimeout(timer);
  }, [begins]);
  return hasWaited;
}
