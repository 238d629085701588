import {useEffect, useEffectEvent} from 'react';
import {AppState} from 'react-native';
import {useInView} from '../../core/asking/useInView';
import {growingDelay} from '../../platform/backoff';

const FIRST_MS = 5000;
/** With what chance adds, a minute. */
const MOST_MS = 50_000;

/** While something isn't known, asks for it by itself: soon, then ever less often, and when the line or the app is back. */
export function useAskAgain(isUnknown: boolean, ask: () => Promise<unknown>) {
  useInView(() => isUnknown && ask());
  const askNow = useEffectEvent(ask);
  useEffect(() => {
    if (!isUnknown) return;
    let timer: ReturnType<typeof setTimeout>;
    let isOver = false;
    const askLater = (times: number) => {
      const askThen = async () => {
        if (AppState.currentState === 'active') await askNow();
        if (!isOver) askLater(times + 1);
      };
      timer = setTimeout(askThen, growingDelay(times, FIRST_MS, MOST_MS));
    };
    askLater(1);
    return () => {
      isOver = true;
      clearTimeout(timer);
    };
  }, [isUnknown]);
}
