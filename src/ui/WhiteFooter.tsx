import type {ReactNode} from 'react';
import {StyleSheet, View} from 'react-native';
import {useSafeAreaInsets} from 'react-native-safe-area-context';
import {innerReadableWidth} from './readableWidth';
import {useTabBarHidden} from './TabBarHiddenContext';
import {color, space} from './theme';

/** The white bar of a screen's main buttons, for `footer` of `Screen`. It reaches the edges of the screen. */
export function WhiteFooter({children}: {children: ReactNode}) {
  const insets = useSafeAreaInsets();
  // Above a tab bar, `Screen` leaves no room at the bottom.
  const bottom = useTabBarHidden() ? insets.bottom : 0;
  const foot = {marginBottom: -space.l - bottom, paddingBottom: space.m + bottom};
  return (
    <View style={[styles.bar, foot]}>
      <View style={styles.buttons}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    // Cancels the padding of `Screen` around its footer.
    marginTop: -space.s,
    marginHorizontal: -space.gutter,
    paddingTop: space.m,
    paddingHorizontal: space.gutter,
    backgroundColor: color.white,
    boxShadow: `0 -6px 18px ${color.shadow}`,
  },
  buttons: {...innerReadableWidth, gap: space.s},
});
