import {type StyleProp, StyleSheet, Text, View, type ViewStyle} from 'react-native';
import {Circle, Svg} from 'react-native-svg';
import {fractionOf, progressAccessibility} from './progress';
import {color as colors, font} from './theme';

interface ProgressRingProps {
  /** The fraction done, from 0 to 1. */
  value?: number | null;
  size?: number;
  stroke?: number;
  /** Shown in the middle in place of the percentage. */
  label?: string;
  onInk?: boolean;
  color?: string;
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
}

export function ProgressRing({
  value,
  size = 64,
  stroke = 6,
  label,
  onInk = true,
  color = onInk ? colors.mint : colors.brand,
  accessibilityLabel,
  style,
}: ProgressRingProps) {
  const done = fractionOf(value);
  const radius = (size - stroke) / 2;
  const length = 2 * Math.PI * radius;
  const ring = {cx: size / 2, cy: size / 2, r: radius, strokeWidth: stroke, fill: 'none'};
  const middle = {
    fontSize: Math.max(12, Math.round(size * 0.27)),
    lineHeight: Math.max(14, Math.round(size * 0.3)),
    color: onInk ? colors.white : colors.ink,
  };
  return (
    <View
      {...progressAccessibility(done)}
      accessibilityLabel={accessibilityLabel}
      style={[styles.box, {width: size, height: size}, style]}
    >
      <Svg aria-hidden width={size} height={size} style={StyleSheet.absoluteFill}>
        <Circle {...ring} stroke={onInk ? colors.onInkTrack : colors.track} />
        {/* At 0, the round ends of the line would still show a dot. */}
        {done > 0 && (
          <Circle
            {...ring}
            stroke={color}
            strokeLinecap="round"
            strokeDasharray={length}
            strokeDashoffset={length * (1 - done)}
            transform={`rotate(-90 ${ring.cx} ${ring.cy})`}
          />
        )}
      </Svg>
      <Text style={[styles.middle, middle]}>{label ?? `${Math.round(done * 100)}%`}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  box: {alignItems: 'center', justifyContent: 'center'},
  middle: {fontFamily: font.condensed, fontVariant: ['tabular-nums'], includeFontPadding: false},
});
