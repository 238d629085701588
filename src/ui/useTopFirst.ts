import {useDeferredValue} from 'react';

/**
 * Returns the first rows of a long list for the page's first picture. All rows follow at once, below them, and then stay.
 * `count` should fill the screen of a large phone.
 */
export function useTopFirst<Row>(rows: readonly Row[], count: number): readonly Row[] {
  const isWhole = useDeferredValue(true, rows.length <= count);
  return isWhole ? rows : rows.slice(0, count);
}
