import {useFocusEffect} from '@react-navigation/native';
import {useCallback, useEffectEvent, useRef} from 'react';
import {AppState} from 'react-native';
import {onBackOnline} from '../../platform/Network';

interface WhileInView {
  /** Asks again at this interval while the screen is in view. */
  everyMs?: number;
  /** Called at each interval, when the app returns to the foreground and when the phone is back online. Default: `ask`. */
  again?: () => unknown;
}

/** The functions that refresh the screens in view. */
const inView = new Set<() => void>();

/** Refreshes the page in view, for a push message that may be about it. A page that is still loading isn't reloaded. */
export const refreshFocusedScreen = () => {
  for (const ask of [...inView]) ask();
};

/**
 * Keeps a screen current: `ask` runs each time the screen is opened or returned to. While the screen is in view,
 * `again` runs too, when the app returns to the foreground or the phone is back online.
 */
export function useRefreshOnFocus(ask: () => unknown, {everyMs, again = ask}: WhileInView = {}) {
  const askFirst = useEffectEvent(ask);
  const askLater = useEffectEvent(again);
  const isReturn = useRef(false);
  useFocusEffect(
    useCallback(() => {
      let isInView = true;
      let underWay = 0;
      const run = async (request: () => unknown) => {
        underWay += 1;
        try {
          await request();
        } finally {
          underWay -= 1;
        }
      };
      const askAgain = () => void run(askLater);
      // On a slow connection, another request would only delay the response to the last one.
      const askUnlessUnderWay = () => {
        if (AppState.currentState === 'active' && underWay === 0) askAgain();
      };
      const askOnceDrawn = async () => {
        await new Promise(resolve => setTimeout(resolve));
        if (isInView) await askFirst();
      };
      // A page that the member returns to renders again for what `ask` changes: let her see it first.
      void run(isReturn.current ? askOnceDrawn : askFirst);
      isReturn.current = true;
      const timer = everyMs && setInterval(askUnlessUnderWay, everyMs);
      const listener = AppState.addEventListener('change', state => state === 'active' && askAgain());
      const stopListening = onBackOnline(askAgain);
      inView.add(askUnlessUnderWay);
      return () => {
        isInView = false;
        inView.delete(askUnlessUnderWay);
        stopListening();
        clearInterval(timer);
        listener.remove();
      };
    }, [everyMs]),
  );
}
