import {useLayoutEffect, useRef} from 'react';
import type {TextInput} from 'react-native';

/**
 * Returns a ref for a field that grows with its text by the style `fieldSizing: 'content'`. The ref makes it grow where
 * the browser doesn't know that style, as on most iPhones.
 */
export function useGrowingField(text: string) {
  const field = useRef<TextInput>(null);
  useLayoutEffect(() => {
    const shown = field.current as unknown as HTMLTextAreaElement | null;
    if (!shown || CSS.supports('field-sizing', 'content')) return;
    // With its last height, the field would never be measured as lower, and couldn't shrink.
    shown.style.height = '';
    shown.style.height = `${shown.scrollHeight + shown.offsetHeight - shown.clientHeight}px`;
  }, [text]);
  return field;
}
