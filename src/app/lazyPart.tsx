import {type ComponentType, useEffect, useState} from 'react';
import {backoffDelay} from '../platform/backoff';
import {ErrorBoundary} from './ErrorBoundary';

const FIRST_RETRY_MS = 4000;
const MAX_RETRY_MS = 5 * 60_000;

/**
 * Makes a component for an optional part of a page, which loads its own code. Until the code has loaded, and if
 * the part fails, nothing is shown.
 */
export function lazyPart(load: () => Promise<ComponentType>): ComponentType {
  let loaded: ComponentType | undefined;
  return function Extra() {
    const [Part, setPart] = useState(() => loaded);
    const [failures, setFailures] = useState(0);
    useEffect(() => {
      if (loaded) return;
      const fetchPart = () =>
        load().then(
          part => {
            loaded = part;
            setPart(() => loaded);
          },
          () => setFailures(failures + 1),
        );
      const wait = failures && backoffDelay(failures, FIRST_RETRY_MS, MAX_RETRY_MS);
      const timer = setTimeout(fetchPart, wait);
      return () => clearTimeout(timer);
    }, [failures]);
    return (
      Part && (
        <ErrorBoundary fallback={() => null}>
          <Part />
        </ErrorBoundary>
      )
    );
  };
}
