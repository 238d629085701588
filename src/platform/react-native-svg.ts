/**
 * What the app gets when it imports 'react-native-svg': the browser's own vector drawing, with attributes as in SVG.
 * The real package does the same here, but is so large that it would slow down the first visit.
 */
import type {SVGProps} from 'react';
import type {AccessibilityProps, StyleProp, ViewStyle} from 'react-native';
import {unstable_createElement as createElement} from 'react-native-web';

type ShapeProps = Omit<SVGProps<SVGElement>, 'style'> &
  Pick<AccessibilityProps, 'accessibilityRole' | 'accessibilityLabel'> & {
    style?: StyleProp<ViewStyle>;
    testID?: string;
  };

const shape = (tag: string) => (props: ShapeProps) => createElement(tag, {...props});

export const Svg = shape('svg');
export const G = shape('g');
export const Defs = shape('defs');
export const LinearGradient = shape('linearGradient');
export const RadialGradient = shape('radialGradient');
export const Stop = shape('stop');
export const Path = shape('path');
export const Line = shape('line');
export const Rect = shape('rect');
export const Circle = shape('circle');
export const Ellipse = shape('ellipse');
