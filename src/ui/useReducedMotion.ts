import {useEffect, useState} from 'react';
import {AccessibilityInfo} from 'react-native';

/** Returns whether the member asked for less motion. Until the phone has answered, nothing moves. */
export function useReducedMotion() {
  const [reduced, setReduced] = useState(true);
  useEffect(() => {
    let isMounted = true;
    const update = (value: boolean) => isMounted && setReduced(value);
    AccessibilityInfo.isReduceMotionEnabled().then(update, () => update(false));
    const subscription = AccessibilityInfo.addEventListener('reduceMotionChanged', update);
    return () => {
      isMounted = false;
      subscription.remove();
    };
  }, []);
  return reduced;
}
