import {Pressable, type StyleProp, StyleSheet, Text, type TextStyle, type ViewStyle} from 'react-native';
import {size} from './theme';

/** The link at the end of a heading. */
export interface HeaderLink {
  label: string;
  onPress?: () => void;
  accessibilityLabel?: string;
}

interface TextLinkProps extends HeaderLink {
  textStyle: StyleProp<TextStyle>;
  style?: StyleProp<ViewStyle>;
}

export function TextLink({label, onPress, accessibilityLabel, textStyle, style}: TextLinkProps) {
  return (
    <Pressable
      accessibilityRole="link"
      accessibilityLabel={accessibilityLabel ?? label}
      onPress={onPress}
      style={[styles.link, style]}
    >
      <Text numberOfLines={1} style={textStyle}>
        {label}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  // The link can be touched a little beyond its text. The negative margin keeps its neighbours where they are.
  link: {minHeight: size.touch, justifyContent: 'center', paddingHorizontal: 8, marginHorizontal: -8},
});
