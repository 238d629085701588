import {useContext, useEffect, useEffectEvent, useRef} from 'react';
import {AccessibilityInfo} from 'react-native';
import {InFrontContext} from '../../ui';

/**
 * Has the screen reader tell what has become of a verification when it changes on the page before the member. What the
 * page opened with is read there. No title says that nothing has been decided, null that nobody knows yet.
 */
export function useOutcomeHeard(title: string | null, line = '') {
  const isInFront = useContext(InFrontContext);
  const known = useRef(title);
  const tell = useEffectEvent(() => AccessibilityInfo.announceForAccessibility(`${title}. ${line}`));
  useEffect(() => {
    const isNews = known.current !== null && title !== known.current;
    if (title && isNews && isInFront) tell();
    known.current = title;
  }, [title, isInFront]);
}
