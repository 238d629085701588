import {useEffect} from 'react';

/** While `isOn` is true, the browser asks the member before she reloads, closes or leaves the page. */
export function useLeaveGuard(isOn: boolean) {
  useEffect(() => {
    if (!isOn) return;
    const ask = (event: BeforeUnloadEvent) => {
      event.preventDefault();
      // Chrome before version 119 asks only if this is set.
      event.returnValue = true;
    };
    window.addEventListener('beforeunload', ask);
    return () => window.removeEventListener('beforeunload', ask);
  }, [isOn]);
}
