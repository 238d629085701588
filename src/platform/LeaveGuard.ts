import {useEffect} from 'react';

/** While it's on, the browser asks before the page is loaded again, closed or left for another one. */
export function useLeaveGuard(isOn: boolean) {
  useEffect(() => {
    if (!isOn) return;
    const ask = (event: BeforeUnloadEvent) => {
      event.preventDefault();
      // The older way, which Chrome went by until version 119.
      event.returnValue = true;
    };
    window.addEventListener('beforeunload', ask);
    return () => window.removeEventListener('beforeunload', ask);
  }, [isOn]);
}
