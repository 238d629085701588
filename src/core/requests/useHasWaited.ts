import {useEffect, useState} from 'react';

const WAIT_MS = 1500;

/**
 * True once a page has waited long enough for responses that it can do without. Without the wait, they would change
 * buttons that the member is about to press. With a longer one, a single lost response would hold up the page.
 */
export function useHasWaited(isLoaded: boolean, isAnswered = false) {
  const [hasWaited, setHasWaited] = useState(false);
  // If nothing is missing, the wait ends at once. Otherwise its end would render the whole page again.
  if (isLoaded && isAnswered && !hasWaited) setHasWaited(true);
  useEffect(() => {
    if (!isLoaded || hasWaited) return;
    const timer = setTimeout(() => setHasWaited(true), WAIT_MS);
    return () => clearTimeout(timer);
  }, [isLoaded, hasWaited]);
  return hasWaited;
}
