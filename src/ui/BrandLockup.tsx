import {Path, Svg} from 'react-native-svg';
import {BRAND_LOCKUP} from './brandArtwork';
import {imageAccessibility} from './imageAccessibility';
import {color} from './theme';

interface BrandLockupProps {
  height?: number;
  /** Colour of the wordmark. */
  word?: string;
  /** Colour of the shield. */
  shield?: string;
  /** Empty where the name is also written beside the logo, so that screen readers don't read it twice. */
  accessibilityLabel?: string;
}

/** The product's shield and name on one line. */
export function BrandLockup({
  height = 24,
  word = color.white,
  shield = color.brand,
  accessibilityLabel = 'Quillmere',
}: BrandLockupProps) {
  return (
    <Svg
      {...imageAccessibility(accessibilityLabel)}
      width={Math.round(height * BRAND_LOCKUP.aspect)}
      height={height}
      viewBox={BRAND_LOCKUP.viewBox}
    >
      <Path d={BRAND_LOCKUP.shield} fill={shield} />
      {BRAND_LOCKUP.letters.map(({x, y, d}) => (
        <Path key={x} d={d} fill={word} transform={`translate(${x} ${y})`} />
      ))}
    </Svg>
  );
}
