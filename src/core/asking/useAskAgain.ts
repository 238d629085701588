import {useFocusEffect} from '@react-navigation/native';
import {useCallback, useEffectEvent} from 'react';
import {AppState} from 'react-native';
import {growingDelay} from '../../platform/backoff';
import {isFinalRefusal} from '../api/finalRefusal';

interface Pace {
  firstMs: number;
  /** With what chance adds, a fifth more. */
  mostMs: number;
}

/** While something isn't known, a screen in view asks for it by itself: after a while, then ever less often. */
export function useAskAgain(isUnknown: boolean, ask: () => unknown, {firstMs, mostMs}: Pace) {
  const askNow = useEffectEvent(ask);
  useFocusEffect(
    useCallback(() => {
      if (!isUnknown) return;
      let timer: ReturnType<typeof setTimeout>;
      let isOver = false;
      const askLater = (times: number) => {
        const askThen = async () => {
          if (AppState.currentState === 'active') await askNow();
          if (!isOver) askLater(times + 1);
        };
        timer = setTimeout(askThen, growingDelay(times, firstMs, mostMs));
      };
      askLater(1);
      return () => {
        isOver = true;
        clearTimeout(timer);
      };
    }, [isUnknown, firstMs, mostMs]),
  );
}

/** For what couldn't be loaded. */
export const TRY_AGAIN: Pace = {firstMs: 22_000, mostMs: 300_000};

/** For a page that couldn't load, unless it was refused for good. */
export const useTryAgain = (error: unknown, load: () => unknown) =>
  useAskAgain(error !== null && !isFinalRefusal(error), load, TRY_AGAIN);
