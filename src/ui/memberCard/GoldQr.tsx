import {useId, useMemo} from 'react';
import {View} from 'react-native';
import {Defs, LinearGradient, Path, Rect, Stop, Svg} from 'react-native-svg';
import {color} from '../theme';
import {qrModulesPath} from './goldPattern';

interface GoldQrProps {
  seed: string;
  size?: number;
}

/** The member card's gold plate. It looks like a QR code but can't be scanned. Each seed has its own pattern. */
export function GoldQr({seed, size = 76}: GoldQrProps) {
  const gold = useId();
  const modules = useMemo(() => qrModulesPath(seed), [seed]);
  return (
    <View
      aria-hidden
      style={{
        width: size,
        height: size,
        flexShrink: 0,
        borderRadius: 12,
        borderWidth: 1,
        borderColor: color.outlineSoft,
        overflow: 'hidden',
      }}
    >
      <Svg width="100%" height="100%" viewBox="-2 -2 25 25">
        <Defs>
          <LinearGradient id={gold} x1="0" y1="0" x2="1" y2="1">
            <Stop offset="0" stopColor={color.gold1} />
            <Stop offset="0.45" stopColor={color.gold2} />
            <Stop offset="1" stopColor={color.gold3} />
          </LinearGradient>
        </Defs>
        <Rect x={-2} y={-2} width={25} height={25} fill={`url(#${gold})`} />
        <Path d={modules} fill={color.goldModule} fillRule="evenodd" />
      </Svg>
    </View>
  );
}
