import {NavigationContext} from '@react-navigation/native';
import {useCallback, useContext, useSyncExternalStore} from 'react';

/**
 * Returns whether the member sees this screen now: it's in front and the app isn't hidden. Changes cause a re-render.
 */
export function useIsScreenVisible(): boolean {
  const navigation = useContext(NavigationContext);
  const subscribe = useCallback(
    (onChange: () => void) => {
      const removers = [
        navigation?.addListener('focus', onChange),
        navigation?.addListener('blur', onChange),
      ];
      document.addEventListener('visibilitychange', onChange);
      return () => {
        for (const remove of removers) remove?.();
        document.removeEventListener('visibilitychange', onChange);
      };
    },
    [navigation],
  );
  return useSyncExternalStore(
    subscribe,
    () => document.visibilityState === 'visible' && (navigation?.isFocused() ?? true),
  );
}
