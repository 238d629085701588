import {useEffect, useState} from 'react';
import {AccessibilityInfo} from 'react-native';

/** Returns whether the member asked for less motion. Until the phone has answered, nothing moves. */
export function useReducedMotion() {
  const [reduced, setReduced] = useState(true);
  useEffect(() => {
    let current = true;
    const take = (value: boolean) => current && setReduced(value);
    AccessibilityInfo.isReduceMotionEnabled().then(take, () => take(false));
    const subscription = AccessibilityInfo.addEventListener('reduceMotionChanged', take);
    return () => {
      current = false;
      subscription.remove();
    };
  }, []);
  return reduced;
}
