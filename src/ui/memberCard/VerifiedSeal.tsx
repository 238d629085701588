import {useId} from 'react';
import {Circle, Defs, Path, RadialGradient, Stop, Svg} from 'react-native-svg';
import {color} from '../theme';

interface VerifiedSealProps {
  accent?: string;
  size?: number;
}

/** The gold seal of a member whose identity is verified. The card around it says so in words. */
export function VerifiedSeal({accent = color.orgAccent, size = 52}: VerifiedSealProps) {
  const shine = useId();
  return (
    <Svg aria-hidden width={size} height={size} viewBox="0 0 52 52" style={{flexShrink: 0}}>
      <Defs>
        <RadialGradient id={shine} cx="0.35" cy="0.3" r="0.75" fx="0.35" fy="0.3">
          <Stop offset="0" stopColor={color.sealLight} />
          <Stop offset="0.6" stopColor={accent} />
          <Stop offset="1" stopColor={color.sealRim} />
        </RadialGradient>
      </Defs>
      <Circle cx={26} cy={26} r={26} fill={`url(#${shine})`} />
      <Path
        d="M15 27l6.5 6.5L37 19"
        fill="none"
        stroke={color.ink}
        strokeWidth={4}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
    </Svg>
  );
}
