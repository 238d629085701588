import {useWindowDimensions, View} from 'react-native';
import {Path, Rect, Svg} from 'react-native-svg';
import {useT} from '../../i18n';
import {color} from '../../ui';
import {imageAccessibility} from '../../ui/imageAccessibility';
import '../texts/chip';

const ARCS = ['M236 84a26 26 0 0 1 0 38', 'M250 70a46 46 0 0 1 0 66', 'M264 56a66 66 0 0 1 0 94'];

interface ChipIllustrationProps {
  success: boolean;
  failed: boolean;
}

/** A drawing of a card held flat against the back of a phone. */
export function ChipIllustration({success, failed}: ChipIllustrationProps) {
  const {t} = useT();
  // Smaller on a short phone, where the instructions need the room.
  const height = Math.min(220, useWindowDimensions().height * 0.26);
  const signal = failed ? color.signal : color.brand;
  return (
    <View {...imageAccessibility(t('kyc.nfc.illustration'))} style={{height, alignSelf: 'stretch'}}>
      <Svg width="100%" height="100%" viewBox="0 0 320 206" fill="none">
        <Rect
          x={102}
          y={4}
          width={104}
          height={198}
          rx={18}
          fill={color.inkRaised}
          stroke={color.onInkBorder}
          strokeWidth={2}
        />
        <Rect
          x={114}
          y={16}
          width={30}
          height={30}
          rx={9}
          fill={color.ink}
          stroke={color.onInkLine}
          strokeWidth={2}
        />
        <Rect
          x={76}
          y={64}
          width={152}
          height={96}
          rx={11}
          fill={color.mintSoft}
          stroke={signal}
          strokeWidth={3}
        />
        <Rect x={90} y={80} width={34} height={42} rx={5} fill={color.mintMid} />
        <Rect x={190} y={82} width={24} height={20} rx={4} fill={color.gold2} />
        <Path
          d="M136 86h40M136 98h30M90 136h124M90 146h124"
          stroke={color.brandDeep}
          strokeOpacity={0.5}
          strokeWidth={4}
          strokeLinecap="round"
        />
        {ARCS.map((arc, index) => (
          <Path
            key={arc}
            d={arc}
            stroke={signal}
            strokeOpacity={index === 2 && !success ? 0.55 : 1}
            strokeWidth={5}
            strokeLinecap="round"
          />
        ))}
      </Svg>
    </View>
  );
}
