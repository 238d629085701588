import {useEffect, useState} from 'react';

/** A value once it has rested for a while, so that a search doesn't ask the server at each letter. */
export function useLater<Value>(value: Value, restMs: number): Value {
  const [rested, setRested] = useState(value);
  useEffect(() => {
    const timer = setTimeout(() => setRested(value), restMs);
    return () => clearTimeout(timer);
  }, [value, restMs]);
  return rested;
}
