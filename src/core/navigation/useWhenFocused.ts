import {useIsFocused} from '@react-navigation/native';
import {useEffect, useState} from 'react';

/**
 * For a screen that closes, or gives way to the next one, when a response comes. Pass the response to the returned
 * function: `onDone` then runs at once or, if another page covers the screen, when the member comes back. `onDone` must
 * remove the screen (`goBack`, `replace`, `popTo`). If it only opened a page above, "Back" would open that page again.
 */
export function useWhenFocused<Answer = void>(onDone: (answer: Answer) => void) {
  const isFocused = useIsFocused();
  const [done, setDone] = useState<{answer: Answer} | null>(null);
  useEffect(() => {
    if (done && isFocused) onDone(done.answer);
  }, [done, isFocused]);
  return (answer: Answer) => setDone({answer});
}
