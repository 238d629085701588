import {type StyleProp, View, type ViewStyle} from 'react-native';
import {fractionOf, progressAccessibility} from './progress';
import {color} from './theme';

interface ProgressBarProps {
  /** The fraction done, from 0 to 1. */
  value?: number | null;
  height?: number;
  color?: string;
  onInk?: boolean;
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
}

export function ProgressBar({
  value,
  height = 8,
  onInk = false,
  color: fill = onInk ? color.mint : color.brand,
  accessibilityLabel,
  style,
}: ProgressBarProps) {
  const done = fractionOf(value);
  const borderRadius = height / 2;
  const track = {height, borderRadius, backgroundColor: onInk ? color.onInkTrack : color.track};
  return (
    <View
      {...progressAccessibility(done)}
      accessibilityLabel={accessibilityLabel}
      style={[track, {overflow: 'hidden'}, style]}
    >
      <View style={{height, borderRadius, backgroundColor: fill, width: `${done * 100}%`}} />
    </View>
  );
}
