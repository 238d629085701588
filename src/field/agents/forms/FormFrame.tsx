import {useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {Path, Svg} from 'react-native-svg';
import {color, LiveChip} from '../../../ui';

/** Height to width of A4 paper. */
const A4_RATIO = Math.SQRT2;
const CORNER_LENGTH = 44;
/**
 * Lower views, such as on phones in landscape, have no label above the frame. With it, the form would be so small in the
 * photo that the app finds no text there.
 */
const MIN_HEIGHT_FOR_LABEL = 400;

/** Returns the largest sheet of paper that fits a view. */
export function frameIn(width: number, height: number) {
  const {above, below} = height < MIN_HEIGHT_FOR_LABEL ? {above: 12, below: 12} : {above: 52, below: 32};
  const maxHeight = Math.max(0, height - above - below);
  const maxWidth = Math.max(0, width - 44);
  const frameWidth = Math.min(maxHeight / A4_RATIO, maxWidth);
  const frameHeight = frameWidth === maxWidth ? maxWidth * A4_RATIO : maxHeight;
  return {
    left: (width - frameWidth) / 2,
    top: (height - frameHeight + above - below) / 2,
    width: frameWidth,
    height: frameHeight,
  };
}

/** Draws a frame over the preview to show where the form belongs. Touches pass through it. */
export function FormFrame({label}: {label: string}) {
  const [size, setSize] = useState({width: 0, height: 0});
  const {left, top, width, height} = frameIn(size.width, size.height);
  const [right, bottom] = [left + width, top + height];
  const hole = `M${left} ${top}H${right}V${bottom}H${left}Z`;
  const corners = [
    `M${left} ${top + CORNER_LENGTH}V${top}H${left + CORNER_LENGTH}`,
    `M${right - CORNER_LENGTH} ${top}H${right}V${top + CORNER_LENGTH}`,
    `M${right} ${bottom - CORNER_LENGTH}V${bottom}H${right - CORNER_LENGTH}`,
    `M${left + CORNER_LENGTH} ${bottom}H${left}V${bottom - CORNER_LENGTH}`,
  ];
  return (
    <View
      pointerEvents="none"
      style={StyleSheet.absoluteFill}
      onLayout={({nativeEvent}) => setSize(nativeEvent.layout)}
    >
      {size.width > 0 && (
        <>
          <Svg width={size.width} height={size.height}>
            <Path
              d={`M0 0H${size.width}V${size.height}H0Z ${hole}`}
              fillRule="evenodd"
              fill={color.cameraDim}
            />
            <Path
              d={corners.join(' ')}
              fill="none"
              stroke={color.white}
              strokeWidth={5}
              strokeLinecap="round"
            />
          </Svg>
          {size.height >= MIN_HEIGHT_FOR_LABEL && (
            <View style={[styles.label, {top: Math.max(4, top - 34)}]}>
              <LiveChip size="m" label={label} style={styles.chip} />
            </View>
          )}
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  label: {position: 'absolute', left: 0, right: 0},
  chip: {alignSelf: 'center'},
});
