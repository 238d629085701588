import {useEffect, useReducer} from 'react';
import {flushSync} from 'react-dom';

/**
 * Runs React's pending effects before each click. A new page still has to store its navigation state in an effect. On a
 * busy phone a click can come before that, and the page would then undo the navigation that the click had started.
 */
export function FlushBeforePress() {
  const [, redraw] = useReducer((times: number) => times + 1, 0);
  useEffect(() => {
    // Any synchronous render makes React run the pending effects of the last one.
    const flush = () => flushSync(redraw);
    window.addEventListener('click', flush, true);
    return () => window.removeEventListener('click', flush, true);
  }, []);
  return null;
}
