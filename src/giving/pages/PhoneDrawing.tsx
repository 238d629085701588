import {Circle, Path, Rect, Svg} from 'react-native-svg';
import {color} from '../../ui';

/** A payment prompt on a phone. */
export const PhoneDrawing = () => (
  <Svg aria-hidden width={240} height={250} viewBox="0 0 240 250">
    <Circle cx={120} cy={125} r={120} fill={color.brand} opacity={0.1} />
    <Circle cx={120} cy={125} r={92} fill={color.brand} opacity={0.14} />
    <Rect x={72} y={36} width={96} height={180} rx={18} fill={color.ink} />
    <Rect x={79} y={48} width={82} height={156} rx={10} fill={color.white} />
    <Rect x={88} y={60} width={44} height={10} rx={5} fill={color.brand} />
    <Rect x={88} y={80} width={64} height={6} rx={3} fill={color.track} />
    <Rect x={88} y={92} width={48} height={6} rx={3} fill={color.track} />
    <Rect x={88} y={112} width={64} height={30} rx={8} fill={color.fog2} />
    {[102, 114, 126, 138].map(x => (
      <Circle key={x} cx={x} cy={127} r={3.5} fill={color.ink} />
    ))}
    <Rect x={88} y={164} width={64} height={24} rx={12} fill={color.brand} />
    <Circle cx={176} cy={52} r={24} fill={color.orgAccent} />
    <Path
      d="M166 52h20M178 44l8 8-8 8"
      fill="none"
      stroke={color.ink}
      strokeWidth={3.4}
      strokeLinecap="round"
    />
  </Svg>
);
