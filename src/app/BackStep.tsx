import {useEffect, useEffectEvent, useState} from 'react';
import {BackHandler} from '../platform/BackHandler';
import {LeaveNote} from './LeaveNote';

const LEAVE_WITHIN_MS = 3000;

/**
 * The phone's and the browser's back step goes through the app's own pages. `goBack` tells whether there was one
 * to go back to. At their end the step leaves the app, but only when asked twice.
 */
export function BackStep({goBack}: {goBack: () => boolean}) {
  const [leavesNext, setLeavesNext] = useState(false);
  const stepBack = useEffectEvent(goBack);

  useEffect(() => {
    const backThroughPages = () => {
      if (stepBack()) return true;
      // Nobody has dealt with this step, so the next one is the browser's own.
      setLeavesNext(true);
      return false;
    };
    const listener = BackHandler.addEventListener('hardwareBackPress', backThroughPages, {asksLast: true});
    return () => listener.remove();
  }, []);

  useEffect(() => {
    if (!leavesNext) return;
    const timer = setTimeout(() => setLeavesNext(false), LEAVE_WITHIN_MS);
    return () => clearTimeout(timer);
  }, [leavesNext]);

  return leavesNext && <LeaveNote />;
}
