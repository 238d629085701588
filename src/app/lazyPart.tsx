import {type ComponentType, useEffect, useState} from 'react';
import {retryWhile} from '../platform/backoff';
import {ErrorBoundary} from './ErrorBoundary';

/**
 * Makes a component for an optional part of a page, which loads its own code. Until the code has loaded, and if
 * the part fails, nothing is shown.
 */
export function lazyPart(load: () => Promise<ComponentType>): ComponentType {
  let loaded: ComponentType | undefined;
  return function Extra() {
    const [Part, setPart] = useState(() => loaded);
    useEffect(() => {
      let isMounted = true;
      const fetchPart = async () => {
        loaded ??= await load();
        setPart(() => loaded);
      };
      void retryWhile(() => isMounted, fetchPart);
      return () => {
        isMounted = false;
      };
    }, []);
    return (
      Part && (
        <ErrorBoundary fallback={() => null}>
          <Part />
        </ErrorBoundary>
      )
    );
  };
}
