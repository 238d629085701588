import {useIsFocused} from '@react-navigation/native';
import {useEffect, useEffectEvent} from 'react';
import {BackHandler} from 'react-native';

/**
 * For pages with steps inside: while `isInside`, the phone's and the browser's back step goes one step back
 * within the page, also where the page is the first of its stack. `stepBack` is what the page's own back
 * button does too.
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
