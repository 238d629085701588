import {useFocusEffect} from '@react-navigation/native';
import {useCallback, useEffectEvent} from 'react';
import {AppState} from 'react-native';
import {backoffDelay} from '../../platform/backoff';
import {isFinalRefusal} from '../api/finalRefusal';

interface Pace {
  firstMs: number;
  /** The longest pause. Each pause is varied at random by up to a fifth. */
  maxMs: number;
}

/** While `shouldRetry`, calls `ask` again and again, with growing pauses, as long as the screen is in view. */
export function useRetryWhile(shouldRetry: boolean, ask: () => unknown, {firstMs, maxMs}: Pace) {
  const askNow = useEffectEvent(ask);
  useFocusEffect(
    useCallback(() => {
      if (!shouldRetry) return;
      let timer: ReturnType<typeof setTimeout>;
      let isStopped = false;
      const askLater = (times: number) => {
        const askAndRepeat = async () => {
          if (AppState.currentState === 'active') await askNow();
          if (!isStopped) askLater(times + 1);
        };
        timer = setTimeout(askAndRepeat, backoffDelay(times, firstMs, maxMs));
      };
      askLater(1);
      return () => {
        isStopped = true;
        clearTimeout(timer);
      };
    }, [shouldRetry, firstMs, maxMs]),
  );
}

/** The pace for data that couldn't be loaded. */
export const RETRY_PACE: Pace = {firstMs: 22_000, maxMs: 300_000};

/** Reloads a page that couldn't load, unless the server has refused it for good. */
export const useRetryOnError = (error: unknown, load: () => unknown) =>
  useRetryWhile(error !== null && !isFinalRefusal(error), load, RETRY_PACE);
