import {type StyleProp, StyleSheet, Text, View, type ViewStyle} from 'react-native';
import {Circle, Svg} from 'react-native-svg';
import {useT} from '../../i18n';
import {fractionOf, progressAccessibility} from '../progress';
import {color, size as sizes, type} from '../theme';

interface AutoRingProps {
  /** How ready the capture is, from 0 to 1. */
  progress: number;
  /** A single digit is shown and read as a countdown. */
  label?: string;
  /** The line below the ring. Null or an empty text leaves it out. */
  caption?: string | null;
  size?: number;
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
}

/** Shows how soon the camera takes the photo by itself. */
export function AutoRing({
  progress,
  label,
  caption,
  size = sizes.autoRing,
  accessibilityLabel,
  style,
}: AutoRingProps) {
  const {t} = useT();
  const ready = fractionOf(progress);
  const isCountdown = /^[0-9]$/.test(label ?? '');
  const spoken = isCountdown
    ? t('nav.kit.autoIn', {n: label})
    : t('nav.kit.autoPct', {pct: Math.round(ready * 100)});
  const line = caption === undefined ? t('nav.kit.autoCaption') : caption;

  const scale = size / 82;
  const centre = {cx: size / 2, cy: size / 2};
  const ring = {...centre, r: 34 * scale, strokeWidth: 6 * scale, fill: 'none'};
  const length = 2 * Math.PI * ring.r;
  return (
    <View style={[styles.column, style]}>
      <View
        {...progressAccessibility(ready)}
        accessibilityLabel={accessibilityLabel ?? spoken}
        style={[styles.ring, {width: size, height: size}]}
      >
        <Svg aria-hidden width={size} height={size} style={StyleSheet.absoluteFill}>
          <Circle {...ring} stroke={color.onInkUnfilled} />
          {ready > 0 && (
            <Circle
              {...ring}
              stroke={color.brand}
              strokeLinecap="round"
              strokeDasharray={`${(ready * length).toFixed(1)} ${length.toFixed(1)}`}
              transform={`rotate(-90 ${centre.cx} ${centre.cy})`}
            />
          )}
          <Circle {...centre} r={25 * scale} fill={color.brandHalo} />
        </Svg>
        <Text style={isCountdown ? styles.digit : styles.label}>{label ?? t('nav.kit.auto')}</Text>
      </View>
      {line ? <Text style={styles.caption}>{line}</Text> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  column: {alignItems: 'center', gap: 8},
  ring: {alignItems: 'center', justifyContent: 'center'},
  digit: {...type.liveChip, fontSize: 22, lineHeight: 26, letterSpacing: 0, color: color.mint},
  label: {...type.liveChip, fontSize: 13, lineHeight: 16, letterSpacing: 1, color: color.mint},
  caption: {...type.bodyS, fontSize: 14.5, color: color.onInk74, textAlign: 'center'},
});
