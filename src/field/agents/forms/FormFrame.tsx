import {useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {Path, Svg} from 'react-native-svg';
import {color, LiveChip} from '../../../ui';

/** Height to width of A4 paper. */
const PROPORTION = Math.SQRT2;
const ARM = 44;

/** Returns the largest sheet of paper that fits a view. */
export function frameIn(width: number, height: number) {
  const tall = Math.max(0, height - 84);
  const most = Math.max(0, width - 44);
  const frameWidth = Math.min(tall / PROPORTION, most);
  const frameHeight = frameWidth === most ? most * PROPORTION : tall;
  return {
    left: (width - frameWidth) / 2,
    top: (height - frameHeight) / 2 + 10,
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
    `M${left} ${top + ARM}V${top}H${left + ARM}`,
    `M${right - ARM} ${top}H${right}V${top + ARM}`,
    `M${right} ${bottom - ARM}V${bottom}H${right - ARM}`,
    `M${left + ARM} ${bottom}H${left}V${bottom - ARM}`,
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
          <View style={[styles.label, {top: Math.max(4, top - 34)}]}>
            <LiveChip size="m" label={label} style={styles.chip} />
          </View>
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  label: {position: 'absolute', left: 0, right: 0},
  chip: {alignSelf: 'center'},
});
