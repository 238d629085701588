import {useEffect, useReducer} from 'react';
import {flushSync} from 'react-dom';

/**
 * A page that has just been drawn still has to note where it stands. On a busy phone a press can come before that,
 * and the page, noting its start, would undo what the press had opened. With this in the app, each press waits for it.
 */
export function DrawnFirst() {
  const [, redraw] = useReducer((times: number) => times + 1, 0);
  useEffect(() => {
    // Drawing anything at once makes React finish what is left of the last drawing.
    const finish = () => flushSync(redraw);
    window.addEventListener('click', finish, true);
    return () => window.removeEventListener('click', finish, true);
  }, []);
  return null;
}
