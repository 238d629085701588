import {useId, useMemo} from 'react';
import {StyleSheet} from 'react-native';
import {Circle, Defs, G, LinearGradient, Path, Rect, Stop, Svg} from 'react-native-svg';
import {Rosette} from '../Guilloche';
import {color} from '../theme';

export const CARD_SIZE = {width: 358, height: 226};

/** Nine waves across the lower half of the card. */
function wavesPath() {
  const xs = Array.from({length: 39}, (_, index) => index * 10 - 10);
  const waves = Array.from({length: 9}, (_, line) =>
    xs.map(x => `${x} ${(150 + 9 * line + 7 * Math.sin((x + 14 * line) / 26)).toFixed(1)}`),
  );
  return waves.map(points => `M${points.join('L')}`).join('');
}

/** The green background of the card with its fine lines. It fills the card, whatever the card's shape. */
export function CardArtwork({accent}: {accent?: string | null}) {
  const green = useId();
  const waves = useMemo(wavesPath, []);
  return (
    <Svg
      aria-hidden
      width="100%"
      height="100%"
      viewBox={`0 0 ${CARD_SIZE.width} ${CARD_SIZE.height}`}
      preserveAspectRatio="xMidYMid slice"
      style={StyleSheet.absoluteFill}
    >
      <Defs>
        <LinearGradient id={green} x1="0" y1="0" x2="1" y2="1">
          <Stop offset="0" stopColor={color.brand} />
          <Stop offset="1" stopColor={color.brandCardDeep} />
        </LinearGradient>
      </Defs>
      <Rect {...CARD_SIZE} fill={`url(#${green})`} />
      <G fill="none">
        <G stroke={color.cardRosette}>
          <Rosette x={310} y={96} rx={132} ry={34} count={18} />
        </G>
        <G stroke={color.cardRosette}>
          <Rosette x={40} y={214} rx={70} ry={18} count={12} />
        </G>
        <Path d={waves} stroke={color.cardWaves} />
      </G>
      {accent ? <Circle cx={330} cy={-10} r={70} fill={accent} opacity={0.95} /> : null}
    </Svg>
  );
}
