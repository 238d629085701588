import {useState} from 'react';
import {
  ActivityIndicator,
  Pressable,
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  type ViewStyle,
} from 'react-native';
import {Icon, type IconName} from './Icon';
import {radius} from './theme';

/** What every push button of the app is given, whatever its looks. */
export interface PushButtonProps {
  title: string;
  onPress?: () => void;
  icon?: IconName;
  leadingIcon?: IconName;
  /** Busy: a spinner in place of the label, and no presses. */
  loading?: boolean;
  disabled?: boolean;
  /**
   * Takes no press in its first second, for a button that appears where another one stood: an impatient second tap
   * on that one would else press it.
   */
  settlesFirst?: boolean;
  accessibilityLabel?: string;
  accessibilityHint?: string;
  testID?: string;
  style?: StyleProp<ViewStyle>;
}

export interface ButtonLook {
  face?: string;
  border?: {borderWidth: number; borderColor: string};
  label: string;
}

interface PillProps extends PushButtonProps {
  look: ButtonLook;
  shape: ViewStyle;
  labelStyle: TextStyle;
  iconSize: number;
  ripple?: string;
}

const SETTLES_MS = 1000;

/** The pill under `Button` and `ActionButton`. */
export function PushButton({look, shape, labelStyle, iconSize, ripple, style, ...button}: PillProps) {
  const {title, icon, leadingIcon, loading = false, disabled = false, settlesFirst = false, onPress} = button;
  const [shownAt] = useState(() => performance.now());
  const press = () => {
    if (!settlesFirst || performance.now() - shownAt > SETTLES_MS) onPress?.();
  };
  const enabled = !disabled && !loading;
  const content = loading ? (
    <ActivityIndicator aria-hidden color={look.label} />
  ) : (
    <>
      {leadingIcon && <Icon name={leadingIcon} size={iconSize} color={look.label} />}
      <Text numberOfLines={2} style={[labelStyle, styles.label, {color: look.label}]}>
        {title}
      </Text>
      {icon && <Icon name={icon} size={iconSize} color={look.label} strokeWidth={2.4} />}
    </>
  );
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={button.accessibilityLabel ?? title}
      accessibilityHint={button.accessibilityHint}
      accessibilityState={{disabled: !enabled, busy: loading}}
      disabled={!enabled}
      onPress={press}
      android_ripple={ripple && enabled ? {color: ripple} : undefined}
      testID={button.testID}
      style={({pressed}) => [
        styles.pill,
        shape,
        {backgroundColor: look.face},
        look.border,
        pressed && enabled && styles.pressed,
        style,
      ]}
    >
      {content}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    // Keeps enlarged text off the edges; at the usual size the least height decides.
    paddingVertical: 4,
    borderRadius: radius.pill,
    overflow: 'hidden',
  },
  label: {flexShrink: 1, textAlign: 'center'},
  pressed: {opacity: 0.88},
});
