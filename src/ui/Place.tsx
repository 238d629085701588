import {type ReactNode, useLayoutEffect, useRef} from 'react';
import {type StyleProp, View, type ViewStyle} from 'react-native';
import {elementOf} from '../platform/elementOf';
import {letPressesBy} from '../platform/letPressesBy';

interface PlaceProps {
  /** The name of what stands here; none for nothing that could be pressed. */
  holds?: string | null;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Where an answer may put one thing instead of another. A finger on its way means the one before. */
export function Place({holds, style, children}: PlaceProps) {
  const place = useRef<View>(null);
  const before = useRef(holds);
  useLayoutEffect(() => {
    if (before.current && before.current !== holds) letPressesBy(elementOf(place.current));
    before.current = holds;
  }, [holds]);
  return (
    <View ref={place} style={style}>
      {children}
    </View>
  );
}
