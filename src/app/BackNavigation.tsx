import {useEffect, useEffectEvent, useState} from 'react';
import {BackHandler} from '../platform/BackHandler';
import {LeaveNote} from './LeaveNote';

const LEAVE_WITHIN_MS = 3000;

/**
 * Makes the back button of the phone and the browser go through the app's own pages. `goBack` returns whether there was
 * a page to go back to. If there was none, the next press leaves the app.
 */
export function BackNavigation({goBack}: {goBack: () => boolean}) {
  const [leavesNext, setLeavesNext] = useState(false);
  const goBackNow = useEffectEvent(goBack);

  useEffect(() => {
    const handleBack = () => {
      if (goBackNow()) return true;
      // No page has handled this press, so the next one goes to the browser.
      setLeavesNext(true);
      return false;
    };
    const listener = BackHandler.addEventListener('hardwareBackPress', handleBack, {isAskedLast: true});
    return () => listener.remove();
  }, []);

  useEffect(() => {
    if (!leavesNext) return;
    const timer = setTimeout(() => setLeavesNext(false), LEAVE_WITHIN_MS);
    return () => clearTimeout(timer);
  }, [leavesNext]);

  return leavesNext && <LeaveNote />;
}
