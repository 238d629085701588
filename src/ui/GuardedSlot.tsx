import {type ReactNode, useLayoutEffect, useRef} from 'react';
import {type StyleProp, View, type ViewStyle} from 'react-native';
import {elementOf} from '../platform/elementOf';
import {letPressesThrough} from '../platform/letPressesThrough';

interface GuardedSlotProps {
  /** The current content's name: a new one means new content. Null or undefined if there is nothing to press. */
  contentKey?: string | null;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/**
 * Holds content that a response may replace. A tap already under way is meant for the old content, so the new one
 * ignores it.
 */
export function GuardedSlot({contentKey, style, children}: GuardedSlotProps) {
  const slot = useRef<View>(null);
  const previous = useRef(contentKey);
  useLayoutEffect(() => {
    if (previous.current && previous.current !== contentKey) letPressesThrough(elementOf(slot.current));
    previous.current = contentKey;
  }, [contentKey]);
  return (
    <View ref={slot} style={style}>
      {children}
    </View>
  );
}
