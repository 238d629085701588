import type {NavigationContainerRefWithCurrent} from '@react-navigation/native';
import {useEffect, useState} from 'react';
import {BackHandler} from '../platform/BackHandler';
import type {RootRoutes} from './routes';

const LEAVE_WITHIN_MS = 3000;

/**
 * The phone's and the browser's back step goes through the app's own stacks. At their end it leaves the
 * app, but only when asked twice. Gives whether the next step would leave.
 */
export function useBackStep(navigation: NavigationContainerRefWithCurrent<RootRoutes>) {
  const [leavesNext, setLeavesNext] = useState(false);

  useEffect(() => {
    const backThroughStacks = () => {
      if (navigation.isReady() && navigation.canGoBack()) {
        navigation.goBack();
        return true;
      }
      // Nobody has dealt with this step, so the next one is the browser's own.
      setLeavesNext(true);
      return false;
    };
    const listener = BackHandler.addEventListener('hardwareBackPress', backThroughStacks, {asksLast: true});
    return () => listener.remove();
  }, [navigation]);

  useEffect(() => {
    if (!leavesNext) return;
    const timer = setTimeout(() => setLeavesNext(false), LEAVE_WITHIN_MS);
    return () => clearTimeout(timer);
  }, [leavesNext]);

  return leavesNext;
}
