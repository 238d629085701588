import {useLayoutEffect, useRef} from 'react';
import {
  ActivityIndicator,
  Pressable,
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  type View,
  type ViewStyle,
} from 'react-native';
import {guardFromDoubleTap} from '../platform/doubleTapGuard';
import {elementOf} from '../platform/elementOf';
import {Icon, type IconName} from './Icon';
import {radius} from './theme';

/** The props that every push button of the app takes, whatever its look. */
export interface PushButtonProps {
  title: string;
  onPress?: () => void;
  icon?: IconName;
  leadingIcon?: IconName;
  /** Busy: a spinner in place of the label, and no presses. */
  loading?: boolean;
  disabled?: boolean;
  accessibilityLabel?: string;
  accessibilityHint?: string;
  testID?: string;
  style?: StyleProp<ViewStyle>;
}

export interface ButtonLook {
  background?: string;
  border?: {borderWidth: number; borderColor: string};
  label: string;
}

/** In forced-colours mode the button would have no visible edge; `kit.css` draws one. */
const SHAPE = {dataSet: {shape: 'pill'}} as object;

interface PushButtonBaseProps extends PushButtonProps {
  look: ButtonLook;
  shape: ViewStyle;
  labelStyle: TextStyle;
  iconSize: number;
  ripple?: string;
}

/**
 * The base of `Button` and `ActionButton`. When it replaces a button that was just pressed, it ignores taps for half a
 * second: a double tap would press both. A new title counts as a new button. If the next page's button has the same
 * title, give it another `key`.
 */
export function PushButton({
  look,
  shape,
  labelStyle,
  iconSize,
  ripple,
  style,
  ...button
}: PushButtonBaseProps) {
  const {title, icon, leadingIcon, loading = false, disabled = false} = button;
  const enabled = !disabled && !loading;
  const pill = useRef<View>(null);
  const lastTitle = useRef('');
  useLayoutEffect(() => {
    // The time without presses starts once the spinner has gone: only then can the member read the new title.
    if (loading || title === lastTitle.current) return;
    lastTitle.current = title;
    guardFromDoubleTap(elementOf(pill.current));
  }, [title, loading]);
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
      ref={pill}
      {...SHAPE}
      accessibilityRole="button"
      accessibilityLabel={button.accessibilityLabel ?? title}
      accessibilityHint={button.accessibilityHint}
      accessibilityState={{busy: loading}}
      disabled={!enabled}
      onPress={button.onPress}
      android_ripple={ripple && enabled ? {color: ripple} : undefined}
      testID={button.testID}
      style={({pressed}) => [
        styles.pill,
        shape,
        {backgroundColor: look.background},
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
    // Keeps enlarged text off the edges. At the usual size `minHeight` already leaves more room.
    paddingVertical: 4,
    borderRadius: radius.pill,
    overflow: 'hidden',
  },
  label: {flexShrink: 1, textAlign: 'center'},
  pressed: {opacity: 0.88},
});
