import {StyleSheet, Text, View} from 'react-native';
import {color, font, Icon} from '../../ui';
import type {StepRow} from '../verification/summariseSteps';

/** A step's number, or a tick once it's done. */
export function StepDisc({row, size}: {row: Pick<StepRow, 'step' | 'state' | 'done'>; size: number}) {
  const {background, ring, number} = row.done
    ? LOOKS.done
    : row.state === 'next' || row.state === 'notSent'
      ? LOOKS[row.state]
      : LOOKS.other;
  return (
    <View
      aria-hidden
      style={[
        styles.disc,
        {width: size, height: size, borderRadius: size / 2, backgroundColor: background, borderColor: ring},
      ]}
    >
      {row.done ? (
        <Icon name="check" size={Math.round(size * 0.54)} strokeWidth={3.2} color={color.ink} />
      ) : (
        <Text style={[styles.number, {fontSize: size * 0.47, color: number}]}>{row.step.number}</Text>
      )}
    </View>
  );
}

const LOOKS = {
  done: {background: color.brand, ring: color.brand, number: color.ink},
  next: {background: color.ink, ring: color.ink, number: color.white},
  notSent: {background: undefined, ring: color.signalDeep, number: color.signalDeep},
  other: {background: undefined, ring: color.track, number: color.ink3},
};

const styles = StyleSheet.create({
  disc: {alignItems: 'center', justifyContent: 'center', borderWidth: 2},
  number: {fontFamily: font.bold, fontVariant: ['tabular-nums']},
});
