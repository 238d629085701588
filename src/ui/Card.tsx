import type {ReactNode} from 'react';
import {
  Pressable,
  type StyleProp,
  StyleSheet,
  Text,
  View,
  type ViewProps,
  type ViewStyle,
} from 'react-native';
import {InlineRow} from './InlineRow';
import {OnInkContext} from './OnInkContext';
import {type HeaderLink, TextLink} from './TextLink';
import {color, radius, size, space, type} from './theme';

interface CardProps extends ViewProps {
  tone?: keyof typeof tones;
  padding?: number;
  /** Makes the whole card a button. */
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
}

/** The rounded surface that groups content. A dark tone sets `OnInkContext` for the components in it. */
export function Card({
  tone = 'plain',
  padding = space.card,
  onPress,
  accessibilityRole,
  style,
  children,
  ...surface
}: CardProps) {
  const look = [tones[tone], {padding}];
  return (
    <OnInkContext value={tone === 'ink' || tone === 'inkSoft'}>
      {onPress ? (
        <Pressable
          {...surface}
          accessibilityRole={accessibilityRole ?? 'button'}
          onPress={onPress}
          android_ripple={{color: color.ripple}}
          style={({pressed}) => [styles.pressable, look, pressed && styles.pressed, style]}
        >
          {children}
        </Pressable>
      ) : (
        <View {...surface} accessibilityRole={accessibilityRole} style={[look, style]}>
          {children}
        </View>
      )}
    </OnInkContext>
  );
}

const white = {
  backgroundColor: color.white,
  borderWidth: 1,
  borderColor: color.cardLine,
  borderRadius: radius.card,
};

const tones = StyleSheet.create({
  plain: white,
  strong: {...white, borderWidth: 2, borderColor: color.ink, overflow: 'hidden'},
  needs: {...white, borderLeftWidth: 4, borderLeftColor: color.signal},
  inkSoft: {...white, backgroundColor: color.onInkFill, borderColor: color.onInkLine},
  mint: {
    backgroundColor: color.mintSoft,
    borderLeftWidth: 4,
    borderLeftColor: color.brand,
    borderTopRightRadius: 14,
    borderBottomRightRadius: 14,
  },
  ink: {backgroundColor: color.ink, borderRadius: radius.card, overflow: 'hidden'},
});

interface CardHeaderProps {
  title: string;
  leading?: ReactNode;
  note?: string;
  link?: HeaderLink;
  right?: ReactNode;
  onInk?: boolean;
  style?: StyleProp<ViewStyle>;
}

export function CardHeader({title, leading, note, link, right, onInk = false, style}: CardHeaderProps) {
  return (
    <View style={[styles.header, style]}>
      <InlineRow>{leading}</InlineRow>
      <Text
        accessibilityRole="header"
        numberOfLines={2}
        style={[type.cardTitle, styles.title, {color: onInk ? color.white : color.ink}]}
      >
        {title}
      </Text>
      {note ? (
        <Text style={[type.caption, {color: onInk ? color.onInkMuted : color.ink3}]}>{note}</Text>
      ) : null}
      {link && (
        <TextLink
          {...link}
          textStyle={[type.link, {color: onInk ? color.mint : color.brandDeep}]}
          style={styles.link}
        />
      )}
      <InlineRow>{right}</InlineRow>
    </View>
  );
}

const styles = StyleSheet.create({
  pressable: {minHeight: size.touch},
  pressed: {opacity: 0.85},
  header: {flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 24},
  title: {flex: 1, minWidth: 0},
  // The link is 44 high, so that a finger hits it. The negative margin keeps the row at 24.
  link: {marginVertical: -10},
});
