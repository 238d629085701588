import {Pressable, StyleSheet, View} from 'react-native';
import {InfoRow, type InfoRowProps} from './GroupCard';
import {color} from './theme';

/** In forced-colours mode the switch would be invisible; `kit.css` draws it. */
const SHAPE = {dataSet: {shape: 'switch'}} as object;

/** The look of a switch. The row around it is the control that is pressed. */
export function Toggle({on, locked = false}: {on: boolean; locked?: boolean}) {
  return (
    <View aria-hidden {...SHAPE} style={[styles.track, on && styles.on, locked && styles.locked]}>
      <View style={styles.knob} />
    </View>
  );
}

interface ToggleRowProps extends Omit<InfoRowProps, 'trailing'> {
  on: boolean;
  /** Without it, the switch can't be changed. */
  onChange?: (on: boolean) => void;
  /** Read by screen readers after title and line: why the switch can't be changed. */
  spokenNote?: string;
}

/** A row of a `GroupCard` with a switch. A press takes effect at once. */
export function ToggleRow({on, onChange, spokenNote, ...row}: ToggleRowProps) {
  return (
    <Pressable
      accessibilityRole="switch"
      accessibilityState={{checked: on, disabled: !onChange}}
      accessibilityLabel={[row.title, row.line, spokenNote].filter(Boolean).join('. ')}
      disabled={!onChange}
      onPress={() => onChange?.(!on)}
    >
      <InfoRow {...row} trailing={<Toggle on={on} locked={!onChange} />} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  track: {
    width: 48,
    height: 28,
    padding: 3,
    borderRadius: 14,
    alignItems: 'flex-start',
    backgroundColor: color.accentGrey,
  },
  on: {alignItems: 'flex-end', backgroundColor: color.brand},
  locked: {opacity: 0.6},
  knob: {width: 22, height: 22, borderRadius: 11, backgroundColor: color.white},
});
