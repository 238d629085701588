import {type DimensionValue, type StyleProp, StyleSheet, View, type ViewStyle} from 'react-native';
import {useT} from '../i18n';
import {blockSurface} from './StateBlock';
import {color} from './theme';

interface SkeletonProps {
  width?: DimensionValue;
  height?: number;
  radius?: number;
  onInk?: boolean;
  /** Without it, screen readers skip the bar. */
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
}

/** A pulsing bar in the place of a text that is still loading. */
export function Skeleton({
  width = '100%',
  height = 14,
  radius: borderRadius = 6,
  onInk = false,
  accessibilityLabel,
  style,
}: SkeletonProps) {
  const spoken = accessibilityLabel
    ? ({accessible: true, accessibilityRole: 'progressbar', accessibilityLabel} as const)
    : {'aria-hidden': true};
  const backgroundColor = onInk ? color.onInkTrack : color.track;
  return (
    <View
      {...spoken}
      {...SHAPE}
      style={[{width, height, borderRadius, backgroundColor}, styles.pulsing, style]}
    />
  );
}

/** `kit.css` stops the pulse if the member asked for less motion. */
const SHAPE = {dataSet: {shape: 'skeleton'}} as object;

// CSS animates the bars, so a screen full of them costs the app no time while it loads.
const styles = StyleSheet.create({
  pulsing: {
    opacity: 0.55,
    animationKeyframes: {from: {opacity: 0.55}, to: {opacity: 1}},
    animationDuration: '650ms',
    animationDirection: 'alternate',
    animationIterationCount: 'infinite',
    animationTimingFunction: 'ease-in-out',
  } as ViewStyle,
});

interface SkeletonCardProps {
  onInk?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** Shown while a card or a list loads. Screen readers read it as one element. */
export function SkeletonCard({onInk = false, style}: SkeletonCardProps) {
  const {t} = useT();
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel={t('nav.kit.loading')}
      style={[blockSurface(onInk), {alignItems: 'flex-start', padding: 16, gap: 10}, style]}
    >
      <Skeleton onInk={onInk} width="38%" height={11} />
      <Skeleton onInk={onInk} width="72%" height={18} />
      <Skeleton onInk={onInk} height={12} />
      <Skeleton onInk={onInk} width="86%" height={12} />
    </View>
  );
}
