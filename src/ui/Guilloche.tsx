import {StyleSheet, View} from 'react-native';
import {Ellipse, Svg} from 'react-native-svg';
import {color} from './theme';
import {useMeasuredSize} from './useMeasuredSize';

interface GuillocheProps {
  /** As fractions of the box that the rosette decorates. */
  center?: {x: number; y: number};
  rx?: number;
  ry?: number;
  count?: number;
  stroke?: string;
}

/**
 * The rosette of thin ellipses behind the content of large cards and camera bars. It fills its parent, which must have
 * it as its first child, and clip it if the parent's corners are round.
 */
export function Guilloche({
  center = {x: 0.82, y: 0.26},
  rx = 170,
  ry = 44,
  count = 12,
  stroke = color.guilloche,
}: GuillocheProps) {
  const {width, height, onLayout} = useMeasuredSize();
  return (
    <View aria-hidden pointerEvents="none" style={StyleSheet.absoluteFill} onLayout={onLayout}>
      {width > 0 && (
        <Svg width={width} height={height} fill="none" stroke={stroke}>
          <Rosette x={width * center.x} y={height * center.y} rx={rx} ry={ry} count={count} />
        </Svg>
      )}
    </View>
  );
}

interface RosetteProps {
  x: number;
  y: number;
  rx: number;
  ry: number;
  count: number;
}

/** Only the ellipses, for use in another SVG. */
export function Rosette({x, y, rx, ry, count}: RosetteProps) {
  const turns = Array.from({length: count}, (_, index) => (index * 180) / count);
  return turns.map(turn => (
    <Ellipse key={turn} cx={x} cy={y} rx={rx} ry={ry} transform={`rotate(${turn} ${x} ${y})`} />
  ));
}
