import {Path, Svg} from 'react-native-svg';
import {GLYPHS} from './glyphs';
import {imageAccessibility} from './imageAccessibility';
import {color as colors} from './theme';

export type IconName = keyof typeof GLYPHS;
export const ICON_NAMES = Object.keys(GLYPHS) as IconName[];

export interface IconProps {
  name: IconName;
  size?: number;
  color?: string;
  /** In units of the 24 by 24 grid, so that lines grow with the icon. */
  strokeWidth?: number;
  /** Without it, screen readers skip the icon. Most icons are in a button or row that has a label already. */
  accessibilityLabel?: string;
  testID?: string;
}

export function Icon({
  name,
  size = 22,
  color = colors.ink,
  strokeWidth,
  accessibilityLabel,
  testID,
}: IconProps) {
  const [path, ownWidth = 2.1]: readonly [string, number?] = GLYPHS[name];
  return (
    <Svg
      {...imageAccessibility(accessibilityLabel)}
      testID={testID}
      style={{flexShrink: 0}}
      width={size}
      height={size}
      viewBox="0 0 24 24"
      fill="none"
      stroke={color}
      strokeWidth={strokeWidth ?? ownWidth}
      strokeLinecap="round"
      strokeLinejoin="round"
    >
      <Path d={path} />
    </Svg>
  );
}
