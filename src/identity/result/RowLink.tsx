import {Pressable, StyleSheet, Text} from 'react-native';
import {color, type} from '../../ui';
import {MIN_TOUCH_SIZE} from '../kit/styles';

interface RowLinkProps {
  label: string;
  accessibilityLabel: string;
  onPress: () => void;
}

/** The link at the end of a row. */
export const RowLink = ({label, accessibilityLabel, onPress}: RowLinkProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={accessibilityLabel}
    onPress={onPress}
    style={styles.link}
  >
    <Text style={styles.text}>{label}</Text>
  </Pressable>
);

const styles = StyleSheet.create({
  link: {minWidth: MIN_TOUCH_SIZE, minHeight: MIN_TOUCH_SIZE, alignItems: 'center', justifyContent: 'center'},
  text: {...type.link, color: color.ink, textDecorationLine: 'underline'},
});
