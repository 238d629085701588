import {useFocusEffect} from '@react-navigation/native';
import {useCallback, useRef} from 'react';
import {AppState} from 'react-native';

export const POLL_MS = 20_000;

/**
 * Keeps a screen current while it is in front: `onFocus` each time it comes there, `onTick` every 20 seconds and
 * at each return to the app.
 */
export function useFocusPolling(onFocus: () => unknown, onTick: () => unknown) {
  const latest = useRef({onFocus, onTick});
  latest.current = {onFocus, onTick};
  useFocusEffect(
    useCallback(() => {
      void latest.current.onFocus();
      const timer = setInterval(() => {
        if (AppState.currentState === 'active') void latest.current.onTick();
      }, POLL_MS);
      const listener = AppState.addEventListener('change', state => {
        if (state === 'active') void latest.current.onTick();
      });
      return () => {
        clearInterval(timer);
        listener.remove();
      };
    }, []),
  );
}
