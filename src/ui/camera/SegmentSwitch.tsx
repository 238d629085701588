import {Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle} from 'react-native';
import {useT} from '../../i18n';
import {Icon} from '../Icon';
import {Spoken} from '../Spoken';
import {color, radius, type} from '../theme';

interface Segment {
  key: string;
  label: string;
  /** This side of the card is already captured. */
  done?: boolean;
}

interface SegmentSwitchProps {
  options: readonly Segment[];
  value?: string;
  /**
   * Called with the option that was pressed; the screen decides whether to switch. Without it, nothing can be pressed.
   */
  onChange?: (key: string) => void;
  width?: number;
  style?: StyleProp<ViewStyle>;
}

/** A switch between a few options on a dark surface. */
export function SegmentSwitch({options, value, onChange, width = 260, style}: SegmentSwitchProps) {
  const {t} = useT();
  return (
    <View accessibilityRole={onChange && 'tablist'} style={[styles.track, {width}, style]}>
      {options.map(({key, label, done = false}) => {
        const selected = key === value;
        const spoken = label + (done ? t('nav.kit.captured') : '');
        const content = <SegmentContent label={label} done={done} selected={selected} />;
        return onChange ? (
          <Pressable
            key={key}
            accessibilityRole="tab"
            accessibilityLabel={spoken}
            accessibilityState={{selected}}
            onPress={() => onChange(key)}
            style={styles.option}
          >
            {content}
          </Pressable>
        ) : (
          <Spoken key={key} label={spoken} style={styles.option}>
            {content}
          </Spoken>
        );
      })}
    </View>
  );
}

function SegmentContent({label, done, selected}: {label: string; done: boolean; selected: boolean}) {
  return (
    <View style={[styles.content, selected && {backgroundColor: color.white}]}>
      {done && (
        <Icon name="check" size={15} strokeWidth={3.2} color={selected ? color.brandDeep : color.mint} />
      )}
      <Text numberOfLines={1} style={[styles.label, selected && {color: color.ink}]}>
        {label}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  track: {
    flexDirection: 'row',
    alignSelf: 'center',
    maxWidth: '100%',
    paddingHorizontal: 4,
    borderRadius: radius.pill,
    backgroundColor: color.onInkTrack,
  },
  // The whole height of the track can be touched, although the option drawn in it is a little lower.
  option: {flex: 1, minWidth: 0, paddingVertical: 4},
  content: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    minHeight: 40,
    paddingHorizontal: 4,
    borderRadius: radius.pill,
  },
  label: {...type.strong, fontSize: 15, lineHeight: 19, color: color.onInk80, flexShrink: 1},
});
