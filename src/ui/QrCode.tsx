import {useMemo} from 'react';
import type {ViewStyle} from 'react-native';
import {Path, Rect, Svg} from 'react-native-svg';
import {encode} from 'uqr';
import {noAutoDark} from '../platform/noAutoDark';
import {imageAccessibility} from './imageAccessibility';

/** The white margin that scanners need, in squares of the code. */
const MARGIN = 4;

interface QrCodeProps {
  value: string;
  /** The length of a side, with the margin. Scanners read a larger code from further away. */
  size?: number;
  /** What the code is for, said by screen readers. */
  accessibilityLabel?: string;
}

/** A QR code for somebody else's scanner, black on white on every background and in every theme. */
export function QrCode({value, size = 240, accessibilityLabel}: QrCodeProps) {
  const {side, squares} = useMemo(() => drawingOf(value), [value]);
  return (
    <Svg
      {...imageAccessibility(accessibilityLabel)}
      width={size}
      height={size}
      viewBox={`0 0 ${side} ${side}`}
      style={drawing}
    >
      <Rect width={side} height={side} fill="white" />
      <Path d={squares} fill="black" />
    </Svg>
  );
}

const drawing: ViewStyle = {...noAutoDark, maxWidth: '100%', height: 'auto'};

/** Returns an empty code for a text that is too long: an exception would take down the whole page. */
function squaresOf(value: string): boolean[][] {
  try {
    return encode(value, {ecc: 'M', border: MARGIN}).data;
  } catch {
    return [[false]];
  }
}

/** Draws neighbouring squares as one box: between separate ones, thin light lines would show. */
function drawingOf(value: string) {
  const data = squaresOf(value);
  const boxes = data.flatMap((row, y) =>
    [
      ...row
        .map(dark => (dark ? '1' : '0'))
        .join('')
        .matchAll(/1+/g),
    ].map(({index, 0: {length}}) => `M${index} ${y}h${length}v1h-${length}z`),
  );
  return {side: data.length, squares: boxes.join('')};
}
