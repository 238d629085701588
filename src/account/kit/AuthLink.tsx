import {Pressable, StyleSheet, Text} from 'react-native';
import {color, font, Icon, type IconName, size, space} from '../../ui';

interface AuthLinkProps {
  label: string;
  icon?: IconName;
  onPress: () => void;
}

/** A link to another sign-in method or another signed-out page. */
export function AuthLink({label, icon, onPress}: AuthLinkProps) {
  return (
    <Pressable
      accessibilityRole="link"
      accessibilityLabel={label}
      onPress={onPress}
      style={({pressed}) => [styles.link, pressed && styles.pressed]}
    >
      {icon && <Icon name={icon} size={20} color={color.brandDeep} />}
      <Text style={styles.label}>{label}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  link: {
    minHeight: size.buttonS,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.s,
  },
  pressed: {opacity: 0.7},
  label: {flexShrink: 1, fontFamily: font.bold, fontSize: 16, lineHeight: 21, color: color.brandDeep},
});
