import {type StyleProp, View, type ViewStyle} from 'react-native';
import {Path, Svg} from 'react-native-svg';
import {Icon, type IconName} from './Icon';
import {color, radius as radii, size as sizes} from './theme';
import {TILE_GLYPHS, TILE_TONES, type TileGlyph, type TileTone} from './tileLooks';

export interface BadgeContent {
  /** Shown instead of the icon if both are given. */
  glyph?: TileGlyph;
  icon?: IconName;
  tone?: TileTone;
}

interface IconBadgeProps extends BadgeContent {
  size?: number;
  radius?: number;
  iconColor?: string;
  style?: StyleProp<ViewStyle>;
}

/** A tinted square with a drawing. Screen readers skip it, because the words beside it say the same. */
export function IconBadge({
  glyph,
  icon,
  tone,
  size = sizes.tileIcon,
  radius,
  iconColor,
  style,
}: IconBadgeProps) {
  const scale = size / sizes.tileIcon;
  const look = TILE_TONES[tone ?? (glyph ? TILE_GLYPHS[glyph].tone : 'green')];
  const badge: ViewStyle = {
    width: size,
    height: size,
    borderRadius: radius ?? Math.round(radii.tileL * scale),
    backgroundColor: look.tint,
    alignItems: 'center',
    justifyContent: 'center',
  };
  return (
    <View aria-hidden style={[badge, style]}>
      {glyph ? (
        <Svg
          width={Math.round(sizes.tileGlyph * scale)}
          height={Math.round(sizes.tileGlyph * scale)}
          viewBox="0 0 32 32"
        >
          <Path d={TILE_GLYPHS[glyph].fill} fill={look.accent} />
          <Path
            d={TILE_GLYPHS[glyph].line}
            fill="none"
            stroke={tone === 'ink' ? color.white : color.ink}
            strokeWidth={2.2}
            strokeLinecap="round"
            strokeLinejoin="round"
          />
        </Svg>
      ) : (
        icon && <Icon name={icon} size={Math.round(26 * scale)} color={iconColor ?? look.stroke} />
      )}
    </View>
  );
}
