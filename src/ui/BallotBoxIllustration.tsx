import {Circle, G, Path, Rect, Svg} from 'react-native-svg';
import {color} from './theme';

/** A ballot paper going into its box; the hero of an open election shows it. */
export function BallotBoxIllustration({size = 132}: {size?: number}) {
  return (
    <Svg width={size} height={size} viewBox="0 0 132 132" fill="none">
      <Circle cx={66} cy={66} r={62} fill={color.white} fillOpacity={0.18} />
      <G transform="rotate(-8 66 50)">
        <Rect x={44} y={18} width={44} height={62} rx={5} fill={color.white} />
        <Path
          d="M55 41l8 8 15-16"
          stroke={color.brand}
          strokeWidth={6}
          strokeLinecap="round"
          strokeLinejoin="round"
        />
      </G>
      <Rect x={24} y={66} width={84} height={46} rx={8} fill={color.ink} />
      <Rect x={18} y={60} width={96} height={14} rx={7} fill={color.cameraInk} />
      <Circle cx={66} cy={93} r={9} fill={color.brand} />
    </Svg>
  );
}
