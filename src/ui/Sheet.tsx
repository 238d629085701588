import type {ReactNode} from 'react';
import {type StyleProp, View, type ViewStyle} from 'react-native';
import {color, radius} from './theme';

/** The colours that a screen or a sheet may have. */
export const TONES = {fog: color.fog, ink: color.ink, white: color.white};
export type Tone = keyof typeof TONES;

export const sheetCorners: ViewStyle = {
  borderTopLeftRadius: radius.sheet,
  borderTopRightRadius: radius.sheet,
  overflow: 'hidden',
};

interface SheetProps {
  children?: ReactNode;
  tone?: Tone;
  style?: StyleProp<ViewStyle>;
}

/** A panel with rounded top corners that fills the room it is given. */
export function Sheet({children, tone = 'fog', style}: SheetProps) {
  return <View style={[{flex: 1, backgroundColor: TONES[tone]}, sheetCorners, style]}>{children}</View>;
}
