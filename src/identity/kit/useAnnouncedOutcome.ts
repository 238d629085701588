import {useContext, useEffect, useEffectEvent, useRef} from 'react';
import {AccessibilityInfo} from 'react-native';
import {InFrontContext} from '../../ui';

/**
 * Announces a verification's outcome when it changes while its page is in front. The first outcome isn't announced: a
 * screen reader reads it with the page. `title` is empty before a decision, and null while the outcome isn't known.
 */
export function useAnnouncedOutcome(title: string | null, line = '') {
  const isInFront = useContext(InFrontContext);
  const known = useRef(title);
  const announce = useEffectEvent(() => AccessibilityInfo.announceForAccessibility(`${title}. ${line}`));
  useEffect(() => {
    const isNews = known.current !== null && title !== known.current;
    if (title && isNews && isInFront) announce();
    known.current = title;
  }, [title, isInFront]);
}
