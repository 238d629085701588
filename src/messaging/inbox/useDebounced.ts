import {useEffect, useState} from 'react';

/** Returns a value once it hasn't changed for a while, so that a search doesn't send a request for each letter. */
export function useDebounced<Value>(value: Value, restMs: number): Value {
  const [rested, setRested] = useState(value);
  useEffect(() => {
    const timer = setTimeout(() => setRested(value), restMs);
    return () => clearTimeout(timer);
  }, [value, restMs]);
  return rested;
}
