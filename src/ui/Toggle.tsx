import {Pressable, StyleSheet, View} from 'react-native';
import {InfoRow, type InfoRowProps} from './GroupCard';
import {color} from './theme';

/** With colours of the member's own, `kit.css` draws it. */
const SHAPE = {dataSet: {shape: 'switch'}} as object;

/** The look of a switch. What it stands in is the control. */
export function Toggle({on, locked = false}: {on: boolean; locked?: boolean}) {
  return (
    <View aria-hidden {...SHAPE} style={[styles.track, on && styles.on, locked && styles.locked]}>
      <View style={styles.knob} />
    </View>
  );
}

interface ToggleRowProps extends Omit<InfoRowProps, 'trailing'> {
  on: boolean;
  /** Without it the switch only shows how things are. */
  onChange?: (on: boolean) => void;
  /** Said after title and line: why it can't be changed. */
  spokenNote?: string;
}

/** Something to switch on and off, in a `GroupCard`. It takes effect at once. */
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
