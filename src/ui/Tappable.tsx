import type {ReactNode} from 'react';
import {Pressable, type StyleProp, type ViewStyle} from 'react-native';
import {Spoken} from './Spoken';

interface TappableProps {
  children: ReactNode;
  /** Without it, screen readers read the children one by one. */
  accessibilityLabel?: string;
  accessibilityHint?: string;
  onPress?: () => void;
  disabled?: boolean;
  pressedOpacity: number;
  testID?: string;
  style: StyleProp<ViewStyle>;
}

/** A row or card. With `onPress` it is a button; without, screen readers read its label as plain text. */
export function Tappable({
  children,
  accessibilityLabel,
  accessibilityHint,
  onPress,
  disabled = false,
  pressedOpacity,
  testID,
  style,
}: TappableProps) {
  if (!onPress) {
    return (
      <Spoken label={accessibilityLabel} testID={testID} style={style}>
        {children}
      </Spoken>
    );
  }
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      accessibilityHint={accessibilityHint}
      accessibilityState={{disabled}}
      disabled={disabled}
      onPress={onPress}
      testID={testID}
      style={({pressed}) => [style, pressed && {opacity: pressedOpacity}]}
    >
      {children}
    </Pressable>
  );
}
