import {StyleSheet} from 'react-native';
import {Circle, Line, Path, Svg} from 'react-native-svg';
import {color} from '../../ui';
import {onCircle} from '../guide/ring';
import {angleOf, countFilled, RING_TICKS, TICKS_NEEDED, type TickRing} from './tickRing';

interface DotGuideProps {
  ring: TickRing;
  /** The size of the preview. The ring is in its middle. */
  width: number;
  height: number;
  /** The radius of the window that shows the face. */
  radius: number;
}

/** How far outside the window each tick ends. */
const OUTER_END = 32;
const QUARTER = RING_TICKS / 4;

/** Returns how a tick looks. `inner` is how far outside the window the tick begins. */
function tickLook(isFilled: boolean, isQuarter: boolean) {
  if (isFilled) {
    return {inner: isQuarter ? 2 : 6, stroke: color.brand, strokeWidth: isQuarter ? 3.5 : 2.5, opacity: 1};
  }
  const stroke = color.onInkUnfilled;
  return {inner: isQuarter ? 18 : 22, stroke, strokeWidth: isQuarter ? 1.5 : 1, opacity: 0.6};
}

/** A dark veil with a window for the face, the ticks around it, and the dot to follow. */
export function DotGuide({ring, width, height, radius}: DotGuideProps) {
  const [cx, cy] = [width / 2, height / 2];
  const at = (r: number, tick: number) => onCircle(cx, cy, r, angleOf(tick) - 90);
  const hole = `M ${cx - radius} ${cy} a ${radius} ${radius} 0 1 0 ${2 * radius} 0 a ${radius} ${radius} 0 1 0 ${-2 * radius} 0 Z`;
  const [dotX, dotY] = at(radius + 16, ring.target);
  return (
    <Svg aria-hidden width={width} height={height} style={StyleSheet.absoluteFill}>
      <Path d={`M 0 0 H ${width} V ${height} H 0 Z ${hole}`} fill={color.cameraVeil} fillRule="evenodd" />
      <Circle cx={cx} cy={cy} r={radius} fill="none" stroke={color.white} strokeWidth={2.5} />
      {ring.filled.map((isFilled, tick) => {
        const {inner, ...look} = tickLook(isFilled, tick % QUARTER === 0);
        const [x1, y1] = at(radius + inner, tick);
        const [x2, y2] = at(radius + OUTER_END, tick);
        return <Line key={angleOf(tick)} {...{x1, y1, x2, y2}} {...look} strokeLinecap="round" />;
      })}
      {countFilled(ring) < TICKS_NEEDED && (
        <>
          <Circle cx={dotX} cy={dotY} r={15} fill={color.mintOnInk} />
          <Circle cx={dotX} cy={dotY} r={8} fill={color.mint} />
        </>
      )}
    </Svg>
  );
}
