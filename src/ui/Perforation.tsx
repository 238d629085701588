import {type StyleProp, View, type ViewStyle} from 'react-native';
import {Circle, Line, Svg} from 'react-native-svg';
import {color} from './theme';
import {useMeasuredSize} from './useMeasuredSize';

const PITCH = 16;
const HOLE = 4.5;
const NOTCH = 9;

const GROUNDS: Record<string, string> = {fog: color.fog, white: color.white, ink: color.ink};
const colorOf = (ground: string) => GROUNDS[ground] ?? ground;

/** Returns where the holes' centres are in a strip: as many whole holes as fit, centred between the insets. */
export function holeCentres(width: number, inset = 0) {
  const usable = Math.max(0, width - 2 * inset);
  const count = Math.floor(usable / PITCH);
  const first = inset + (usable - count * PITCH) / 2 + PITCH / 2;
  return Array.from({length: count}, (_, index) => first + index * PITCH);
}

interface PerforationProps {
  /**
   * The colour behind the ticket, by name or as a value. Holes are painted, not cut: in any other colour they show as
   * dots.
   */
  hole?: string;
  /** The colour of the paper. */
  background?: string;
  /** At the top or bottom edge of a ticket half of each hole shows. */
  edge?: 'row' | 'top' | 'bottom';
  inset?: number;
  /** Half circles at both ends of a row. */
  notches?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** A strip of perforation holes. */
export function Perforation({
  hole = 'fog',
  background = 'transparent',
  edge = 'row',
  inset = 0,
  notches = false,
  style,
}: PerforationProps) {
  const {width, onLayout} = useMeasuredSize();
  const hasNotches = notches && edge === 'row';
  const height = edge === 'row' ? (hasNotches ? 18 : 14) : 7;
  const y = {row: height / 2, top: 0, bottom: height}[edge];
  const ends = hasNotches ? [0, width] : [];
  return (
    <View
      aria-hidden
      pointerEvents="none"
      onLayout={onLayout}
      style={[{height, backgroundColor: background, overflow: 'hidden'}, style]}
    >
      {width > 0 && (
        <Svg width={width} height={height} fill={colorOf(hole)}>
          {holeCentres(width, inset).map(x => (
            <Circle key={x} cx={x} cy={y} r={HOLE} />
          ))}
          {ends.map(x => (
            <Circle key={`notch ${x}`} cx={x} cy={y} r={NOTCH} />
          ))}
        </Svg>
      )}
    </View>
  );
}

interface TearLineProps {
  /** The colour behind the ticket. */
  backdrop?: string;
  paper?: string;
}

/** A dashed line to tear along, with a notch at each end. */
export function TearLine({backdrop = color.ink, paper = color.white}: TearLineProps) {
  const {width, onLayout} = useMeasuredSize();
  return (
    <View aria-hidden onLayout={onLayout} style={{height: 18, backgroundColor: paper, overflow: 'hidden'}}>
      {width > 0 && (
        <Svg width={width} height={18} fill={colorOf(backdrop)}>
          <Circle cx={0} cy={9} r={NOTCH} />
          <Circle cx={width} cy={9} r={NOTCH} />
          <Line
            x1={16}
            y1={9}
            x2={width - 16}
            y2={9}
            stroke={color.lineStrong}
            strokeWidth={2}
            strokeDasharray="6 5"
          />
        </Svg>
      )}
    </View>
  );
}
