import {useLayoutEffect, useRef} from 'react';
import {Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle} from 'react-native';
import {guardFromDoubleTap, SHORT_GUARD_MS} from '../platform/doubleTapGuard';
import {elementOf} from '../platform/elementOf';
import {Icon, type IconName} from './Icon';
import {useOnInk} from './OnInkContext';
import {color as colors, radius, size, type} from './theme';

interface IconButtonProps {
  icon: IconName;
  accessibilityLabel?: string;
  onPress?: () => void;
  onInk?: boolean;
  /** `bar` has an outline, `plain` none. On dark surfaces the default is `bar`. */
  shape?: 'bar' | 'plain';
  dot?: boolean;
  /** A count in place of the dot, when it is above 0. */
  badge?: number;
  /** Colour of the ring around dot and count: that of the surface behind the button. */
  dotRing?: string;
  disabled?: boolean;
  color?: string;
  testID?: string;
  style?: StyleProp<ViewStyle>;
}

export function IconButton({
  icon,
  accessibilityLabel,
  onPress,
  onInk: explicitOnInk,
  shape,
  dot = false,
  badge = 0,
  dotRing,
  disabled = false,
  color,
  testID,
  style,
}: IconButtonProps) {
  const onInk = useOnInk(explicitOnInk);
  const outlined = (shape ?? (onInk ? 'bar' : 'plain')) === 'bar';
  const outline = {borderWidth: 1, borderColor: onInk ? colors.onInkButtonLine : colors.outlineSoft};
  const ring = {borderColor: dotRing ?? (onInk ? colors.ink : colors.fog)};
  const opacity = (pressed: boolean) => (disabled ? 0.4 : pressed ? 0.7 : 1);
  const button = useRef<View>(null);
  const lastIcon = useRef(icon);
  useLayoutEffect(() => {
    // A new icon counts as a new button. Otherwise, a double tap on "Search" would open the search and close it again.
    if (icon !== lastIcon.current) guardFromDoubleTap(elementOf(button.current), SHORT_GUARD_MS);
    lastIcon.current = icon;
  }, [icon]);
  return (
    <Pressable
      ref={button}
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      accessibilityState={{disabled}}
      disabled={disabled}
      onPress={onPress}
      hitSlop={4}
      android_ripple={{
        color: onInk ? colors.rippleOnInk : colors.ripple,
        borderless: true,
        radius: 22,
      }}
      testID={testID}
      style={({pressed}) => [styles.box, outlined && outline, {opacity: opacity(pressed)}, style]}
    >
      <Icon name={icon} size={20} strokeWidth={1.9} color={color ?? (onInk ? colors.white : colors.ink)} />
      {badge > 0 ? (
        <View aria-hidden style={[styles.badge, ring]}>
          <Text style={styles.count}>{badge > 99 ? '99+' : badge}</Text>
        </View>
      ) : (
        dot && <View style={[styles.dot, ring]} />
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  box: {
    width: size.touch,
    height: size.touch,
    borderRadius: radius.barButton,
    alignItems: 'center',
    justifyContent: 'center',
  },
  badge: {
    position: 'absolute',
    top: 2,
    right: 0,
    minHeight: 18,
    minWidth: 18,
    paddingHorizontal: 4,
    borderRadius: 9,
    borderWidth: 2,
    backgroundColor: colors.signal,
    alignItems: 'center',
    justifyContent: 'center',
  },
  count: {...type.badgeCount, fontSize: 11, lineHeight: 13, color: colors.ink},
  dot: {
    position: 'absolute',
    top: 9,
    right: 10,
    width: 10,
    height: 10,
    borderRadius: 5,
    borderWidth: 2,
    backgroundColor: colors.signal,
  },
});
