import {StyleSheet, Text, View, type ViewStyle} from 'react-native';
import {CARD_SHAPE, color, radius, space, type} from '../../../ui';

const CORNER = 14;
const EDGE = 2;
const ARM = {length: 26, thickness: 5};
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
  const edge = isWaiting ? color.onInkOutline : color.white;
  const arms = isWaiting ? color.onInk86 : color.brand;
  return (
    <View pointerEvents="none" style={styles.overlay}>
      <View style={[styles.card, {borderColor: edge}]}>
        {CORNERS.map(([side, end]) => (
          <View key={side + end} style={[styles.arms, cornerArms(side, end), {borderColor: arms}]} />
        ))}
      </View>
      <View style={styles.label}>
        <Text style={[type.chip, {color: color.white}]}>{label}</Text>
      </View>
    </View>
  );
}

function cornerArms(side: 'Top' | 'Bottom', end: 'Left' | 'Right'): ViewStyle {
  return {
    [side.toLowerCase()]: -EDGE,
    [end.toLowerCase()]: -EDGE,
    [`border${side}Width`]: ARM.thickness,
    [`border${end}Width`]: ARM.thickness,
    [`border${side}${end}Radius`]: CORNER,
  };
}

const styles = StyleSheet.create({
  overlay: {...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center'},
  card: {width: '82%', aspectRatio: CARD_SHAPE, borderWidth: EDGE, borderRadius: CORNER},
  arms: {position: 'absolute', width: ARM.length, height: ARM.length},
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
