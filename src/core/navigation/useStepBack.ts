import {useIsFocused} from '@react-navigation/native';
import {useEffect, useEffectEvent} from 'react';
import {BackHandler} from 'react-native';

/**
 * For pages with steps inside: while `isInside`, the back button of the phone or browser calls `stepBack`, as the
 * page's own back button does. Otherwise it would leave the page, or the app.
 */
export function useStepBack(isInside: boolean, stepBack: () => void) {
  const isFocused = useIsFocused();
  const goBack = useEffectEvent(stepBack);
  useEffect(() => {
    if (!isInside || !isFocused) return;
    const listener = BackHandler.addEventListener('hardwareBackPress', () => {
      goBack();
      return true;
    });
    return () => listener.remove();
  }, [isInside, isFocused]);
}
