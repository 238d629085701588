import {useLayoutEffect, useRef} from 'react';
import type {TextInput} from 'react-native';

/**
 * For a field that grows with its text by `fieldSizing: 'content'`: it does so too where the browser doesn't know that
 * style, as on most iPhones.
 */
export function useGrowingField(text: string) {
  const field = useRef<TextInput>(null);
  useLayoutEffect(() => {
    const shown = field.current as unknown as HTMLTextAreaElement | null;
    if (!shown || CSS.supports('field-sizing', 'content')) return;
    // Measured without a height of its own, it can shrink as well.
    shown.style.height = '';
    shown.style.height = `${shown.scrollHeight + shown.offsetHeight - shown.clientHeight}px`;
  }, [text]);
  return field;
}
