import {useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {Ellipse, Svg} from 'react-native-svg';
import {color} from './theme';

interface GuillocheProps {
  /** As fractions of the box that the rosette decorates. */
  center?: {x: number; y: number};
  rx?: number;
  ry?: number;
  count?: number;
  stroke?: string;
}

/**
 * The rosette of thin ellipses behind heroes. It reaches beyond its parent, which puts it first
 * among its children and clips it.
 */
export function Guilloche({
  center = {x: 0.82, y: 0.26},
  rx = 170,
  ry = 44,
  count = 12,
  stroke = color.guilloche,
}: GuillocheProps) {
  const [box, setBox] = useState({width: 0, height: 0});
  const x = box.width * center.x;
  const y = box.height * center.y;
  return (
    <View
      aria-hidden
      pointerEvents="none"
      style={StyleSheet.absoluteFill}
      onLayout={({nativeEvent: {layout}}) => {
        if (layout.width !== box.width || layout.height !== box.height) setBox(layout);
      }}
    >
      {box.width > 0 && (
        <Svg width={box.width} height={box.height} fill="none" stroke={stroke}>
          {Array.from({length: count}, (_, index) => (index * 180) / count).map(turn => (
            <Ellipse key={turn} cx={x} cy={y} rx={rx} ry={ry} transform={`rotate(${turn} ${x} ${y})`} />
          ))}
        </Svg>
      )}
    </View>
  );
}
