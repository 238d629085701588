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
    const finish = () => flushSync(redraw);
    window.addEventListener('click', finish, true);
    return () => window.removeEventListener('click', finish, true);
  }, []);
  return null;
}
