import {useEffect, useState} from 'react';

const WAIT_MS = 1500;

/**
 * True once a page has waited long enough for the voter statuses. Most come together, and showing them one by one would
 * move what the member may be pressing; but one that never comes mustn't hold up the page.
 */
export function useHasWaited(isLoaded: boolean) {
  const [hasWaited, setHasWaited] = useState(false);
  useEffect(() => {
    if (!isLoaded) return;
    const timer = setTimeout(() => setHasWaited(true), WAIT_MS);
    return () => clearTimeout(timer);
  }, [isLoaded]);
  return hasWaited;
}
