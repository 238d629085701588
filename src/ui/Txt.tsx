import {type ColorValue, Text, type TextProps, type TextStyle} from 'react-native';
import {Spoken} from './Spoken';
import {color as colors, type} from './theme';

interface TxtProps extends TextProps {
  variant?: keyof typeof type;
  color?: ColorValue;
  align?: TextStyle['textAlign'];
}

/** React Native's `Text` with the app's fonts and colours. `variant` is one of the text styles in `theme.ts`. */
export function Txt({variant = 'body', color = colors.ink, align, style, ...text}: TxtProps) {
  return <Text {...text} style={[type[variant], {color}, align && {textAlign: align}, style]} />;
}

interface OnSurface extends TextProps {
  onInk?: boolean;
  color?: ColorValue | null;
}

/** The small upper-case line above a title. */
export function Eyebrow({onInk = false, color, style, ...text}: OnSurface) {
  const usual = onInk ? colors.mint : colors.brandDeep;
  return <Text {...text} style={[type.eyebrow, {color: color ?? usual}, style]} />;
}

const FIGURES = {xl: type.figureXL, l: type.figureL, m: type.figureM, s: type.figureS};

interface FigureProps extends OnSurface {
  size?: keyof typeof FIGURES;
  caption?: string;
}

/** A large number with a caption. With an `accessibilityLabel`, screen readers read that in place of both. */
export function Figure({
  size = 'l',
  onInk = false,
  color,
  caption,
  accessibilityLabel,
  style,
  ...text
}: FigureProps) {
  const usual = onInk ? colors.mint : colors.ink;
  return (
    <Spoken label={accessibilityLabel} style={{gap: 6}}>
      <Text {...text} style={[FIGURES[size], {color: color ?? usual}, style]} />
      {caption && <Text style={[type.chip, {color: onInk ? colors.onInk64 : colors.ink3}]}>{caption}</Text>}
    </Spoken>
  );
}
