import {useEffect} from 'react';
import {AccessibilityInfo} from 'react-native';

/**
 * Makes screen readers read a text that has just appeared. A live region wouldn't: they read only its later changes.
 * Null announces nothing.
 */
export function useAnnounced(text: string | null): void {
  useEffect(() => {
    if (text) AccessibilityInfo.announceForAccessibility(text);
  }, [text]);
}
