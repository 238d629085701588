import {useFocusEffect} from '@react-navigation/native';
import {useCallback, useRef} from 'react';
import {AppState} from 'react-native';
import {onBackOnline} from '../../platform/Network';

interface WhileInView {
  /** Asks again after each such time, for as long as the screen stays in view. */
  everyMs?: number;
  /** What is asked then, and when the app comes back to the front or the line is back. The same as at first, unless told otherwise. */
  again?: () => unknown;
}

/**
 * Keeps a screen current: `ask` runs each time the screen comes in front, opened or returned to, and when the app
 * itself comes back, or its line, with the screen in view. What isn't in view asks nothing.
 */
export function useInView(ask: () => unknown, {everyMs, again = ask}: WhileInView = {}) {
  const latest = useRef({ask, again});
  latest.current = {ask, again};
  useFocusEffect(
    useCallback(() => {
      const askAgain = () => void latest.current.again();
      void latest.current.ask();
      const timer = everyMs && setInterval(() => AppState.currentState === 'active' && askAgain(), everyMs);
      const listener = AppState.addEventListener('change', state => state === 'active' && askAgain());
      const stopListening = onBackOnline(askAgain);
      return () => {
        stopListening();
        clearInterval(timer);
        listener.remove();
      };
    }, [everyMs]),
  );
}
