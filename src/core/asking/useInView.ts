import {useFocusEffect} from '@react-navigation/native';
import {useCallback, useEffectEvent} from 'react';
import {AppState} from 'react-native';
import {onBackOnline} from '../../platform/Network';

interface WhileInView {
  /** Asks again after each such time, for as long as the screen stays in view. */
  everyMs?: number;
  /** What is asked then, and when the app comes back to the front or the line is back. The same as at first, unless told otherwise. */
  again?: () => unknown;
}

/** What the page in front asks again. */
const inView = new Set<() => void>();

/** A message has come that may be about the page in front. One that has only just opened is asking already. */
export const askInView = () => {
  for (const ask of [...inView]) ask();
};

/**
 * Keeps a screen current: `ask` runs each time the screen comes in front, opened or returned to, and when the app
 * itself comes back, or its line, with the screen in view. What isn't in view asks nothing.
 */
export function useInView(ask: () => unknown, {everyMs, again = ask}: WhileInView = {}) {
  const askFirst = useEffectEvent(ask);
  const askLater = useEffectEvent(again);
  useFocusEffect(
    useCallback(() => {
      let underWay = 0;
      const run = async (question: () => unknown) => {
        underWay += 1;
        try {
          await question();
        } finally {
          underWay -= 1;
        }
      };
      const askAgain = () => void run(askLater);
      // On a slow line each further question would hold up the answer to the last one.
      const askUnlessAsking = () => {
        if (AppState.currentState === 'active' && underWay === 0) askAgain();
      };
      void run(askFirst);
      const timer = everyMs && setInterval(askUnlessAsking, everyMs);
      const listener = AppState.addEventListener('change', state => state === 'active' && askAgain());
      const stopListening = onBackOnline(askAgain);
      inView.add(askUnlessAsking);
      return () => {
        inView.delete(askUnlessAsking);
        stopListening();
        clearInterval(timer);
        listener.remove();
      };
    }, [everyMs]),
  );
}
