import {useEffect} from 'react';
import {AccessibilityInfo} from 'react-native';

/**
 * Has the screen reader tell of something that has just appeared; a live region is only read for what changes in it
 * later. Null says nothing.
 */
export function useAnnounced(text: string | null): void {
  useEffect(() => {
    if (text) AccessibilityInfo.announceForAccessibility(text);
  }, [text]);
}
