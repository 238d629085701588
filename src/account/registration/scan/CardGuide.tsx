import {StyleSheet, Text, View, type ViewStyle} from 'react-native';
import {CARD_SHAPE, color, radius, space, type} from '../../../ui';

const RADIUS = 14;
const BORDER = 2;
const CORNER_MARK = {length: 26, thickness: 5};
const CORNERS = [
  ['Top', 'Left'],
  ['Top', 'Right'],
  ['Bottom', 'Left'],
  ['Bottom', 'Right'],
] as const;

interface CardGuideProps {
  state: 'waiting' | 'found' | 'capturing';
  label: string;
}

/** The outline of an ID card, over a preview. */
export function CardGuide({state, label}: CardGuideProps) {
  const isWaiting = state === 'waiting';
  const borderColor = isWaiting ? color.onInkOutline : color.white;
  const markColor = isWaiting ? color.onInk86 : color.brand;
  return (
    <View pointerEvents="none" style={styles.overlay}>
      <View style={[styles.card, {borderColor}]}>
        {CORNERS.map(([side, end]) => (
          <View key={side + end} style={[styles.mark, cornerMark(side, end), {borderColor: markColor}]} />
        ))}
      </View>
      <View style={styles.label}>
        <Text style={[type.chip, {color: color.white}]}>{label}</Text>
      </View>
    </View>
  );
}

function cornerMark(side: 'Top' | 'Bottom', end: 'Left' | 'Right'): ViewStyle {
  return {
    [side.toLowerCase()]: -BORDER,
    [end.toLowerCase()]: -BORDER,
    [`border${side}Width`]: CORNER_MARK.thickness,
    [`border${end}Width`]: CORNER_MARK.thickness,
    [`border${side}${end}Radius`]: RADIUS,
  };
}

const styles = StyleSheet.create({
  overlay: {...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center'},
  card: {width: '82%', aspectRatio: CARD_SHAPE, borderWidth: BORDER, borderRadius: RADIUS},
  mark: {position: 'absolute', width: CORNER_MARK.length, height: CORNER_MARK.length},
  label: {
    position: 'absolute',
    top: 10,
    paddingVertical: space.xs,
    paddingHorizontal: space.s,
    borderWidth: 1,
    borderRadius: radius.chip,
    borderColor: color.onInkButtonLine,
    backgroundColor: color.cameraNote,
  },
});
